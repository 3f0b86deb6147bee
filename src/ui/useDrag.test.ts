/*
 * Runs `useDrag` and `useDropZone` with the real interactjs library on made-up bounds. `page`
 * mounts a line beside a receipt that contains a guest, and waits until the library is loaded. A
 * test then sends a press, moves and a release from the line, and reads the drop log, the marked
 * zones and the offset in `data-x` and `data-y`.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { defineComponent, h, nextTick, ref, useTemplateRef } from 'vue'
import { useDrag, useDropZone, type DragOptions, type DropZoneOptions } from './useDrag'

// There is no layout here: every element says itself where it lies.
const bounds: Record<string, [left: number, top: number, width: number, height: number]> = {
  line: [0, 0, 100, 40],
  receipt: [200, 0, 200, 200],
  guest: [220, 100, 160, 80],
}

function rectOf(element: HTMLElement): DOMRect {
  const [left, top, width, height] = bounds[element.id] ?? [0, 0, 1000, 1000]
  // `useDrag` adds the distance still missing to the offset it has written, so the bounds must
  // follow that offset. If they stood still, an offset of 50 and a pointer at 250, held at 10,
  // would give 50 + 240 = 290 instead of 240.
  const { x = 0, y = 0 } = element.dataset
  return new DOMRect(left + Number(x), top + Number(y), width, height)
}

function elementsAt(x: number, y: number): Element[] {
  return [...document.querySelectorAll<HTMLElement>('[id]')].filter((element) => {
    const { left, top, right, bottom } = rectOf(element)
    // Left and top edges belong to the element, right and bottom ones don't: x = 200 is on the
    // receipt, x = 400 is not.
    return x >= left && x < right && y >= top && y < bottom
  })
}

beforeEach(() => {
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (
    this: HTMLElement,
  ) {
    return rectOf(this)
  })
  document.elementsFromPoint = elementsAt
})
// Unmounting also takes the zones out of the set that all users of `useDrag` share; left there,
// they could still be found by a later test.
enableAutoUnmount(afterEach)
afterEach(() => vi.restoreAllMocks())

/** A line that can be dragged to a receipt, or to the guest in it. */
async function page(options: DragOptions = {}, zoneOptions: DropZoneOptions = {}) {
  const dropped: string[] = []
  const clicked = vi.fn()
  const zone = (id: string, inner?: ReturnType<typeof h>) =>
    h(
      defineComponent(() => {
        const element = useTemplateRef<HTMLElement>('zone')
        const { over } = useDropZone(element, {
          ...zoneOptions,
          onDrop: (dragged) => dropped.push(`${dragged.id} on ${id}`),
        })
        return () => h('div', { ref: 'zone', id, class: { over: over.value } }, inner)
      }),
    )
  const line = defineComponent(() => {
    const element = useTemplateRef<HTMLElement>('line')
    useDrag(element, options)
    return () => h('div', { ref: 'line', id: 'line', onClick: clicked })
  })
  const isThere = ref(true)
  const wrapper = mount(() => [isThere.value && h(line), zone('receipt', zone('guest'))], {
    attachTo: document.body,
  })
  // The press listener is added only after the dynamic import of interactjs; a press sent earlier
  // would go unheard.
  await vi.dynamicImportSettled()
  await nextTick()

  const element = wrapper.find<HTMLElement>('#line').element
  const send = (type: string, clientX: number, clientY: number) => {
    const point = { clientX, clientY, pointerId: 1, pointerType: 'mouse', button: 0, buttons: 1 }
    const event = new PointerEvent(type, { ...point, bubbles: true })
    // The event's constructor takes no page coordinates. As nothing is scrolled, they equal the
    // client ones.
    Object.defineProperties(event, { pageX: { value: clientX }, pageY: { value: clientY } })
    element.dispatchEvent(event)
  }
  return {
    dropped,
    clicked,
    element,
    send,
    isThere,
    marked: () => wrapper.findAll('.over').map((one) => one.element.id),
    async drag(...points: [number, number][]) {
      for (const point of points) send('pointermove', ...point)
      await nextTick()
    },
  }
}

describe('dragging', () => {
  it('names the innermost zone under the pointer and returns the element after the drop', async () => {
    const { drag, send, marked, dropped, element } = await page()
    send('pointerdown', 10, 10)
    await drag([60, 10], [250, 50])
    expect(element.style.transform).toBe('translate(240px, 40px)')
    expect(marked()).toEqual(['receipt'])
    // This point lies in both zones; the receipt contains the guest, so the guest wins.
    await drag([300, 120])
    expect(marked()).toEqual(['guest'])
    send('pointerup', 300, 120)
    await nextTick()
    expect(dropped).toEqual(['line on guest'])
    expect(element.dataset).toMatchObject({ x: '0', y: '0' })
    expect(marked()).toEqual([])
  })

  it('leaves the element where it was dropped if it stays there, until it is dragged out', async () => {
    const { drag, send, marked, element } = await page({ staysOn: (zone) => zone.id === 'receipt' })
    send('pointerdown', 10, 10)
    await drag([60, 10], [250, 50])
    send('pointerup', 250, 50)
    await nextTick()
    expect(element.dataset.x).toBe('240')
    // A drop that stays returns before the zone is left, so the mark remains until the next drag
    // moves out.
    expect(marked()).toEqual(['receipt'])
    send('pointerdown', 250, 50)
    await drag([240, 50], [150, 50])
    expect(marked()).toEqual([])
    send('pointerup', 150, 50)
    expect(element.dataset.x).toBe('0')
  })

  it.each<[string, DragOptions, DropZoneOptions, string[]]>([
    ['refused', {}, { accepts: () => false }, []],
    ['too little of it over the zone', {}, { overlap: 0.75 }, []],
    ['enough of it over the zone', {}, { overlap: 0.5 }, ['line on receipt']],
    ['locked', { isDisabled: () => true }, {}, []],
    ['set out along the other axis', { axis: 'y' }, {}, []],
  ])('%s', async (_name, options, zoneOptions, result) => {
    const { drag, send, dropped } = await page(options, zoneOptions)
    // Held at 70, the line reaches from 160 to 260 once the pointer is at 230. Its whole height is
    // over the receipt, so the share is 0.6: too little for 0.75, enough for 0.5. The guest begins
    // at y = 100 and is not touched.
    send('pointerdown', 70, 10)
    // 60 of its 100 pixels lie over the receipt.
    await drag([100, 10], [230, 20])
    send('pointerup', 230, 20)
    expect(dropped).toEqual(result)
  })

  it('drops nothing when the system takes the pointer away', async () => {
    const { drag, send, dropped, element } = await page()
    send('pointerdown', 10, 10)
    await drag([60, 10], [250, 50])
    // The window hears this in the capture phase and leaves the zone first, so the end of the drag
    // finds no target and puts the line back.
    send('pointercancel', 250, 50)
    expect(dropped).toEqual([])
    expect(element.dataset.x).toBe('0')
  })

  it('takes the click that ends it, and no later one', async () => {
    const { drag, send, clicked, element } = await page()
    send('pointerdown', 10, 10)
    await drag([60, 10], [80, 10])
    send('pointerup', 80, 10)
    element.click()
    expect(clicked).not.toHaveBeenCalled()
    // Clicks are swallowed for 100 ms after the release; 110 outlasts that.
    await new Promise((resolve) => setTimeout(resolve, 110))
    element.click()
    expect(clicked).toHaveBeenCalledOnce()
  })

  it('unmarks the zone when the dragged element goes', async () => {
    const { drag, send, marked, isThere } = await page()
    send('pointerdown', 10, 10)
    await drag([60, 10], [250, 50])
    isThere.value = false
    // The first tick removes the line, and the watcher's cleanup clears `over`; the second renders
    // the zone without its class.
    await nextTick()
    await nextTick()
    expect(marked()).toEqual([])
  })
})
