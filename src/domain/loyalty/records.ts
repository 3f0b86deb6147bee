import { isSum } from '@/core/format/money'
import { asMeant, withDefaults } from '@/core/records'
import { newUuid } from '@/core/uuid'
import type { PriceListFolder, PriceListPosition } from '@/domain/menu/menuNodes'
import type { DiscountCondition as Step, LoyaltyProgram as Terms } from '@/domain/payment/loyalty'

/** A step of a program, with marks that travel with it; `_id` tells steps apart. */
export interface DiscountCondition extends Step {
  _isValid: boolean
  _id: string
  _new: boolean
  _undeletable: boolean
}

/** What the server has of a step: its figures are compared. */
export const readStep = <S extends Step>(step: S): S =>
  asMeant<Step>(step, { purschaseAt: 0, percent: 0, bonusMaxPayPercent: 0 }) as S

export function makeDiscountCondition(source?: Partial<DiscountCondition>): DiscountCondition {
  return {
    purschaseAt: null,
    percent: null,
    bonusMaxPayPercent: null,
    _isValid: true,
    _id: newUuid(),
    _new: false,
    ...(source && readStep(source as Step)),
    // Any step can go, whatever the server has stored.
    _undeletable: false,
  }
}

export interface LoyaltyProgram extends Terms {
  unlimited: boolean
  periodStart: string
  periodEnd: string
  /** Names of the two types in the server's language. */
  loyaltyTypeName: string
  discountTypeName: string
  discountConditions: DiscountCondition[]
  excludeStock: unknown[]
  excludeMenuFolders: PriceListFolder[]
  excludeMenuPositions: PriceListPosition[]
  /** 1 for the program that new clients of the app start with. */
  default: number
  description: string | null
}

export function makeLoyaltyProgram(source?: Partial<LoyaltyProgram>): LoyaltyProgram {
  const program = withDefaults<Omit<LoyaltyProgram, 'isSystem'>>(
    source,
    {
      id: 0,
      title: '',
      unlimited: true,
      periodStart: '',
      periodEnd: '',
      loyaltyType: 'discount',
      loyaltyTypeName: '',
      discount: 0,
      bonusRegister: 0,
      discountType: 'fixed',
      discountTypeName: '',
      bonusMaxPayPercent: 0,
      bonusPercent: 0,
      discountConditions: [],
      excludeStock: [],
      excludeMenuFolders: [],
      excludeMenuPositions: [],
      default: 1,
      description: null,
    },
    { keep: ['default'] },
  )
  const discountConditions = inRisingOrder(program.discountConditions.map(makeDiscountCondition))
  return { ...source, ...program, discountConditions }
}

/** Whoever looks for the step that a client has reached goes by their order. */
export function inRisingOrder<S extends Pick<Step, 'purschaseAt'>>(steps: readonly S[] = []): S[] {
  return steps.toSorted((one, other) => Number(one.purschaseAt) - Number(other.purschaseAt))
}

/** The steps as they are sent: without rows that nothing was typed into. */
function typedSteps(steps: readonly DiscountCondition[]): DiscountCondition[] {
  const typed = steps.filter(
    (step) => (step.purschaseAt ?? step.percent ?? step.bonusMaxPayPercent) !== null,
  )
  return typed.map((step) => ({ ...step, purschaseAt: Number(step.purschaseAt) }))
}

export function loyaltyProgramBody(program: LoyaltyProgram): LoyaltyProgram {
  return { ...program, discountConditions: inRisingOrder(typedSteps(program.discountConditions)) }
}

/** Of two steps that begin at one sum only one could ever hold. */
export function hasEqualSteps(discountConditions: readonly DiscountCondition[]): boolean {
  const sums = discountConditions.flatMap(({ purschaseAt }) => purschaseAt ?? [])
  return new Set(sums).size < sums.length
}

export const isPercent = (value: number | null) => isSum(Number(value)) && Number(value) <= 100
const isGift = (value: number | null) => Number(value) > 0 && isPercent(value)

/**
 * Whether a step has all its figures, or none yet. One without a percentage would take from its
 * guests what the step before has given them; one without a sum would give it to everybody.
 */
export function isWholeStep(step: DiscountCondition, isSaving: boolean): boolean {
  if (!typedSteps([step]).length) return true
  const { purschaseAt, percent, bonusMaxPayPercent } = step
  const isFrom = purschaseAt !== null && isSum(purschaseAt)
  return isFrom && isGift(percent) && (!isSaving || isGift(bonusMaxPayPercent))
}

/** Only what the program's kind makes use of counts. */
export function isValidLoyaltyProgram(program: LoyaltyProgram): boolean {
  const { title, loyaltyType, discountType, discountConditions } = program
  if (!title.trim() || !loyaltyType || !discountType || !hasPeriod(program)) return false
  const isSaving = loyaltyType === 'accumulative'
  if (isSaving && !isSum(program.bonusRegister)) return false
  if (discountType === 'fixed') {
    const { discount, bonusPercent, bonusMaxPayPercent } = program
    return (isSaving ? [bonusPercent, bonusMaxPayPercent] : [discount]).every(isPercent)
  }
  return (
    !hasEqualSteps(discountConditions) &&
    discountConditions.every((step) => isWholeStep(step, isSaving))
  )
}

/** A program that isn't meant to run without end says when it does. */
export const hasPeriod = ({ unlimited, periodStart, periodEnd }: LoyaltyProgram) =>
  unlimited || Boolean(periodStart || periodEnd)

/** What a sound program doesn't give its guests, though they would expect it. */
type Lack = 'noSteps' | 'noDiscount' | 'noBonuses' | 'noBonusPayment'

/** Mostly such a program is half typed. */
export function lackOf(program: LoyaltyProgram): Lack | undefined {
  const { loyaltyType, discountType, discount, bonusPercent, bonusRegister } = program
  if (discountType === 'condition') {
    return typedSteps(program.discountConditions).length ? undefined : 'noSteps'
  }
  if (loyaltyType === 'discount') return discount ? undefined : 'noDiscount'
  if (!bonusPercent && !bonusRegister) return 'noBonuses'
  return program.bonusMaxPayPercent ? undefined : 'noBonusPayment'
}
