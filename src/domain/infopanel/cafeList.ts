import { defineStore } from 'pinia'
import { ref } from 'vue'
import { uncounted, unreported } from '@/core/http/http'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import type { CafeSummary } from '@/domain/cafe/records'
import { getCafeList } from '@/domain/cafe/service'

/** The user's cafes. They stay at hand, so that the way back to them shows them at once. */
export const useCafeListStore = defineStore(
  'cafeList',
  () => {
    const cafes = ref<CafeSummary[]>([])
    const isLoaded = ref(false)

    const load = latest(getCafeList, (list) => {
      cafes.value = byType(withTitles(list))
      isLoaded.value = true
    })

    return { cafes, isLoaded, load }
  },
  { scope: 'user' },
)

/** Cafes of one type stand together; types and cafes keep the order in which they came. */
function byType(cafes: readonly CafeSummary[]): CafeSummary[] {
  const types = [...new Set(cafes.map((cafe) => cafe.type))]
  return types.flatMap((type) => cafes.filter((cafe) => cafe.type === type))
}

type Titled = Pick<CafeSummary, 'cafeName' | 'ltd' | 'address'>

/** Cafes of one name get their internal one as well; where that is shared, too, their address. */
export function withTitles<T extends Titled>(cafes: readonly T[]): T[] {
  return cafes.map((cafe) => {
    const { cafeName, ltd, address } = cafe
    const namesakes = cafes.filter((one) => one !== cafe && one.cafeName === cafeName)
    const more = namesakes.some((one) => one.ltd === ltd) ? address : ltd
    if (!namesakes.length || !more) return cafe
    return { ...cafe, cafeName: more.startsWith(cafeName) ? more : `${cafeName} (${more})` }
  })
}

/** For titles alone: nobody waits for it, or has to know when it fails. */
export const renewCafeTitles = () =>
  void uncounted(() => unreported(useCafeListStore().load)).catch(console.warn)

/** For pages whose data names cafes by their public name alone, which does until the others are known. */
export function useCafeTitles() {
  const list = useCafeListStore()
  if (!list.isLoaded) renewCafeTitles()
  return (id: unknown, cafeName: string) =>
    list.cafes.find((cafe) => sameValue(cafe.id, id))?.cafeName ?? cafeName
}
