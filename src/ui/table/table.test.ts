/*
 * Covers the table from its plain functions up to the mounted component. Sorting and conditions
 * are called directly on small records. The server's list runs `useRemoteRows` and `pagedSource`
 * over a stubbed `http.ask`: a test starts or scrolls, then releases the oldest waiting answer,
 * and so decides what arrives before what. The last group mounts the component and replaces its
 * data, to see what the row elements still carry afterwards.
 */
import { mount } from '@vue/test-utils'
import { effectScope, h } from 'vue'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { http } from '@/core/http/http'
import { sortRecords } from './columns'
import { keepsRecord, type FilterCondition } from './conditions'
import { pagedSource } from './dataSource'
import { TableColumn } from './TableColumn'
import TableComponent from './TableComponent.vue'
import type { TableRowModel } from './TableRow'
import { useRemoteRows } from './useRemoteRows'

describe('sorting', () => {
  const sorted = (values: unknown[], dataType?: string, order: 'asc' | 'desc' = 'asc') =>
    sortRecords(
      values.map((value) => ({ value })),
      { fieldName: 'value', order },
      [{ show: 'value', dataType, sortable: true }],
    ).map(({ value }) => value)

  it('orders amounts as numbers, also those that come as text', () => {
    // As text these would come out as '1000', 200, '30,5'. Read as numbers, with the comma as
    // decimal sign, they are 30.5, 200 and 1000; the records keep the values they came with.
    expect(sorted(['1000', 200, '30,5'], 'numeric')).toEqual(['30,5', 200, '1000'])
    expect(sorted(['10', '2'])).toEqual(['10', '2'])
  })

  it('orders dates by time, and unreadable ones behind them', () => {
    const format = 'date:DD.MM.YYYY HH:mm'
    const days = ['05.03.2027 10:00', 'скоро', '01.04.2026 10:00']
    expect(sorted(days, format)).toEqual(['01.04.2026 10:00', '05.03.2027 10:00', 'скоро'])
  })
})

describe('conditions', () => {
  const test = (record: object, ...conditions: Omit<FilterCondition, 'logicalOperator'>[]) =>
    keepsRecord(
      record,
      conditions.map((one) => ({ logicalOperator: '&&', ...one })),
    )

  // A record's time counts as UTC and the bound as a whole day in Moscow, three hours ahead:
  // 20:59:59 is 23:59:59 there and still 5 March, while 21:00:00 begins the 6th.
  it.each([
    ['the last day of a period', { day: '2027-03-05 20:59:59' }, 'day', '<=', '2027-03-05', true],
    ['midnight in Moscow', { day: '2027-03-05 21:00:00' }, 'day', '<=', '2027-03-05', false],
    ['a day without a time', { day: '2027-03-05' }, 'day', '>=', '2027-03-05', true],
    ['a value among the chosen', { id: 2 }, 'id', 'in', [2, 3], true],
    ['a list that holds the value', { tags: [1, 2] }, 'tags', 'includes', 2, true],
    ['another kind than asked for', { id: null }, 'id', '>=', 1, false],
  ] as const)('%s', (_, record, fieldName, operator, value, isKept) => {
    expect(test(record, { fieldName, operator, value })).toBe(isKept)
  })

  it('folds from left to right', () => {
    // An operator joins its condition to the result so far: `x === 1` fails for 5, then `||` with
    // the tag turns the result true. If both had to hold, the record would go.
    const conditions: FilterCondition[] = [
      { fieldName: 'x', operator: '===', value: 1, logicalOperator: '&&' },
      { fieldName: 'tags', operator: 'includes', value: 'a', logicalOperator: '||' },
    ]
    expect(keepsRecord({ x: 5, tags: ['a'] }, conditions)).toBe(true)
  })
})

describe('a list of the server', () => {
  afterEach(() => vi.restoreAllMocks())

  /** 120 records, in pages of 50; each answer waits until it is let go. */
  function list(loadFormat?: (items: { id: string }[]) => object[], hasRoom = () => false) {
    const waiting: ((failure?: Error) => void)[] = []
    const held = Array.from({ length: 120 }, (_, id) => String(id))
    const asked: unknown[] = []
    vi.spyOn(http, 'ask').mockImplementation((_, request) => {
      const { skip, limit, query } = request as { skip: number; limit: number; query: string }
      asked.push([query, skip])
      // Taken when the request is made, so a change to `held` shows in later requests only. The
      // query in front of the id tells which search a record came from.
      const ids = held.map((id) => ({ id: `${query}${id}` }))
      return new Promise((resolve, reject) =>
        waiting.push((failure) =>
          failure ? reject(failure) : resolve(ids.slice(skip, skip + limit)),
        ),
      )
    })
    let query = ''
    const rows = effectScope().run(() =>
      useRemoteRows({
        config: () => pagedSource('/api/list', { loadFormat }),
        params: () => ({ query, limit: 50 }),
        hasRoom,
        keyOf: (record) => (record as { id: string }).id,
      }),
    )!
    const answer = async (failure?: Error) => {
      waiting.shift()?.(failure)
      // A timer fires after the pending promise callbacks, so the page is in `records` and a
      // follow-up load by `fill` has been asked for before the test goes on.
      await new Promise((resolve) => setTimeout(resolve))
    }
    return { rows, held, asked, answer, search: (text: string) => (query = text) }
  }

  it('comes page by page, each once, and ends', async () => {
    const { rows, asked, answer } = list()
    void rows.start()
    // Ignored while the first page is pending, like the second of the two calls below.
    rows.loadMore()
    await answer()
    rows.loadMore()
    rows.loadMore()
    await answer()
    rows.loadMore()
    await answer()
    rows.loadMore()
    expect(asked).toEqual([
      ['', 0],
      ['', 50],
      ['', 100],
    ])
    expect(rows.records.value).toHaveLength(120)
  })

  it('drops a page that belongs to the search before', async () => {
    const { rows, asked, answer, search } = list()
    void rows.start()
    await answer()
    rows.loadMore()
    search('чай')
    void rows.start()
    // Answers the old search's second page, whose run is over; the next call answers the new
    // search's first page, which replaces the rows.
    await answer()
    await answer()
    expect(asked.at(-1)).toEqual(['чай', 0])
    expect(rows.records.value).toHaveLength(50)
    expect(rows.records.value[0]).toEqual({ id: 'чай0' })
  })

  it('does not put a search under the rows of the one before when its first page fails', async () => {
    vi.spyOn(console, 'warn').mockReturnValue()
    const { rows, answer, search } = list()
    void rows.start()
    await answer()
    search('чай')
    void rows.start()
    await answer(new Error('no connection'))
    // The failure has left `isFirst` set, so this retry replaces the 50 old rows; appended to
    // them, it would make 100.
    rows.loadMore()
    await answer()
    expect(rows.records.value).toHaveLength(50)
    expect(rows.records.value[0]).toEqual({ id: 'чай0' })
  })

  it('loses and doubles no record when rows come and go on the screen', async () => {
    const { rows, held, asked, answer } = list()
    void rows.start()
    await answer()
    // With '3' gone, '50' moves up to index 49 on the server. The next page has to begin there,
    // since from 50 on it would miss that record.
    held.splice(3, 1)
    rows.replace('3')
    rows.loadMore()
    await answer()
    expect(asked.at(-1)).toEqual(['', 49])
    held.unshift('new')
    rows.add({ id: 'new' }, true)
    rows.loadMore()
    await answer()
    const ids = rows.records.value.map((record) => (record as { id: string }).id)
    expect(new Set(ids).size).toBe(ids.length)
    // 49 rows left of the first page, 50 of the second, the new one on top and 20 of the last
    // page.
    expect(ids).toHaveLength(120)
  })

  it('goes on behind a page of which the screen shows nothing', async () => {
    // The first page, '0' to '49', is filtered down to nothing. Nobody can scroll an empty area,
    // so the second request has to come from `fill`, as long as `hasRoom` says yes.
    const { rows, answer } = list(
      (items) => items.filter(({ id }) => Number(id) >= 60),
      () => rows.records.value.length < 10,
    )
    void rows.start()
    await answer()
    await answer()
    expect(rows.records.value[0]).toEqual({ id: '60' })
  })
})

describe('rows', () => {
  const declared = { default: () => [h(TableColumn, { show: 'sum' }), h(TableColumn)] }

  it('are coloured anew when their data comes again', async () => {
    const table = mount(TableComponent, {
      props: {
        data: [{ id: 1, sum: 0 }],
        showHeaderFilters: false,
        onCreatedRow: ({ row }: { row: TableRowModel }) => {
          if (!row.data.sum) row.options.backgroundColor = 'red'
        },
      },
      slots: declared,
    })
    const row = table.get('tbody tr')
    expect([row.text(), row.attributes('style')]).toEqual(['0', 'background-color: red;'])
    await table.setProps({ data: [{ id: 1, sum: 5 }] })
    // `row` still wraps the element found before the change. The new text shows that this element
    // was reused, so its colour had to be taken off rather than vanish with it.
    expect([row.text(), row.attributes('style')]).toEqual(['5', undefined])
  })

  it('leave nothing behind when a record was listed twice', async () => {
    // Rows keyed by a repeated id can leave an orphaned element behind when Vue patches the list,
    // which would make three rows below.
    const data = [{ id: 1 }, { id: 2 }, { id: 2 }, { id: 3 }]
    const table = mount(TableComponent, {
      props: { data, showHeaderFilters: false },
      slots: declared,
    })
    await table.setProps({ data: [{ id: 3 }, { id: 2 }] })
    expect(table.findAll('tbody tr')).toHaveLength(2)
  })
})
