/*
 * Looks up the menu positions that a coupon applies to and keeps the latest answer under the
 * coupon's id, where screens read it without waiting.
 */
import { shallowRef, type Ref } from 'vue'
import { apiPath } from '@/core/http/apiPath'
import { http } from '@/core/http/http'
import { makeMenuPosition, type MenuPosition } from '@/domain/menu/priceList'

interface CouponSearch {
  couponId: number
  search: string
  skip: number
  limit: number
}

/** The positions that each coupon can be used for, as far as they have been asked for. */
export function useCouponPositions({ cafeId }: { cafeId: Ref<number> }) {
  const couponPositionListHash = shallowRef<Record<string, MenuPosition[]>>({})

  async function getCouponPositionList({ couponId, search, skip, limit }: CouponSearch) {
    const cafe = cafeId.value
    const found = await http.list<Partial<MenuPosition>>(
      apiPath`/api/cafe/${cafe}/terminal/menu/coupon/list`,
      { couponId, search, skip, limit },
    )
    // An answer for a cafe that has been left meanwhile is dropped.
    if (cafeId.value !== cafe) return
    // A shallow ref notices only a new object. Another search or page replaces the coupon's list
    // rather than adding to it.
    couponPositionListHash.value = {
      ...couponPositionListHash.value,
      [couponId]: found.map(makeMenuPosition),
    }
  }

  return {
    couponPositionListHash,
    getCouponPositionList,
    getCouponPositionById: (couponId: number) => couponPositionListHash.value[couponId] ?? [],
  }
}
