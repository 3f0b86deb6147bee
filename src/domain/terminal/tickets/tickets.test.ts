/*
 * Checks how `ticketsFor` turns sale lines into one ticket per department with a working printer.
 * The tests share one set of departments and lines under a frozen clock, and differ in whether a
 * comment is passed, which switches the same source from orders to cancellations.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { DepartmentPrinter } from '@/domain/departments/departments'
import { makeSaleLine, type MergedSale } from '../records'
import { ticketsFor } from './tickets'

beforeEach(() => {
  // Months count from 0, so 4 is May; 09:05 UTC is expected on the ticket as 12:05 local time.
  vi.useFakeTimers({ now: Date.UTC(2026, 4, 20, 9, 5) })
  // Vitest runs a function returned from `beforeEach` as cleanup after each test.
  return () => vi.useRealTimers()
})

const printer = (status: 0 | 1): DepartmentPrinter => ({ id: 1, ip: '', port: '', status })
/**
 * The tile belongs to the department whose printer is off: it gets no ticket, yet its tiles must
 * still give other tickets their place name.
 */
const tile = { id: 3, tileTypeId: 'table' as const, value: 'Окно' }
const departments = [
  { id: 1, name: 'Зал', printer: printer(0), tiles: [tile] },
  { id: 2, name: 'Бар', printer: printer(1), tiles: [] },
  { id: 4, name: 'Кухня', printer: printer(1), tiles: [] },
]

const sale = (saleId: number, isPrinted: 0 | 1) => ({ saleId, quantity: 1, isPrinted })
const lines = [
  makeSaleLine({
    positionName: 'Чай',
    price: 90,
    tileId: 3,
    receiptId: 70,
    departmentId: [2, 4],
    mergedWithQuantity: [sale(1, 1), sale(2, 0), sale(3, 0)],
  }),
  makeSaleLine({
    positionName: 'Суп',
    price: 300,
    receiptId: 71,
    departmentId: [4],
    mergedWithQuantity: [sale(4, 1)],
  }),
  makeSaleLine({ positionName: 'Игра', departmentId: [1], mergedWithQuantity: [sale(5, 0)] }),
]
/**
 * Ignores the department, so both printers have had the same pieces.
 */
const hasHad = (_: number, { isPrinted }: MergedSale) => Boolean(isPrinted)
const source = { lines, departments, hasHad, employee: 'Котов Илья ' }

describe('department tickets', () => {
  it('order what waits, on every printer that is on', () => {
    const tickets = ticketsFor(source)
    expect(tickets.map((ticket) => ticket.body.departmentName)).toEqual(['Бар', 'Кухня'])
    // Tea sales 2 and 3 wait and add up to 2; sale 1 and the soup are already printed. `toEqual`
    // passes over the undefined `comment`.
    expect(tickets[1]!.body).toEqual({
      departmentName: 'Кухня',
      tileName: 'Окно',
      employee: 'Котов Илья ',
      receiptId: 70,
      date: '20.05.2026 12:05',
      selling: [{ name: 'Чай', quantity: '2', price: 90 }],
    })
  })

  it('name the share of a portion', () => {
    // Two halves count as two pieces at 50%, not as one whole.
    const pieces = [sale(6, 0), { ...sale(7, 0), quantity: 0.5 }, { ...sale(8, 0), quantity: 0.5 }]
    const cake = makeSaleLine({
      positionName: 'Торт',
      departmentId: [4],
      mergedWithQuantity: pieces,
    })
    const [ticket] = ticketsFor({ ...source, lines: [cake] })
    expect(ticket!.body.selling).toMatchObject([
      { name: 'Торт', quantity: '1' },
      { name: 'Торт 50%', quantity: '2' },
    ])
  })

  it('take back what was printed, with its receipts and the reason', () => {
    const tickets = ticketsFor({ ...source, comment: 'Ошибка' })
    expect(tickets).toHaveLength(2)
    // Only printed sales 1 and 4 come back, from two receipts, so the ids are joined into a
    // string.
    expect(tickets[1]!.body).toMatchObject({
      receiptId: '70,71',
      tileName: 'Окно, Ресепшен',
      comment: 'Ошибка',
      selling: [
        { name: 'Чай', quantity: '1' },
        { name: 'Суп', quantity: '1' },
      ],
    })
  })
})
