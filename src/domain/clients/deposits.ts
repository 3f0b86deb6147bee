import { money, roundTo, sumOf } from '@/core/format/money'
import { http } from '@/core/http/http'
import { apiPath } from '@/core/http/apiPath'
import { useMessages } from '@/core/i18n/messages'
import { holds } from '@/core/mergeChanges'
import { moveOnce } from '@/core/once'
import { hasCafePermissions } from '@/core/session/permissions'
import { useUserStore } from '@/core/session/user'
import { sameValue } from '@/core/values'
import { terminalShiftSource, type ShiftDeposit } from '@/domain/shifts/shiftSource'
import { depositMessages } from './messages'
import type { Client } from './records'

export type DepositOperation = 'replenishment' | 'withdraw'

export interface DepositChange {
  clientId: number
  financeId: number | string
  operation: DepositOperation
  depositAmount: number
}

/**
 * Where a movement shows: in the shift's list, which names who made it, or in the balance alone.
 * The list lacks what moves while the venue is closed, and not everybody may read it.
 */
type Sign = ShiftDeposit | { unlisted: number }

const signed = ({ operation, depositAmount }: Pick<ShiftDeposit, 'operation' | 'depositAmount'>) =>
  operation === 'withdraw' ? -depositAmount : depositAmount

async function listedFor(cafeId: number, { clientId, financeId }: DepositChange) {
  if (!hasCafePermissions(cafeId, ['terminal_tab_statistics_deposits'])) return []
  const { deposits } = await terminalShiftSource(cafeId).getStatisticDeposits()
  return deposits.filter(
    (one) => sameValue(one.clientId, clientId) && sameValue(one.financeId, financeId),
  )
}

async function signsOf(base: string, cafeId: number, change: DepositChange): Promise<Sign[]> {
  const [listed, { client }] = await Promise.all([
    listedFor(cafeId, change),
    http.get<{ client: Client }>(base + apiPath`/${change.clientId}`),
  ])
  const held = client.deposit?.find(({ financeId }) => sameValue(financeId, change.financeId))
  const balance = Number(held?.depositBalance ?? 0)
  return [...listed, { unlisted: roundTo(balance - sumOf(listed, signed)) }]
}

/**
 * Gives the client's new balances, unless they have to be looked up after a lost answer. `dialog`
 * names the one that it was asked for in: another one may mean the same sum once more.
 */
export const bookDeposit = moveOnce(
  'deposit',
  async (base: string, _cafeId: number, change: DepositChange, _dialog: string) => {
    const [client] = await http.post<Partial<Client>[]>(`${base}/deposit`, change)
    return client?.deposit
  },
  {
    rows: (base: string, cafeId: number, change: DepositChange) => signsOf(base, cafeId, change),
    isLike(sign, _, __, { operation, depositAmount }) {
      // Another balance than before: others may have moved it as well.
      if ('unlisted' in sign) return 'perhaps'
      const isMine = sameValue(sign.createdUserId, useUserStore().user?.id)
      return isMine && !sign.receiptId && holds(sign, { operation, depositAmount })
    },
    mark: (sign) =>
      'unlisted' in sign
        ? `unlisted ${sign.unlisted}`
        : [sign.createdAt, sign.createdUserId, sign.receiptId, signed(sign)].join(),
    called: (_, __, { operation, depositAmount }) =>
      useMessages(depositMessages).t(operation, { sum: money(depositAmount) }),
    place: (_, cafeId, { clientId }) => `${cafeId}/${clientId}`,
  },
)
