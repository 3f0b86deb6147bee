/*
 * Tests a number input with limits by typing texts one after another, passing each emitted value
 * back as a prop, and then firing `change` as a browser does when an edit is finished.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import NumericInput from './NumericInput.vue'

// With a minimum of 10, "2" may stand while typing, since "25" can follow; if nothing follows,
// `change` raises it to 10.
it.each([
  [['0', '0.', '0.5'], { min: 0.1 }, 0.5, '0.5'],
  [['.', '.5'], {}, 0.5, '0.5'],
  [['-', '-4'], {}, -4, '-4'],
  [['2', '25'], { min: 10 }, 25, '25'],
  [['2'], { min: 10 }, 10, '10'],
  [['50', '150'], { max: 100 }, 50, '150'],
  [['3', '3x'], {}, 3, '3'],
  [['2,5'], {}, 2.5, '2.5'],
])('typing %j within %j gives %d', async (texts, limits, value, shown) => {
  const field = mount(NumericInput, { props: { value: 12, ...limits } })
  for (const text of texts) {
    await field.find('input').setValue(text)
    // The owner takes over what it is told.
    const told = field.emitted<[number]>('update:value')?.at(-1)?.[0]
    await field.setProps({ value: told ?? 12 })
  }
  await field.find('input').trigger('change')
  expect(field.emitted<[number]>('update:value')!.at(-1)).toEqual([value])
  expect(field.find('input').element.value).toBe(shown)
})

it('shows a sum without the dust of binary fractions', async () => {
  const field = mount(NumericInput, { props: { value: 0.57 } })
  // The second button adds one, and the sum must read 1.57 whatever tail its binary form carries.
  await field.findAll('button')[1]!.trigger('click')
  expect(field.find('input').element.value).toBe('1.57')
})
