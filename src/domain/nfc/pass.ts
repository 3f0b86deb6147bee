import { promiseTimeout } from '@vueuse/core'
import { notify } from '@/core/device/notify'
import { apiPath } from '@/core/http/apiPath'
import { localClient } from '@/core/http/localClient'
import { localClock, serverTime } from '@/core/format/utc'

/** The cafe's settings of its bracelet reader, which also bridges to the turnstiles. */
export interface AccessBridge {
  isActive: boolean
  percoIntegration: boolean
  ipAddress: string
  port: number
}

/** A bracelet of the cafe; `outsideId` is the number of its card at the turnstiles. */
export interface PassBracelet {
  nfcUid: string
  outsideId?: number | string | null
}

/** Nobody waits longer for the turnstiles, neither a guest nor his receipt. */
export const briefly = <T>(work: Promise<T>) => Promise.race([work, promiseTimeout(3000)])

const isInUse = (bridge: AccessBridge) => bridge.isActive && bridge.percoIntegration

/**
 * Lets the bracelet through until the given local time; resolves with whether it has a pass. A late
 * pass still counts, so that it can be taken back.
 */
export async function givePass(
  bridge: AccessBridge,
  bracelet: PassBracelet | undefined,
  fio: string,
  until = localClock().add(1, 'hour'),
): Promise<boolean> {
  if (!isInUse(bridge)) return false
  const pass = { nfcCard: bracelet, fio, endDatetime: until.format(serverTime) }
  const given = localClient(bridge.ipAddress, bridge.port)
    .post<{ id: number } | undefined>('/api/perco/create', pass)
    .then(
      (card) => {
        // Not every bridge names the card's number.
        if (bracelet && card?.id) bracelet.outsideId = card.id
        return true
      },
      // The notice is on screen; a closed turnstile holds back neither binding nor payment.
      () => false,
    )
  return Boolean(await briefly(given))
}

/**
 * Takes the pass back in a few seconds, enough to walk out. Another till may have given it: the
 * bridge is told of every bracelet that comes off.
 */
export async function endPass(
  bridge: AccessBridge,
  bracelet: PassBracelet | undefined,
): Promise<void> {
  if (!isInUse(bridge) || !bracelet) return
  const endDatetime = localClock().add(5, 'second').format(serverTime)
  const taken = localClient(bridge.ipAddress, bridge.port)
    .post(apiPath`/api/perco/remove/${bracelet.nfcUid}`, { endDatetime })
    // Mostly it never had a pass, and nobody at the till can do anything about it.
    .catch((failure: Error) => notify.takeBack(failure.message))
  await briefly(taken)
}
