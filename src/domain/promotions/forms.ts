import { isSum } from '@/core/format/money'
import { appendFormData, formData } from '@/core/http/formData'
import { mergeChanges } from '@/core/mergeChanges'
import { isPercent } from '@/domain/loyalty/records'
import { cafeToday, makePromotion, type Promotion } from './records'

/** A promotion in a form, with a picture that was chosen just now. */
export type PromotionDraft = Promotion & { newPhoto?: File }

/** What stays as it was created. */
export const fixedTerms = ({
  discountAmount,
  promotionPriceIds,
  promotionFolderIds,
}: Promotion) => ({ discountAmount, promotionPriceIds, promotionFolderIds })

/** A promotion without end has no last day, and runs from today on when no day was chosen. */
export function withoutEnd<P extends Promotion>(promotion: P): P {
  if (!promotion.isUnlimited) return promotion
  return { ...promotion, dateStart: promotion.dateStart || cafeToday(), dateEnd: '' }
}

/** A last day and no end rule each other out, also when two people have set them. */
export const mergePromotions: typeof mergeChanges<PromotionDraft> = (...sides) => {
  const merged = mergeChanges(...sides)
  return { ...merged, isUnlimited: !merged.dateEnd }
}

/** As the server holds it: without a last day it has no end, whether or not it is marked so. */
export function storedPromotion(answer: Partial<Promotion>): Promotion {
  const promotion = makePromotion(answer)
  return withoutEnd({ ...promotion, isUnlimited: promotion.isUnlimited || !promotion.dateEnd })
}

/** What is still missing or wrong; the entries can't be changed any more once they are stored. */
export type PromotionFault = 'name' | 'period' | 'reward' | 'discount' | 'entries'

export function promotionFaults(promotion: Promotion): PromotionFault[] {
  const { id, name, isUnlimited, dateEnd, discountAmount } = promotion
  const covered = [...promotion.promotionPriceIds, ...promotion.promotionFolderIds]
  const isSound: Record<PromotionFault, boolean> = {
    name: Boolean(name.trim()),
    period: isUnlimited || Boolean(dateEnd),
    reward: isSum(Number(promotion.partnerReward)),
    discount: Boolean(id) || isPercent(discountAmount),
    entries: Boolean(id) || covered.length > 0,
  }
  return (Object.keys(isSound) as PromotionFault[]).filter((part) => !isSound[part])
}

/** Each field as one text, in the record's order; the picture goes as a file. */
function fieldsOf({ photo: _photo, ...promotion }: Promotion) {
  return {
    ...promotion,
    promotionPriceIds: promotion.promotionPriceIds.join(','),
    promotionFolderIds: promotion.promotionFolderIds.join(','),
  }
}

/** What the promotion covers goes along only here: afterwards it stays as it is. */
export function newPromotionForm({ newPhoto, ...promotion }: PromotionDraft): FormData {
  const internalName = promotion.internalName || promotion.name
  const fields = fieldsOf(makePromotion({ ...promotion, internalName }))
  const form = formData({ ...(newPhoto && { photo: newPhoto }), ...fields }, 'null')
  form.delete('id')
  appendFormData(form, promotion.promotionPriceIds, 'promotionPriceIds')
  appendFormData(form, promotion.promotionFolderIds, 'promotionFolderIds')
  return form
}

/** "null" in the picture's place keeps the stored one. */
export function promotionForm({ newPhoto, ...promotion }: PromotionDraft): FormData {
  return formData({ ...fieldsOf(makePromotion(promotion)), photo: newPhoto ?? null }, 'null')
}
