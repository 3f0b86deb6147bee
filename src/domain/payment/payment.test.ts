/*
 * Checks that refreshing the guests of a receipt in payment drops the loyalty program its payer no
 * longer has, while the discount stays. The refresh runs twice, before and after the payer loses
 * the program.
 */
import { expect, test } from 'vitest'
import { ref } from 'vue'
import type { TerminalCustomer } from '@/domain/terminal/records'
import { usePayment } from './payment'
import type { PrecheckReceipt } from './precheck'

test('a receipt in payment gives up a program that was removed, not its discount', () => {
  const guest = (id: string, loyaltyId: number | null) =>
    ({ id, client: { id: 501, loyaltyId } }) as unknown as TerminalCustomer
  const customers = ref([guest('a', 2)])
  const { precheckReceipts, followCustomers } = usePayment({
    receipts: ref([]),
    customers,
    selling: ref([]),
    finance: ref([]),
  })
  const receipt = {
    customers: customers.value,
    customerToPrecheck: customers.value[0],
    loyaltyProgram: { id: 2 },
    discount: 133,
  } as PrecheckReceipt
  precheckReceipts.value = [receipt]
  followCustomers()
  expect(precheckReceipts.value[0]).toMatchObject({ loyaltyProgram: { id: 2 } })
  // A new object with the same id: the payer is found by id, not by reference.
  customers.value = [guest('a', null)]
  followCustomers()
  expect(precheckReceipts.value[0]).toMatchObject({ loyaltyProgram: null, discount: 133 })
})
