/*
 * Runs one small catalogue through ticking, the limits of whoever gives the rights, and the list
 * to send. The functions return new nodes and leave their input alone, so `none` can start several
 * cases.
 */
import { expect, it } from 'vitest'
import { makeJobRole } from '@/core/session/records'
import {
  canGiveRole,
  givableRights,
  heldRights,
  rightNodes,
  shownRights,
  withFullAccess,
  withoutForeign,
  withRight,
} from './rights'

const right = (id: number, parentId: number, slug: string, sort = id) => ({
  id,
  parentId,
  slug,
  sort,
  name: slug,
  description: '',
})
/**
 * Right 4 has a slug from the hidden set. The sorts 9 and 8 put 3 before 2 in what is shown, while
 * the held list keeps the catalogue's order.
 */
const catalogue = [
  right(1, 0, 'schedule'),
  right(2, 1, 'schedule_view', 9),
  right(3, 1, 'schedule_update', 8),
  right(4, 1, 'schedule_export'),
  right(5, 0, 'menu'),
]
const idsOf = (rights: readonly { id: number }[]) => rights.map(({ id }) => id)

it('gives and takes hidden rights with their group, and holds a group for what is in it', () => {
  const none = rightNodes(catalogue, [])
  expect(idsOf(shownRights(none))).toEqual([1, 5, 3, 2])
  const group = withRight(none, { id: 1 }, true)
  expect(idsOf(heldRights(group))).toEqual([1, 2, 3, 4])
  const rest = withRight(group, { id: 2 }, false)
  // 3 is in sight and still held, so the group stays, and the hidden 4 with it.
  expect(idsOf(heldRights(rest))).toEqual([1, 3, 4])
  // Nobody could take the hidden one away, once it is alone.
  expect(heldRights(withRight(rest, { id: 3 }, false))).toEqual([])
  expect(idsOf(heldRights(withRight(none, { id: 3 }, true)))).toEqual([1, 3])
  expect(idsOf(heldRights(withFullAccess(none, true)))).toEqual([1, 2, 3, 4, 5])
})

it('gives others what one has, and leaves them what they had', () => {
  const before = rightNodes(catalogue, [{ id: 5, slug: 'menu' }])
  const giver = makeJobRole({ permissions: [catalogue[0]!, catalogue[1]!] })
  const all = withFullAccess(before, true)
  // givableRights gets an empty list here, so 5 stays only because it was ticked in `before`.
  const givenBy = (role?: typeof giver) =>
    idsOf(heldRights(withoutForeign(all, before, givableRights(role, []))))
  expect(givenBy(giver)).toEqual([1, 2, 5])
  expect(givenBy({ ...giver, isCeo: true })).toEqual([1, 2, 3, 4, 5])
  expect(givenBy()).toEqual([5])

  // The giver lacks 6 too, but a slug that ends in _comment is let through.
  const duty = right(6, 1, 'delete_comment')
  const mayInvite = (...rights: typeof catalogue) => canGiveRole(giver, rights)
  expect([mayInvite(catalogue[1]!, duty), mayInvite(catalogue[4]!)]).toEqual([true, false])
})

it('sends the stored limit to departments back, and limits what is given anew', () => {
  const held = [{ id: 5, slug: 'menu', _onlyDepartments: false }]
  const nodes = withRight(rightNodes(catalogue, held), { id: 2 }, true)
  // 1 is ticked along with 2. Neither was held, so both have the default true.
  expect(heldRights(nodes).map((one) => [one.id, one._onlyDepartments])).toEqual([
    [1, true],
    [2, true],
    [5, false],
  ])
})
