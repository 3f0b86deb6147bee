/*
 * Holds a booking for cafe 1 open while cafe 2 is opened, and checks that its end doesn't bring
 * back the balances of cafe 1.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { useCafeStore } from '@/domain/cafe/store'
import { makeBudgetPayment } from './records'
import { useBudgetStore } from './store'

test('a booking that ends in another cafe leaves the balances shown there alone', async () => {
  let answer: () => void = () => undefined
  const answered = new Promise<void>((resolve) => (answer = resolve))
  vi.stubGlobal('fetch', async (url: string) => {
    if (url.endsWith('/add')) await answered
    const id = Number(/cafe\/(\d+)/.exec(url)?.[1])
    // The balance equals the cafe's id, so the total tells whose accounts are shown.
    const finance = [{ id, accountName: `safe ${id}`, accountBalance: id }]
    const summary = { finance, getBudgetName: { income: [], expenses: [] }, getUserFromSalary: [] }
    return new Response(JSON.stringify(url.endsWith('/payment') ? [] : summary))
  })
  const { cafe } = useCafeStore()
  const budget = useBudgetStore()
  cafe.id = 1
  const form = { from: '', to: '', openedAt: 0 }
  const booked = budget.paymentAdd(1, makeBudgetPayment('inc'), form)
  cafe.id = 2
  await budget.get(2)
  answer()
  await booked
  // `renewing` doesn't wait for the balances it reads anew, so a wrong refresh would only show
  // after this.
  await flushPromises()
  expect(budget.balanceAll).toBe(2)
})
