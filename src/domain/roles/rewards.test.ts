/*
 * Checks which reward rules can be paid by, how the changes of two people to one rule are merged,
 * and how a rule is fitted to the present price list. The rules are built with `makeRewardRule`,
 * so a case names only the fields that matter to it.
 */
import { expect, it } from 'vitest'
import { mergeChanges, type Clash } from '@/core/mergeChanges'
import { menuNodes } from '@/domain/menu/menuNodes'
import { ruleFor } from './payMenu'
import { mergeRoles, type RoleForm } from './roleForm'
import { canPayBy, makeRewardRule, makeRewardStep, type RewardStep } from './rewards'

/**
 * A step made without `amountType` is judged as a percentage, as the case of 101 percent shows.
 */
const step = (fromSum: number | null, amount: number | null, more: Partial<RewardStep> = {}) =>
  makeRewardStep({ fromSum, amount, ...more })

// The sums must rise strictly: 100 after 100 fails just as 0 after 0 does. An amount of 0 is a
// given one, null is a missing one. The limit on percentages holds for folders as well, but not
// for amounts of money.
it.each([
  ['nothing at all', {}, true],
  ['a rate without an amount', { fixedRateType: 'per_hour' }, false],
  ['a slip of the keys', { fixedRateType: 'per_hour', fixedRateAmount: 99_999_999 }, false],
  ['steps from 0 on', { reward: [step(0, 3), step(8000, 5)] }, true],
  ['a step that begins nowhere', { reward: [step(null, 3)] }, false],
  ['a step at the sum of the one before', { reward: [step(100, 3), step(100, 5)] }, false],
  ['two steps from 0 on', { reward: [step(0, 3), step(0, 5)] }, false],
  ['a step without an amount', { reward: [step(0, 3), step(12_000, null)] }, false],
  ['a step that takes the reward away', { reward: [step(0, 3), step(12_000, 0)] }, true],
  ['101 percent', { reward: [step(0, 101)] }, false],
  ['101 roubles', { reward: [step(0, 101, { amountType: 'sum' })] }, true],
  [
    '150 percent of a folder',
    { includesMenuFolder: [{ id: 2, amount: 150, amountType: 'percent' }] },
    false,
  ],
] as const)('pays by %s: %#', (_name, rule, isSound) => {
  expect(canPayBy(makeRewardRule(rule as never))).toBe(isSound)
})

// The step is matched both when it stands alone and when another one has been put before it, so
// its place in the list can't be what identifies it.
it('changes a step that the server tells without an identity, wherever others have moved it', () => {
  const first = { fromSum: 0, amount: 3 }
  const second = { fromSum: 2000, amount: 10 }
  const ruleOf = (...reward: object[]) => makeRewardRule({ reward: reward as RewardStep[] })
  const loaded = ruleOf(second)
  const edited = { ...loaded, reward: [{ ...loaded.reward[0]!, amount: 12 }] }
  for (const others of [[], [first]]) {
    const clashes: Clash[] = []
    const { reward } = mergeChanges(loaded, edited, ruleOf(...others, second), clashes)
    // `mergeChanges` alone doesn't sort: the step from 2000 stays ahead of the one from 0.
    expect(reward).toMatchObject([{ fromSum: 2000, amount: 12 }, ...others])
    expect(clashes).toEqual([])
  }
})

it('puts the steps of two people in order, and one without a sum behind them', () => {
  const form = (...sums: (number | null)[]) =>
    ({ salary: makeRewardRule({ reward: sums.map((fromSum) => step(fromSum, 3)) }) }) as RoleForm
  const merged = mergeRoles(form(5000), form(5000, null), form(1000, 5000))
  expect(merged.salary.reward.map(({ fromSum }) => fromSum)).toEqual([1000, 5000, null])
})

it('names every folder of the price list once, and nothing that has gone from it', () => {
  const menu = menuNodes({
    menuFolder: [
      { id: 2, folderName: 'Чай' },
      { id: 3, folderName: 'Кофе' },
    ],
    menuPosition: [{ id: 2, parentFolderId: 3, positionName: 'Латте' }],
  })
  const reward = (id: number) => ({ id, amount: 5, amountType: 'percent' as const })
  const rule = makeRewardRule({
    excludesMenu: [2, 99],
    excludesMenuFolder: [3],
    includesMenuFolder: [reward(3), reward(98)],
  })
  // The ids 99 and 98 are gone from the menu and drop out. Folder 3 is excluded, so its reward
  // isn't listed, while folder 2 gets an empty one. Excluding position 2 doesn't touch the folder
  // with the same id.
  expect(ruleFor(menu, rule)).toMatchObject({
    excludesMenu: [2],
    excludesMenuFolder: [3],
    includesMenuFolder: [{ id: 2, amount: null, amountType: 'percent' }],
  })
})
