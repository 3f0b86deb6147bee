/*
 * Exercises useDraft against an in-memory pair: `server` is the stored truth, `client` the copy
 * that the form reads, and `load` is what carries one to the other. Tests change `server` directly
 * to play another user, and set `fate` to decide how `send` ends. This state is shared by the
 * module, so it is rebuilt before each test.
 */
import { mount } from '@vue/test-utils'
import { defineComponent, h } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { useDeviceStore } from '@/core/device/store'
import { HttpFailure } from '@/core/http/exchange'
import { copyOf } from '@/core/records'
import Input from '@/ui/form/Input.vue'
import { sectionLoadKey, useDraft } from './useDraft'

interface Table {
  id?: number
  _id?: string
  name: string
}
interface Department {
  name: string
  phone: string
  balance: number
  photo?: string | File
  tables: Table[]
}

let server: Department | undefined
let client: Department | undefined
let fate: 'ok' | 'lost' | 'never arrived'

const load = vi.fn(async () => void (client = copyOf(server)))
const send = vi.fn(async (record: Department) => {
  // "lost" stores the record and still throws below; "never arrived" throws with nothing stored.
  if (fate !== 'never arrived') {
    // A row without an id gets one from its position, so a new second table becomes 51. Its `_id`
    // is dropped, as the server's rows carry only name and id.
    const tables = record.tables.map((one, index) => ({ name: one.name, id: one.id ?? 50 + index }))
    server = { ...copyOf(record), tables }
  }
  if (fate !== 'ok') throw new HttpFailure('Нет соединения')
})

function openForm(isValid?: (record: Department) => boolean) {
  let form!: ReturnType<typeof useDraft<Department>>
  // useDraft injects the section load and provides the field group, so it has to run inside a
  // component's setup. The Input below it lets a clash be named by its label.
  const Page = defineComponent(() => {
    const make = () => ({ name: '', phone: '', balance: 0, tables: [] })
    form = useDraft<Department>({ stored: () => client, make, send, isValid })
    return () => h(Input, { label: 'Телефон', value: form.draft.value.phone })
  })
  mount(Page, { global: { provide: { [sectionLoadKey as symbol]: load } } })
  return form
}
const notices = () => useDeviceStore().notifications.map(({ text }) => text)

beforeEach(() => {
  fate = 'ok'
  server = {
    name: 'Зал',
    phone: '1',
    balance: 100,
    photo: '/old.png',
    tables: [{ id: 1, name: 'Стол 1' }],
  }
  client = copyOf(server)
  // Clears the recorded calls only; the implementations of `load` and `send` stay.
  vi.clearAllMocks()
})

it('leaves what others have changed since the form was opened', async () => {
  const form = openForm()
  form.draft.value.name = 'Большой зал'
  server!.balance = 5100
  // The draft still holds 100, but so does its base, so the 5100 read before sending wins.
  expect(await form.save()).toBe(true)
  expect(server).toMatchObject({ name: 'Большой зал', balance: 5100 })
  expect(form.isChanged()).toBe(false)
})

it('names what two have set differently, and sends mine with the next save', async () => {
  const form = openForm()
  form.draft.value.phone = '2'
  server!.phone = '3'
  expect(await form.save()).toBe(false)
  expect(send).not.toHaveBeenCalled()
  expect(notices()).toEqual([expect.stringContaining('«Телефон»: кто-то уже поставил «3»')])
  // The first save made "3" the new base, so "2" is now a plain change and goes out.
  expect(await form.save()).toBe(true)
  expect(server!.phone).toBe('2')
})

describe('after a lost answer', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  /** Whether it was saved, however long the form looks for it. */
  async function press(form: ReturnType<typeof openForm>) {
    // The catch is attached before the clock moves, so a rejection during the wait already counts
    // as false.
    const outcome = form.save().catch(() => false)
    await vi.advanceTimersByTimeAsync(3000)
    return outcome
  }

  it.each([
    ['lost', 1],
    ['never arrived', 2],
  ] as const)('a new table is there once; the answer was "%s"', async (first, presses) => {
    const form = openForm()
    form.draft.value.tables.push({ _id: 'new', name: 'Стол 2' })
    fate = first
    expect(await press(form)).toBe(presses === 1)
    fate = 'ok'
    form.draft.value.name = 'Зал у окна'
    expect(await press(form)).toBe(true)
    expect(server!.tables.map(({ name }) => name)).toEqual(['Стол 1', 'Стол 2'])
    expect(server!.name).toBe('Зал у окна')
    // The failure isn't true any more.
    expect(notices()).toEqual(presses === 1 ? ['Изменения сохранены'] : [])
  })

  it('a picture that never arrived is sent again', async () => {
    const form = openForm()
    const photo = new File(['x'], 'new.png')
    form.draft.value.photo = photo
    fate = 'never arrived'
    expect(await press(form)).toBe(false)
    fate = 'ok'
    expect(await press(form)).toBe(true)
    // `toBe` asks for the very same File, so copying the draft must not clone it.
    expect(send.mock.lastCall![0].photo).toBe(photo)
  })
})

it('tests what is sent, not what is shown alone', async () => {
  // Draft and server hold two tables each, which passes; merged they make three, which doesn't.
  const form = openForm(({ tables }) => tables.length < 3)
  form.draft.value.tables.push({ _id: 'new', name: 'Стол 2' })
  server!.tables.push({ id: 7, name: 'Стол 3' })
  expect(await form.save()).toBe(false)
  expect(send).not.toHaveBeenCalled()
  expect(notices()).toHaveLength(1)
})

it('keeps what was typed when the record has gone', async () => {
  const form = openForm()
  form.draft.value.name = 'Веранда'
  server = undefined
  expect(await form.save()).toBe(false)
  expect(notices()).toEqual([expect.stringContaining('уже удалили')])
  expect(form.draft.value.name).toBe('Веранда')
})
