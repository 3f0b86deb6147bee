/*
 * Drives useProfileBlock through a mounted component and a send function whose promises the test
 * settles by hand, so it can type between a request and its answer. Saves queue behind one promise
 * that all blocks of the module share, and thus all tests here: each request has to be accepted or
 * refused before its test ends, or later saves would wait for good.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { makeCafe } from '@/domain/cafe/records'
import { useCafeStore } from '@/domain/cafe/store'
import { useProfileBlock } from './useProfileBlock'

/** A block over two fields; its requests are answered by the test. */
function openBlock() {
  const store = useCafeStore()
  // Must be set before mounting, since the block copies the cafe's id and fields during setup.
  store.cafe = makeCafe({ id: 5, phoneCafe1: 'a', phoneCafe2: 'b' })
  const requests: { values: Phones; accept: () => void; refuse: () => void }[] = []
  type Phones = { phoneCafe1: string; phoneCafe2: string }
  const send = (values: Phones) =>
    new Promise<void>((resolve, reject) => {
      // The store changes before the promise resolves, so the block finds the new values there
      // when it goes on after send.
      const accept = () => {
        Object.assign(store.cafe, values)
        resolve()
      }
      requests.push({ values, accept, refuse: () => reject(new Error('refused')) })
    })
  let block!: ReturnType<typeof useProfileBlock<Phones>>
  const page = mount({
    setup() {
      block = useProfileBlock(() => {
        const { phoneCafe1, phoneCafe2 } = store.cafe
        return { phoneCafe1, phoneCafe2 }
      }, send)
      return () => null
    },
  })
  return { store, requests, block, page }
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
  // A save starts behind the queue's promise, so its request appears only once pending callbacks
  // have run.
  await flushPromises()
  block.form.value.phoneCafe2 = 'tw'
  void block.save()
  await flushPromises()
  // The second save is waiting for the first answer.
  expect(requests).toHaveLength(1)

  // Typed after the second save was called, yet sent by it: the values are copied when its turn
  // comes, so request two carries 'two' and not 'tw'.
  block.form.value.phoneCafe2 = 'two'
  requests[0]!.accept()
  await flushPromises()
  expect(block.form.value).toEqual({ phoneCafe1: 'one', phoneCafe2: 'two' })
  expect(requests[1]?.values).toEqual({ phoneCafe1: 'one', phoneCafe2: 'two' })
  requests[1]!.accept()
  await flushPromises()

  block.form.value.phoneCafe2 = 'three'
  void block.save()
  await flushPromises()
  expect(requests[2]?.values.phoneCafe2).toBe('three')
  requests[2]!.accept()
  await flushPromises()

  // What another block or page changes shows here, too.
  store.cafe.phoneCafe1 = 'other'
  // No save is running, so the watcher takes the new value over into the untouched field.
  await flushPromises()
  expect(block.form.value.phoneCafe1).toBe('other')
})

test('a refusal keeps what was typed, and leaving the page does not ask again', async () => {
  // The block logs a refusal as a warning, which would clutter the test's output.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { block, requests, page } = openBlock()
  block.form.value.phoneCafe1 = 'wrong'
  const saving = block.save()
  await flushPromises()
  requests[0]!.refuse()
  expect(await saving).toBe(false)
  expect(block.form.value.phoneCafe1).toBe('wrong')
  page.unmount()
  await flushPromises()
  // The form still equals the values tried last, so unmounting sends nothing more.
  expect(requests).toHaveLength(1)
})

test('what was typed last goes out with the page', async () => {
  const { block, requests, page } = openBlock()
  block.form.value.phoneCafe2 = 'late'
  // No save was called: unmounting alone sends what differs from the last known values.
  page.unmount()
  await flushPromises()
  expect(requests[0]?.values.phoneCafe2).toBe('late')
  // Answered only to free the shared queue.
  requests[0]!.accept()
})
