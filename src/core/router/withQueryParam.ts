/** An in-app path with one key of its query set; the others stay. */
export function withQueryParam(path: string, key: string, value: string | number): string {
  const [address = '', query = ''] = path.split('?')
  const params = new URLSearchParams(query)
  params.set(key, String(value))
  return `${address}?${params}`
}
