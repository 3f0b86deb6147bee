import type { EditorTile } from '@/domain/departments/hallSchema'

/** A whole number between the two, both included. */
function between(least: number, most: number): number {
  return least + Math.floor(Math.random() * (most - least + 1))
}

/** What a tile could show on a busy evening: a plan that is drawn or previewed has no receipts. */
export function sampleValues({ numberOfSeats }: Pick<EditorTile, 'numberOfSeats'>) {
  return {
    customers: String(between(0, Math.max(0, Math.floor(Number(numberOfSeats) || 0)))),
    time: `${between(10, 23)}:${between(10, 59)}`,
    amount: `${between(1, 999)}\u00a0${between(100, 999)}\u00a0₽`,
  }
}
