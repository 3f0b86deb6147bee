import { creatingOnce } from '@/core/creatingOnce'
import type { PromotionDraft } from './forms'
import type { Promotion } from './records'
import { usePromotionsStore } from './store'

/** Makes a new promotion once, also when the first answer was lost on its way. */
export function promotionOnce(cafeId: number) {
  const store = usePromotionsStore()
  const known = new Set(store.promotions.map(({ id }) => id))
  const isMadeOf = (sent: PromotionDraft) => (one: Promotion) =>
    !known.has(one.id) &&
    one.name.trim() === sent.name.trim() &&
    Number(one.discountAmount) === Number(sent.discountAmount)

  return creatingOnce<PromotionDraft, Promotion | undefined>({
    async create(promotion) {
      await store.createPromotion(cafeId, promotion)
      return undefined
    },
    async find(sent) {
      await store.getInfo(cafeId)
      return store.promotions.find(isMadeOf(sent))
    },
    // What it covers can't be changed any more, so another one takes its place.
    async change(made, promotion) {
      await store.createPromotion(cafeId, promotion)
      await store.removePromotion(cafeId, made!.id!).catch(console.warn)
      return undefined
    },
  })
}
