/*
 * Drives the register module against a faked `fetch` or a faked `window.fiscalPlugin`, so no
 * device is needed. The first group checks what goes out to the print service and how failures
 * come back, the second which outcome a fiscal receipt ends with, the third the road through the
 * plugin. Time limits are passed with fake timers, and the stubs are taken down after each test
 * because they sit on globals.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { makeEntityPrinter } from './entityPrinter'
import { fiscalRegister, printFiscalReceipt } from './fiscalRegister'

/**
 * The two device ids differ so that a path shows which device was meant. The tax number is a
 * number here against its type, which lets the tests see it turned into text.
 */
const web = makeEntityPrinter({
  ipAddress: 'http://127.0.0.1',
  port: '50211',
  kkmFiscalId: 1,
  kkmPrecheckId: 2,
  cashierName: 'Зимина О. П.',
  cashierInn: 7700 as never,
})

describe('through the print service', () => {
  let sent: { url: string; headers: Headers; body: unknown }[]
  let status: number

  beforeEach(() => {
    sent = []
    status = 200
    // `status` is read at each call, so a test can still change it after this setup has run.
    vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
      const body: unknown = init.body && JSON.parse(String(init.body))
      sent.push({ url, headers: new Headers(init.headers), body })
      return new Response(
        status === 200 ? '{"status":true}' : '{"error":{"message":"Нет бумаги"}}',
        { status },
      )
    })
  })
  afterEach(() => vi.unstubAllGlobals())

  it('sends each document to its device, without anything of the sign-in', async () => {
    await fiscalRegister(web).openShift()
    await fiscalRegister(web).precheckDocument({ total: 1 })
    // Only a fiscal receipt is preceded by a connection check, hence four requests for three
    // calls, with the receipt itself at index 3.
    await printFiscalReceipt(web, { operator: { name: '', vatin: 7700 } }).catch(() => {})
    expect(sent.map(({ url }) => new URL(url).pathname)).toEqual([
      '/api/fiscal/open-shift/1',
      '/api/fiscal/precheck/2',
      '/api/printer/1/check-connection',
      '/api/fiscal/fiscal/1',
    ])
    expect(sent[0]!.body).toEqual({ name: 'Зимина О. П.', vatin: '7700' })
    expect(sent[3]!.body).toEqual({ operator: { name: '', vatin: '7700' } })
    const names = [...sent[0]!.headers.keys()].map((name) => name.toLowerCase())
    // The list is exact: one more header, such as an authorization, would fail here.
    expect(names.sort()).toEqual(['accept', 'content-type'])
  })

  it('soon gives up a device that is silent', async () => {
    vi.useFakeTimers()
    vi.stubGlobal('fetch', () => new Promise(() => {}))
    // The expectation is attached before the clock moves; otherwise the promise would reject with
    // nobody listening. 5000 ms is the usual limit of `soon`.
    const answer = expect(fiscalRegister(web).checkConnection()).rejects.toThrow('не ответил')
    await vi.advanceTimersByTimeAsync(5000)
    await answer
    vi.useRealTimers()
  })

  it('shows a failure once and hands it on', async () => {
    status = 400
    await expect(fiscalRegister(web).closeShift()).rejects.toThrow('Нет бумаги')
    expect(useDeviceStore().notifications.map(({ text }) => text)).toEqual(['Нет бумаги'])
    // The counter has to come back to zero after a failure too, which `watched` does in its
    // `finally`.
    expect(useDeviceStore().loading).toBe(0)
  })
})

describe('a fiscal receipt', () => {
  const document = { operator: { name: '', vatin: '' } }
  const answer = (body: object, status = 200) => Response.json(body, { status })
  const lost = () => Promise.reject(new TypeError('Failed to fetch'))
  // Never settles, so only the time limit of `soon` can end the wait.
  const never = () => new Promise<Response>(() => {})
  afterEach(() => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })

  // A 200 answer with "FAIL" counts as refused, since `order` turns it into a failure with status
  // 409. A failure without a status leaves the outcome unknown: the receipt may have been printed.
  it.each([
    ['printed', () => answer({}), { result: 'printed' }],
    [
      'refused',
      () => answer({ error: { message: 'Нет бумаги' } }, 409),
      { result: 'refused', reason: 'Нет бумаги' },
    ],
    [
      'refused in a task that was taken',
      () => answer({ status: 'FAIL', message: 'Нет бумаги' }),
      { result: 'refused', reason: 'Нет бумаги' },
    ],
    ['answered by nobody', lost, { result: 'unknown' }],
    ['answered too late', never, { result: 'unknown' }],
  ])('that is %s is told as that, without a notice of its own', async (_, printing, expected) => {
    vi.useFakeTimers()
    vi.stubGlobal('fetch', async (url: string) =>
      url.includes('check-connection') ? answer({ status: true }) : printing(),
    )
    const outcome = printFiscalReceipt(web, document)
    // The check answers without the clock moving, so this reaches the 60 s that the receipt itself
    // is given.
    await vi.advanceTimersByTimeAsync(60_000)
    expect(await outcome).toEqual(expected)
    expect(useDeviceStore().notifications).toEqual([])
  })

  // The text "false" has to count as off, though a plain truth test would take it for yes. The
  // phone's printer fails before any request, as no plugin is on the window.
  it.each([
    ['is off', web, () => answer({ status: false })],
    ['is off in so many words', web, () => answer({ status: 'false' })],
    ['is out of reach', web, lost],
    ['hangs', web, never],
    ['belongs to a phone', makeEntityPrinter({ platform: 'phone' }), never],
  ])('is not sent to a register that %s', async (_, printer, check) => {
    vi.useFakeTimers()
    const fetch = vi.fn(check)
    vi.stubGlobal('fetch', fetch)
    const outcome = printFiscalReceipt(printer, document)
    await vi.advanceTimersByTimeAsync(30_000)
    expect(await outcome).toEqual({ result: 'unreachable' })
    // One call at most, the check itself; a second would be the receipt.
    expect(fetch.mock.calls.length).toBeLessThan(2)
  })
})

describe("through the phone's plugin", () => {
  // Only the pre-check address is set, so finding it in the call proves which device `false`
  // chose.
  const printer = makeEntityPrinter({ platform: 'phone', precheckIpAddress: '10.0.0.2' })
  afterEach(() => delete (window as { fiscalPlugin?: unknown }).fiscalPlugin)

  it('says that a device is silent without a notice', async () => {
    const deviceInfo = vi.fn().mockRejectedValue(new Error('no answer'))
    Object.assign(window, { fiscalPlugin: { deviceInfo } })
    await expect(fiscalRegister(printer).checkConnection(false)).resolves.toEqual({ status: false })
    expect(deviceInfo.mock.calls[0]![0]).toMatchObject({ ipAddress: '10.0.0.2', brand: 'ATOL' })
    expect(useDeviceStore().notifications).toEqual([])
  })

  it('fails where there is no plugin', () => {
    // The road is chosen when `fiscalRegister` is called, so this throws at once instead of
    // returning a rejected promise.
    expect(() => fiscalRegister(printer)).toThrow()
  })
})
