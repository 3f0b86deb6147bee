import { useDebounceFn } from '@vueuse/core'
import { computed, ref, shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import { priceWithCoupon, type CouponPosition } from '@/domain/promotions/couponPrice'
import type { CustomerCoupon, TerminalCustomer } from '@/domain/terminal/records'
import { useTerminalStore } from '@/domain/terminal/store'
import { useBusy } from '@/ui/form/useBusy'

/** Finds the positions for a guest's coupon, and puts the chosen one on his receipt. */
export function useCouponWriteOff(coupon: CustomerCoupon, customer: () => TerminalCustomer) {
  const terminal = useTerminalStore()
  const { isBusy, guarded } = useBusy()
  const positions = shallowRef<CouponPosition[]>([])
  const chosenId = ref<number>()
  const state = ref<'loading' | 'failed' | 'done'>('loading')
  const { discountAmount, partnerRewardAmountShare } = coupon
  const terms = {
    discountAmount: Number(discountAmount) || 0,
    partnerRewardAmountShare: Number(partnerRewardAmountShare) || 0,
  }

  const load = latest(
    (search: string) =>
      terminal.getCouponPositionList({ couponId: coupon.id, search, skip: 0, limit: 9999 }),
    () => {
      positions.value = terminal
        .getCouponPositionById(coupon.id)
        .map(({ id, positionName, price }) => ({
          id,
          positionName,
          price,
          priceWithDiscount: priceWithCoupon(price, terms),
        }))
      chosenId.value = positions.value[0]?.id
      state.value = 'done'
    },
  )

  async function searchPosition(text: string) {
    if (!positions.value.length) state.value = 'loading'
    try {
      await load(text)
    } catch (failure) {
      // The notice says why; the positions found before stay.
      console.warn(failure)
      state.value = positions.value.length ? 'done' : 'failed'
    }
  }

  const chosen = computed(() => positions.value.find(({ id }) => id === chosenId.value))

  /** The selected receipt if he is on it, else his first; the server opens one where he has none. */
  function receiptId() {
    const { uid, tileId } = customer()
    const own = terminal.receipts.filter(
      (receipt) => sameValue(receipt.tileId, tileId) && receipt.customerUid.includes(uid),
    )
    return (own.find(({ id }) => sameValue(id, terminal.selectedReceiptCardId)) ?? own[0])?.id
  }

  /** Resolves with whether the coupon has been spent. */
  const writeOff = guarded(async () => {
    if (!chosen.value) return false
    try {
      await terminal.couponWriteOff({
        customerUid: customer().uid,
        couponId: coupon.id,
        menuId: chosen.value.id,
        receiptId: receiptId(),
      })
      return true
    } catch (failure) {
      // The floor has told of the refusal.
      console.warn(failure)
      return false
    }
  })

  return {
    positions,
    chosenId,
    chosen,
    state,
    isBusy,
    searchPosition,
    searchSoon: useDebounceFn(searchPosition, 700),
    writeOff,
  }
}
