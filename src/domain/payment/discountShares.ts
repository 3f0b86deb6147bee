import { roundTo, sumOf } from '@/core/format/money'
import type { SaleLine } from '@/domain/terminal/records'
import type { PrecheckReceipt } from './precheck'

/**
 * Puts the discount on the lines; what a program gives only on those that it covers. It comes off the
 * fiscal lines first where only a part is fiscal.
 */
export function spreadDiscount(
  { selling, discount, discountReceipt, fiscalPolicy }: PrecheckReceipt,
  byProgram: readonly SaleLine[],
): void {
  const amountOf = (line: SaleLine) => line.amount
  const covered = discountReceipt ? selling : byProgram
  const lines = sumOf(covered, amountOf) < discount ? selling : covered
  const first = lines.filter((line) => fiscalPolicy !== 'SEMI' || line.isFiscal)
  const fromFirst = Math.min(sumOf(first, amountOf), discount)
  for (const line of selling) setToPay(line, line.amount)
  spreadOver(first, fromFirst)
  spreadOver(
    lines.filter((line) => !first.includes(line)),
    roundTo(discount - fromFirst),
  )
}

/** Takes a discount off what the lines still cost, each by its share. */
export function spreadOver(lines: SaleLine[], discount: number): void {
  const total = sumOf(lines, (line) => line.toPay)
  const ratio = total > 0 ? discount / total : 0
  for (const line of lines) setToPay(line, line.toPay - roundTo(line.toPay * ratio))

  let rest = roundTo(total - discount - sumOf(lines, (line) => line.toPay))
  for (const line of rest ? takersOfRest(lines, rest) : []) {
    const before = line.toPay
    setToPay(line, Math.min(Math.max(before + rest, 0), line.amount))
    rest = roundTo(rest - (line.toPay - before))
  }
}

/** Who takes what the rounding has left over: the dearest line, the others when it can't. */
function takersOfRest(lines: SaleLine[], rest: number): SaleLine[] {
  const dearest = lines.reduce((pick, line) => (line.toPay > pick.toPay ? line : pick))
  const byAmount = lines.toSorted((one, other) => other.amount - one.amount)
  return dearest.toPay > Math.abs(rest) ? [dearest, ...byAmount] : byAmount
}

function setToPay(line: SaleLine, toPay: number): void {
  line.toPay = roundTo(toPay)
  line.discount = roundTo(line.amount - line.toPay)
  line.priceWithDiscount = line.quantity ? line.toPay / line.quantity : 0
}
