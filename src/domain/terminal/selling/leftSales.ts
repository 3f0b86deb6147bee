import { useEventListener } from '@vueuse/core'
import type { Ref } from 'vue'
import { ask } from '@/core/ask'
import { momentOf } from '@/core/format/utc'
import { unreported } from '@/core/http/http'
import { useMessages } from '@/core/i18n/messages'
import { logout } from '@/core/session/service'
import { endSession } from '@/core/session/session'
import { useUserStore } from '@/core/session/user'
import { sameValue } from '@/core/values'
import { untilDone } from './farewell'
import { floorMessages } from '../messages'
import { newestOf } from './presses'
import { namesOfPieces, type makeSaleNotices, type NamedPieces } from './saleNotices'
import type { TerminalShift } from '../snapshot'
import {
  isPieces,
  isUnsold,
  unsoldOnDevice,
  type Left,
  type Unsold,
  type UnsoldPieces,
} from './unsold'
import type { Visit } from './visit'

interface Till {
  shift: Ref<TerminalShift>
  visit: () => Visit
  notices: ReturnType<typeof makeSaleNotices>
  namePieces: (pieces: UnsoldPieces) => NamedPieces
  /** Takes it up as if it had just been pressed. */
  resume: (unsold: Unsold) => void
}

/** Sales that outlived their page or their sign-in: the same person goes on with them, others read them. */
export function useLeftSales({ shift, visit, notices, namePieces, resume }: Till) {
  const { t } = useMessages(floorMessages)
  /** What has been asked after in the present visit. */
  const seen = new Set<string>()
  let seenBy: Visit | undefined
  const nameAll = (unsold: readonly Unsold[]) =>
    namesOfPieces(unsold.filter(isPieces).map(namePieces))

  const isOfFormerShift = ({ pressedAt }: Unsold) =>
    pressedAt < momentOf(shift.value.shiftCafe.start)

  function takeOver(left: Left, here: Visit) {
    const unsold = left.read()
    const late = unsold.filter(isOfFormerShift)
    for (const one of late.filter(isPieces)) {
      if (one.unanswered) notices.unsure(namePieces(one))
      else notices.refused(namePieces(one), t('tooLateToSell'))
    }
    const due = unsold.filter((one) => !late.includes(one))
    if (sameValue(left.userId, here.userId)) {
      for (const one of due) resume(one)
      return left.write([])
    }
    // Whoever reads of it may sell it himself: what he sells from now on may be this.
    const read = { sentAt: 0, newest: newestOf(here.picture()), isRead: true }
    left.write(due.map((one) => ({ ...one, unanswered: one.unanswered ?? read })))
    const pieces = nameAll(due)
    if (pieces) notices.ofColleague(pieces, nameOfEmployee(left.userId))
  }

  const nameOfEmployee = (id: string) =>
    shift.value.shiftUser.find(({ userId }) => sameValue(userId, id))?.fio ?? t('itsSeller')

  /** Called whenever the whole floor has been read. */
  function takeOverSales() {
    const here = visit()
    if (here !== seenBy) seen.clear()
    seenBy = here
    for (const left of unsoldOnDevice()) {
      if (!sameValue(left.cafeId, here.cafeId) || seen.has(left.key)) continue
      seen.add(left.key)
      left.whenLeft(() => {
        if (here === visit() && !here.isOver()) takeOver(left, here)
      })
    }
  }

  // Another window has sales on their way: this one goes on with them, should it end.
  useEventListener('storage', ({ key, newValue }) => {
    if (newValue && isUnsold(key)) takeOverSales()
  })

  /** What this user has in hand, in all windows of the device. */
  const inHand = () => {
    const whose = useUserStore().user?.userId
    return unsoldOnDevice()
      .filter(({ userId, isFresh }) => isFresh && sameValue(userId, whose))
      .flatMap((left) => left.read())
      .filter(isPieces)
  }

  /** A sign-out waits for sales; what doesn't get through may stay on the device. */
  async function mayLeaveSales(): Promise<boolean> {
    await untilDone(() => inHand().length > 0)
    const unsold = inHand()
    if (!unsold.length) return true
    const isLeaving = await ask({
      title: t('salesUnsent'),
      text: t('salesStayHere', { pieces: nameAll(unsold) }),
      yes: t('signOutAnyway'),
      no: t('stay'),
      isDanger: true,
    })
    if (isLeaving) {
      // He walks away now, however long the line is down: the server hears of it if it can.
      unreported(logout).catch(() => {})
      endSession()
    }
    // He stays, or has gone already.
    return false
  }

  return { takeOverSales, mayLeaveSales }
}
