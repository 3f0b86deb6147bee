import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import type { CafeSummary } from '@/domain/cafe/records'
import { getCafeList } from '@/domain/cafe/service'

/** The user's cafes. They stay at hand, so that the way back to them shows them at once. */
export const useCafeListStore = defineStore(
  'cafeList',
  () => {
    const cafes = ref<CafeSummary[]>([])
    const isLoaded = ref(false)

    const load = latest(getCafeList, (list) => {
      cafes.value = byType(list)
      isLoaded.value = true
    })

    return { cafes, isLoaded, load }
  },
  { scope: 'user' },
)

/** Cafes of one type stand together; types and cafes keep the order in which they came. */
export function byType(cafes: readonly CafeSummary[]): CafeSummary[] {
  const types = [...new Set(cafes.map((cafe) => cafe.type))]
  return types.flatMap((type) => cafes.filter((cafe) => cafe.type === type))
}
