/*
 * Builds the terminal store out of composables that are all handed one shared `picture` of the
 * floor. Selection and payment come first, operations are built on both the picture and the
 * selection, and the later parts get these merged as `floor`. `followCustomers` and `moveSales`
 * serve this wiring alone and aren't part of the store.
 */
import { defineStore } from 'pinia'
import { useBookings } from './bookings/bookingOperations'
import { useCouponPositions } from './couponPositions'
import { useLocalChanges } from './localChanges'
import { useOperations } from './operations'
import { usePayment } from '@/domain/payment/payment'
import { usePicture } from './picture'
import { usePrecheckRequest } from '@/domain/payment/precheckRequest'
import { useScreenMemory } from './screenMemory'
import { useSelection } from './selection'
import { useShifts } from './shifts'

/** The terminal of one cafe: its floor, what is selected there, and every operation on it. */
export const useTerminalStore = defineStore(
  'cafeTerminal',
  () => {
    const picture = usePicture()
    const selection = useSelection(picture)
    const { followCustomers, ...payment } = usePayment(picture)
    const { moveSales, ...operations } = useOperations({
      ...picture,
      ...selection,
      // Stands after the spreads to replace the picture's own method. Guests can be followed only
      // once the new picture is in place.
      applyPicture: (update) => {
        picture.applyPicture(update)
        followCustomers()
      },
    })
    const floor = { ...picture, ...selection, ...operations }
    const precheckRequest = usePrecheckRequest({
      ...floor,
      selectedCustomers: selection.payingCustomers,
    })
    // Pieces that still wait are sent before the bill is asked for, or it would lack them.
    precheckRequest.sendBeforePrecheck(operations.settleSales)

    return {
      ...floor,
      ...payment,
      ...precheckRequest,
      ...useLocalChanges({ ...floor, moveSales }),
      ...useBookings(floor),
      ...useShifts(floor),
      ...useCouponPositions(floor),
      ...useScreenMemory(),
    }
  },
  { scope: 'cafe' },
)
