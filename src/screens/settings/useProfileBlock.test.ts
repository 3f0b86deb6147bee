/*
 * Tests a profile block that saves without a button, against a pretended server. Reads go through
 * a stubbed fetch that answers from held, while writes wait in a list until the test accepts or
 * refuses them. That lets a test type, change the server or leave the page while a save is under
 * way. The queue of saves lives in the module and outlasts a test, so each request has to be
 * answered, or the saves of later tests would wait forever.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { makeCafe, type Cafe } from '@/domain/cafe/records'
import { useCafeStore } from '@/domain/cafe/store'
import { useProfileBlock } from './useProfileBlock'

type Phones = Pick<Cafe, 'phoneCafe1' | 'phoneCafe2'>

/** What the server holds, by cafe. */
let held: Record<string, Partial<Cafe>>
// The cafe's id is taken from the path, and held is looked up at each call, so a read sees what a
// test has changed since.
vi.stubGlobal('fetch', async (path: string) =>
  Response.json({ cafe: held[path.match(/cafe\/(\d+)/)![1]!], legalEntities: [] }),
)
beforeEach(() => {
  held = { 5: { id: 5, phoneCafe1: 'a', phoneCafe2: 'b' }, 6: { id: 6, phoneCafe1: 'other' } }
})

/** A block over two fields; the test answers its requests. */
function openBlock() {
  const store = useCafeStore()
  store.cafe = makeCafe(held[5])
  const requests: { values: Phones; accept: () => void; refuse: () => void }[] = []
  const send = (cafeId: number, values: Phones) =>
    new Promise<void>((resolve, reject) => {
      const accept = () => {
        Object.assign(held[cafeId]!, values)
        // The store may show another cafe by now, and that one must not get these values.
        if (store.cafe.id === cafeId) Object.assign(store.cafe, values)
        resolve()
      }
      requests.push({ values, accept, refuse: () => reject(new Error('refused')) })
    })
  // Mounting runs setup at once, so block is set before openBlock returns. It has to be made in
  // setup, because it registers an unmount hook.
  let block!: ReturnType<typeof useProfileBlock<Phones>>
  const page = mount({
    setup() {
      const phonesOf = ({ cafe: { phoneCafe1, phoneCafe2 } }: { cafe: Cafe }) => ({
        phoneCafe1,
        phoneCafe2,
      })
      block = useProfileBlock(phonesOf, send)
      return () => null
    },
  })
  return { store, requests, block, page }
}

const settled = async () => {
  // A save passes through the queue, a read and a send, each waiting on promises of its own, so
  // one flush might not reach the end.
  for (let round = 0; round < 5; round++) await flushPromises()
}

test('a field that is left unchanged sends nothing', async () => {
  const { block, requests } = openBlock()
  await block.save()
  expect(requests).toHaveLength(0)
})

test('an answer leaves alone what is typed meanwhile, and the next save takes it along', async () => {
  const { block, requests, store } = openBlock()
  block.form.value.phoneCafe1 = 'one'
  void block.save()
  block.form.value.phoneCafe2 = 'tw'
  // This save queues behind the first, which is unanswered, hence the single request below.
  void block.save()
  await settled()
  expect(requests).toHaveLength(1)

  // The second save reads the form when its turn comes, so it sends 'two' and not the 'tw' that
  // stood there when it was called.
  block.form.value.phoneCafe2 = 'two'
  requests[0]!.accept()
  await settled()
  expect(block.form.value).toEqual({ phoneCafe1: 'one', phoneCafe2: 'two' })
  expect(requests[1]?.values).toEqual({ phoneCafe1: 'one', phoneCafe2: 'two' })
  requests[1]!.accept()
  await settled()

  // What was saved before counts as loaded: nobody else has set it.
  block.form.value.phoneCafe2 = 'three'
  void block.save()
  await settled()
  expect(requests[2]?.values.phoneCafe2).toBe('three')
  requests[2]!.accept()
  await settled()

  // What another block or page changes shows here, too.
  store.cafe.phoneCafe1 = 'other'
  await settled()
  expect(block.form.value.phoneCafe1).toBe('other')
})

test("a colleague's change stays, and one of the same field is told before mine goes", async () => {
  const { block, requests } = openBlock()
  held[5]!.phoneCafe1 = 'colleague'
  block.form.value.phoneCafe2 = 'mine'
  void block.save()
  await settled()
  expect(requests[0]?.values).toEqual({ phoneCafe1: 'colleague', phoneCafe2: 'mine' })
  requests[0]!.accept()
  await settled()

  held[5]!.phoneCafe2 = 'colleague'
  block.form.value.phoneCafe2 = 'mine again'
  // Loaded was 'mine', the server has 'colleague' and the form 'mine again': a clash, so nothing
  // is sent until save is called again.
  expect(await block.save()).toBe(false)
  expect([requests.length, block.form.value.phoneCafe2]).toEqual([1, 'mine again'])
  void block.save()
  await settled()
  expect(requests[1]?.values.phoneCafe2).toBe('mine again')
  requests[1]!.accept()
})

test('a refusal keeps what was typed, and leaving the page does not ask again', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { block, requests, page } = openBlock()
  block.form.value.phoneCafe1 = 'wrong'
  // Awaiting this here would hang, as the request has to be refused first.
  const saving = block.save()
  await settled()
  requests[0]!.refuse()
  expect(await saving).toBe(false)
  expect(block.form.value.phoneCafe1).toBe('wrong')
  // The form still equals the refused values, so the unmount hook sends nothing.
  page.unmount()
  await settled()
  expect(requests).toHaveLength(1)
})

test('what was typed last goes out with the page, to the cafe that it was typed in', async () => {
  const { block, requests, page, store } = openBlock()
  block.form.value.phoneCafe2 = 'late'
  page.unmount()
  // The save only starts after this switch, yet goes to cafe 5, whose id was kept at setup.
  store.cafe = makeCafe(held[6])
  await settled()
  expect(requests[0]?.values).toEqual({ phoneCafe1: 'a', phoneCafe2: 'late' })
  requests[0]!.accept()
  await settled()
  expect([held[5]!.phoneCafe2, held[6]!.phoneCafe2]).toEqual(['late', undefined])
})
