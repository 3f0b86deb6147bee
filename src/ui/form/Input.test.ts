/*
 * Tests the text inputs through mounted components: what they tell their owner and what they show.
 * The number cases run over a small harness that feeds each emitted value back as a prop, as a
 * screen with v-model would. The phone and press cases mount the component alone and read its
 * events.
 */
import { mount } from '@vue/test-utils'
import { defineComponent, h, nextTick, ref } from 'vue'
import { describe, expect, it } from 'vitest'
import Input from './Input.vue'
import PhoneField from './PhoneField.vue'

/** A number field bound to a screen's value, and what a user sees while typing in it. */
function numberField(start: number | string, props = {}) {
  // The render function reads this ref, so a new value from either side renders the field again.
  const value = ref<number | string>(start)
  const field = mount(
    defineComponent(
      () => () =>
        h(Input, {
          type: 'number',
          value: value.value,
          'onUpdate:value': (now: number | string) => (value.value = now),
          ...props,
        }),
    ),
  ).find('input')
  return {
    value,
    shown: () => field.element.value,
    // Each text is the field's whole content after a keystroke, not the key added. The focus comes
    // first because a typed text may only stay as it is while someone is in the field.
    async type(...texts: string[]) {
      await field.trigger('focus')
      for (const text of texts) await field.setValue(text)
    },
    leave: () => field.trigger('blur'),
  }
}

describe('a number field', () => {
  // Every row starts from 7, so a 7 at the end means that nothing was accepted: "1e3" and "-5" are
  // refused and the old text returns. With "1.0" the number is 1 while the text keeps its zero.
  // 150 passes although `max` is 100, so typing isn't cut to the limit. An emptied field counts as
  // 0 and stays blank.
  it.each([
    [['0', '0.', '0.0', '0.05'], 0.05, '0.05'],
    [['1', '12', '12,', '12,5'], 12.5, '12,5'],
    [['1', '1.', '1.0'], 1, '1.0'],
    [['1e3'], 7, '7'],
    [['1\u00a00,5'], 10.5, '1\u00a00,5'],
    [['-5'], 7, '7'],
    [['150'], 150, '150'],
    [['99.999'], 99.999, '99.999'],
    [[''], 0, ''],
  ])('typing %j gives %s', async (texts, value, shown) => {
    const field = numberField(7, { max: 100 })
    await field.type(...texts)
    expect(field.value.value).toBe(value)
    expect(field.shown()).toBe(shown)
  })

  it('waits with what is too small until the focus leaves', async () => {
    const field = numberField(5, { min: 3 })
    await field.type('1')
    expect(field.value.value).toBe(5)
    expect(field.shown()).toBe('1')
    await field.type('12')
    expect(field.value.value).toBe(12)
    // 2 is below the minimum, so it only waits; leaving the field brings back 12, the last
    // accepted value.
    await field.type('2')
    await field.leave()
    expect(field.shown()).toBe('12')
  })

  it('follows its owner while someone is in it', async () => {
    const field = numberField(5)
    await field.type('55')
    field.value.value = 77
    // The outside change reaches the input only with the next render.
    await nextTick()
    expect(field.shown()).toBe('77')
  })

  it('hands on the typed text when asked to', async () => {
    // As text, the comma turns into a point and the last zero survives, which a number would lose.
    const field = numberField('', { formatToNumber: false })
    await field.type('12,50')
    expect(field.value.value).toBe('12.50')
  })

  it('keeps a comma out that was pressed twice', async () => {
    const field = numberField('')
    await field.type('265,')
    // The second comma makes the text unreadable as a number, so the text before it comes back.
    await field.type('265,,')
    expect(field.value.value).toBe(265)
    expect(field.shown()).toBe('265,')
  })

  it('shows 0 only where it may', async () => {
    expect(numberField(0).shown()).toBe('')
    expect(numberField(0, { allowZero: true }).shown()).toBe('0')
  })
})

// Ten digits without a country get a 7, and even a single 9 does; a leading 8 is handed on as
// typed.
it.each([
  ['+7 (912) 345-67-89', '79123456789'],
  ['89123456789', '89123456789'],
  ['912 345-67-89', '79123456789'],
  ['9', '79'],
  // A foreign number keeps all its digits, and is told from ours.
  ['+375 29 123-45-67', '375291234567'],
  ['+86 138 0013 8000', '8613800138000'],
  ['+998 90 123 45 67', '998901234567'],
])('a phone field takes %j for %s', async (text, digits) => {
  const field = mount(PhoneField, { props: { value: '' } })
  await field.find('input').setValue(text)
  expect(field.emitted('update:value')).toEqual([[digits]])
})

it('a phone field shows the country of a number that was stored with an 8, and leaves it stored so', async () => {
  const field = mount(PhoneField, { props: { value: '89165550001' } })
  await nextTick()
  expect(field.find('input').element.value).toBe('+7 (916) 555 00 01')
  // Showing a record must not change it, so nothing may be emitted before the user types.
  expect(field.emitted('update:value')).toBeUndefined()
})

// A decimal field forgets its first press on input as well as on blur, so the next press selects
// anew. A search field forgets it only on blur.
it.each([
  ['search', false],
  ['number', true],
])('after typing, a press into a %s field selects all again: %s', async (type, isSelected) => {
  // An element outside the document can't take the focus, hence the mount into the body and the
  // unmount at the end.
  const field = mount(Input, { props: { type, value: '12' }, attachTo: document.body })
  const input = field.find('input')
  // `dispatchEvent` returns false once a listener prevents the default, so true here means that
  // the field selected its text itself.
  const press = () =>
    !input.element.dispatchEvent(new MouseEvent('mousedown', { cancelable: true }))
  expect(press()).toBe(true)
  await input.setValue('123')
  expect(press()).toBe(isSelected)
  field.unmount()
})
