/**
 * Something half done that neither a reload nor a look at another page may cost. It stays on the
 * device under a name of its own, which tells whose it is: the user's, in one cafe.
 */
export function onDevice<T>(name: string, ...whose: (string | number)[]) {
  const key = ['kept', name, ...whose].join('/')
  return {
    read(): T | undefined {
      try {
        return JSON.parse(localStorage.getItem(key) ?? 'null') ?? undefined
      } catch {
        // A damaged copy, or a browser that forbids its storage, counts as none.
        return undefined
      }
    },
    write(value: T | undefined): void {
      try {
        if (value === undefined) localStorage.removeItem(key)
        else localStorage.setItem(key, JSON.stringify(value))
      } catch (error) {
        // It then lives as long as the page.
        console.warn(error)
      }
    },
  }
}
