/*
 * Types into the amount of a reward step and checks the number that the component hands back.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { makeRewardStep, type RewardStep } from '@/domain/roles/rewards'
import PaySteps from './PaySteps.vue'

it('an emptied amount is none, and only a typed 0 takes the reward away', async () => {
  // Each update is fed back as a prop, as `v-model` would do; otherwise `amount` would keep
  // reading the initial 3.
  const steps = mount(PaySteps, {
    props: {
      modelValue: [makeRewardStep({ fromSum: 0, amount: 3 })],
      'onUpdate:modelValue': (rows: RewardStep[]) => steps.setProps({ modelValue: rows }),
    },
  })
  const amount = () => steps.props('modelValue')[0]!.amount
  const field = steps.findAll('input').at(-1)!
  for (const [text, expected] of [
    ['', null],
    ['0', 0],
    ['5', 5],
  ] as const) {
    await field.setValue(text)
    expect(amount()).toBe(expected)
  }
})
