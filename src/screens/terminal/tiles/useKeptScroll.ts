import { onBeforeUnmount, onMounted, type Ref } from 'vue'

/** How far down each list was left. */
const places = new Map<string, number>()

/** Shows a list where it was left: who serves table 60 comes back to table 60. */
export function useKeptScroll(list: Readonly<Ref<HTMLElement | null>>, name: string): void {
  const area = () => {
    let element = list.value?.parentElement
    while (element && element.scrollHeight <= element.clientHeight) element = element.parentElement
    return element
  }

  onMounted(() => {
    const element = area()
    if (element) element.scrollTop = places.get(name) ?? 0
  })
  onBeforeUnmount(() => places.set(name, area()?.scrollTop ?? 0))
}
