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

const isInUse = (bridge: AccessBridge) => bridge.isActive && bridge.percoIntegration

/** Lets the bracelet through until the given local time; resolves with whether it has a pass. */
export async function givePass(
  bridge: AccessBridge,
  bracelet: PassBracelet | undefined,
  fio: string,
  until = localClock().add(1, 'hour'),
): Promise<boolean> {
  if (!isInUse(bridge)) return false
  try {
    const { id } = await localClient(bridge.ipAddress, bridge.port).post<{ id: number }>(
      '/api/perco/create',
      { nfcCard: bracelet, fio, endDatetime: until.format(serverTime) },
    )
    if (bracelet) bracelet.outsideId = id
    return true
  } catch {
    // The notice is on screen; a closed turnstile holds back neither binding nor payment.
    return false
  }
}

/** Takes the pass back in a few seconds, enough to walk out. */
export async function endPass(
  bridge: AccessBridge,
  bracelet: PassBracelet | undefined,
): Promise<void> {
  if (!isInUse(bridge) || !bracelet?.outsideId) return
  const endDatetime = localClock().add(5, 'second').format(serverTime)
  await localClient(bridge.ipAddress, bridge.port)
    .post(apiPath`/api/perco/remove/${bracelet.nfcUid}`, { endDatetime })
    .catch(() => {})
}
