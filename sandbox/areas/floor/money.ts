import { money } from '../../rules.ts'
import { db, nextId, now, type MoneyMovement } from '../../state.ts'

export function sumOf(amounts: number[]): number {
  return money(amounts.reduce((sum, amount) => sum + amount, 0))
}

/** Parts by weight that add up to the amount to the last kopeck. */
export function spread(amount: number, weights: number[]): number[] {
  const whole = weights.reduce((sum, weight) => sum + weight, 0)
  let reached = 0
  let given = 0
  return weights.map((weight) => {
    reached += weight
    const upToHere = whole > 0 ? money((amount * reached) / whole) : 0
    const part = money(upToHere - given)
    given = upToHere
    return part
  })
}

/** Books it now, or at the moment that its document names. */
export function bookMoney(movement: Omit<MoneyMovement, 'id' | 'at'>, at = now()): void {
  db().movements.push({ ...movement, id: nextId('movements'), at })
}
