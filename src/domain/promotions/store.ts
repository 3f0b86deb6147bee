/*
 * Keeps the server's last answer and swaps it whole: reading, updating, writing off a coupon and,
 * as a rule, creating bring an answer that `setList` puts in place of all three lists. Removing
 * and switching on or off change the held promotions by hand instead. A write that brings its own
 * answer drops the read still under way, so older data can't come last.
 */
import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import { menuNodes, type PriceListFolder } from '@/domain/menu/menuNodes'
import type { PricedPosition } from './coverage'
import { storedPromotion, type PromotionDraft } from './forms'
import type { Promotion } from './records'
import * as service from './service'

/** The promotions of the open cafe, and the price list that they are made for. */
export const usePromotionsStore = defineStore(
  'promotions',
  () => {
    const promotions = ref<Promotion[]>([])
    // Shallow, so `menu` is built anew only when a whole array is assigned; a change inside one
    // goes unnoticed.
    const menuFolder = shallowRef<PriceListFolder[]>([])
    const menuPosition = shallowRef<PricedPosition[]>([])
    const menu = computed(() =>
      menuNodes({ menuFolder: menuFolder.value, menuPosition: menuPosition.value }),
    )

    const find = (id: unknown) => promotions.value.find((one) => sameValue(one.id, id))

    // A list that the answer lacks becomes empty; the former one isn't kept.
    function setList(answer: service.PromotionsAnswer) {
      promotions.value = (answer.promotion ?? []).map(storedPromotion)
      menuFolder.value = answer.menuFolder ?? []
      menuPosition.value = answer.menuPosition ?? []
    }

    const getInfo = latest(service.getList, setList)

    /** A write's answer is newer than that of a read which is still on its way. */
    function take(answer: service.PromotionsAnswer) {
      getInfo.drop()
      setList(answer)
    }

    async function createPromotion(cafeId: number, promotion: PromotionDraft) {
      const answer = await service.create(cafeId, promotion)
      if (answer) take(answer)
      // The answer was lost, and the promotion is there.
      else await getInfo(cafeId).catch(console.warn)
    }

    const updatePromotion = async (cafeId: number, promotion: PromotionDraft) =>
      take(await service.update(cafeId, promotion))

    const removeCoupon = async (cafeId: number, writeOff: service.CouponWriteOff) =>
      take(await service.removeCoupon(cafeId, writeOff))

    async function removePromotion(cafeId: number, id: number) {
      // If this throws, the row stays in the list and the caller gets the failure.
      await service.remove(cafeId, id)
      promotions.value = promotions.value.filter((one) => !sameValue(one.id, id))
    }

    async function updateActivity(cafeId: number, change: { id: number; isActive: boolean }) {
      try {
        await service.changeActivity(cafeId, change)
      } catch (failure) {
        // It may have been done all the same.
        await getInfo(cafeId).catch(console.warn)
        // The caller hears of the failure even when the list read again shows the change as done.
        throw failure
      }
      // Looked up only after the wait, since the list may have been replaced meanwhile; a
      // promotion that has gone from it is passed over.
      const promotion = find(change.id)
      if (promotion) promotion.isActive = change.isActive
    }

    return {
      promotions,
      menuFolder,
      menuPosition,
      menu,
      find,
      getInfo,
      createPromotion,
      updatePromotion,
      removePromotion,
      removeCoupon,
      updateActivity,
    }
  },
  { scope: 'cafe' },
)
