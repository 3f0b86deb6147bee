import { localClock, serverDay } from '@/core/format/utc'
import { appendFormData, formData } from '@/core/http/formData'
import { serverNow } from '@/core/http/serverClock'
import { makePromotion, type Promotion } from './records'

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
  const today = localClock(serverNow()).format(serverDay)
  return { ...promotion, dateStart: promotion.dateStart || today, dateEnd: '' }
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
