import { roundTo, sumOf } from '@/core/format/money'
import { serverNow } from '@/core/http/serverClock'
import { asMeant } from '@/core/records'
import { folderPath } from '@/core/tree'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { workDateOf } from '@/domain/cafe/workHours'
import { inRisingOrder, readStep } from '@/domain/loyalty/records'
import type { MenuFolder, MenuPosition } from '@/domain/menu/priceList'
import type { FloorClient, SaleLine } from '@/domain/terminal/records'

/** One step of a program whose terms follow the client's purchases. */
export interface DiscountCondition {
  /** The client's purchases from which the step holds. */
  purschaseAt: number | null
  /** Off the bill, or back as bonuses. */
  percent: number | null
  /** The most of a bill that bonuses can pay. */
  bonusMaxPayPercent: number | null
}

export interface LoyaltyProgram {
  id: number
  title: string
  /** Made by the server; it gives nothing. */
  isSystem?: boolean
  /** Runs without end, also where the server doesn't say so; else on these days and between them. */
  unlimited?: boolean | number | null
  /** "YYYY-MM-DD"; without a day that end is open. */
  periodStart?: string | null
  periodEnd?: string | null
  loyaltyType: 'discount' | 'accumulative'
  discountType: 'fixed' | 'condition'
  discount: number
  bonusPercent: number
  bonusMaxPayPercent: number
  bonusRegister: number
  discountConditions: DiscountCondition[]
  /** What is sold of these doesn't count; a folder stands for all below it. */
  excludeMenuPositions: { id: number }[]
  excludeMenuFolders: { id: number }[]
}

/** A program as the floor's answer has it. */
export const readProgram = (program: LoyaltyProgram): LoyaltyProgram => ({
  ...asMeant(program, { isSystem: false, unlimited: true }),
  excludeMenuPositions: program.excludeMenuPositions ?? [],
  excludeMenuFolders: program.excludeMenuFolders ?? [],
  discountConditions: (program.discountConditions ?? []).map(readStep),
})

/** What a loyalty program has to know about a client. */
export interface LoyaltyClient {
  loyaltyId: number
  bonusBalance: number
  loyaltyBillSum: number
}

export function loyaltyClient(client: FloorClient | null | undefined): LoyaltyClient | null {
  if (!client) return null
  const figure = (name: keyof LoyaltyClient) => Number(client[name]) || 0
  return {
    loyaltyId: figure('loyaltyId'),
    bonusBalance: figure('bonusBalance'),
    loyaltyBillSum: figure('loyaltyBillSum'),
  }
}

/** The client's program, while it holds. Its steps may have been stored in any order. */
export function programOf(
  programs: readonly LoyaltyProgram[],
  client: LoyaltyClient | null,
): LoyaltyProgram | null {
  const isClients = (program: LoyaltyProgram) => sameValue(program.id, client?.loyaltyId)
  const program = programs.find((one) => !one.isSystem && isClients(one) && holdsToday(one))
  if (!program) return null
  return { ...program, discountConditions: inRisingOrder(program.discountConditions) }
}

function holdsToday({ unlimited, periodStart, periodEnd }: LoyaltyProgram): boolean {
  if (unlimited ?? true) return true
  // By the server's clock: that of a till may be a day ahead. The last evening ends after midnight.
  const today = workDateOf(useCafeStore().changeWeek, serverNow())
  return (!periodStart || periodStart <= today) && (!periodEnd || today <= periodEnd)
}

interface PriceList {
  menuFolder: readonly MenuFolder[]
  menuPosition: readonly MenuPosition[]
}

/** The lines that the program counts; one that the price list lacks does count. */
export function linesForProgram<Line extends Pick<SaleLine, 'menuId'>>(
  program: LoyaltyProgram | null,
  lines: readonly Line[],
  { menuFolder, menuPosition }: PriceList,
): Line[] {
  if (!program) return []
  const positions = new Set(program.excludeMenuPositions.map(({ id }) => id))
  const folders = new Set(program.excludeMenuFolders.map(({ id }) => id))
  return lines.filter(({ menuId }) => {
    if (positions.has(menuId)) return false
    const position = folders.size && menuPosition.find(({ id }) => id === menuId)
    // The root counts as a folder here: a program may leave out the whole price list.
    return (
      !position || !folderPath(menuFolder, position.parentId, 0).some(({ id }) => folders.has(id))
    )
  })
}

/** What they cost. */
export const sumForProgram = (
  program: LoyaltyProgram | null,
  lines: readonly Pick<SaleLine, 'menuId' | 'amount'>[],
  priceList: PriceList,
) => sumOf(linesForProgram(program, lines, priceList), ({ amount }) => amount)

type Terms = Pick<LoyaltyProgram, 'discountType' | 'discountConditions'>

/** The step that a client has reached; of equal thresholds the later one counts. */
export function pickDiscountCondition(
  conditions: readonly DiscountCondition[],
  billSum: number,
): DiscountCondition | null {
  const reached = conditions.filter(
    ({ purschaseAt }) => purschaseAt !== null && purschaseAt <= billSum,
  )
  if (!reached.length) return null
  // A threshold of 0 gives way to any later step, and takes the place of any earlier one.
  return reached.reduce((pick, next) =>
    next.purschaseAt && pick.purschaseAt! > next.purschaseAt ? pick : next,
  )
}

type Buyer = Pick<LoyaltyClient, 'loyaltyBillSum'>

const stepOf = ({ discountConditions }: Terms, client: Buyer | null) =>
  client && pickDiscountCondition(discountConditions, client.loyaltyBillSum)

/** A program's per cent for a client: its own, or that of the step the client has reached. */
function percentFor(
  program: LoyaltyProgram,
  client: Buyer | null,
  fixed: 'discount' | 'bonusPercent' | 'bonusMaxPayPercent',
  byStep: 'percent' | 'bonusMaxPayPercent' = 'percent',
): number {
  const percent =
    program.discountType === 'fixed' ? program[fixed] : stepOf(program, client)?.[byStep]
  return Number(percent) || 0
}

/** What comes off the bill. */
export const discountPercent = (program: LoyaltyProgram, client: Buyer | null) =>
  program.loyaltyType === 'discount' ? percentFor(program, client, 'discount') : 0

/** What of a payment comes back as bonuses. */
export const bonusPercent = (program: LoyaltyProgram, client: LoyaltyClient) =>
  percentFor(program, client, 'bonusPercent')

/** The most of a bill that bonuses can pay. */
export const bonusMaxPayPercent = (program: LoyaltyProgram, client: LoyaltyClient) =>
  percentFor(program, client, 'bonusMaxPayPercent', 'bonusMaxPayPercent')

/** The most bonuses that can be written off for what the program counts. */
export function mostBonuses(
  program: LoyaltyProgram,
  client: LoyaltyClient,
  sellingSumForProgram: number,
): number {
  const most = roundTo((sellingSumForProgram * bonusMaxPayPercent(program, client)) / 100)
  return Math.max(Math.min(most, client.bonusBalance), 0)
}

/** What a client has still to buy for the next step, be it his first; 0 when there is none. */
export function untilNextDiscount(program: Terms, client: LoyaltyClient): number {
  if (program.discountType !== 'condition') return 0
  const next = program.discountConditions.find(
    ({ purschaseAt }) => Number(purschaseAt) > client.loyaltyBillSum,
  )
  return next ? roundTo(next.purschaseAt! - client.loyaltyBillSum) : 0
}
