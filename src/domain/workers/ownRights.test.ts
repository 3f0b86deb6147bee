/*
 * Sets five workers against one role, each with a single job, and expects only those who hold that
 * role in that cafe with a different set of rights.
 */
import { expect, test } from 'vitest'
import { withOwnRights } from './ownRights'
import { makeWorkerProfile } from './records'

test('names those whom a change of the role doesn’t reach', () => {
  const rights = (...ids: number[]) => ids.map((id) => ({ id, slug: '' }))
  const person = (initials: string, cafeId: number, id: number, ...held: number[]) =>
    makeWorkerProfile({
      initials,
      jobs: [{ id, cafe: { id: cafeId, name: '' }, permissions: rights(...held) }],
    })
  // The first holds 2, 1 against the role's 1, 2: order makes no difference. The last two differ
  // in rights as well, but their role or cafe rules them out.
  const people = [
    person('as the role', 1, 5, 2, 1),
    person('one more', 1, 5, 1, 2, 3),
    person('one less', 1, 5, 1),
    person('another role', 1, 6, 1),
    person('another cafe', 2, 5, 1),
  ]
  const role = { id: 5, cafeId: 1, permissions: rights(1, 2) }
  expect(withOwnRights(people, role)).toEqual(['one more', 'one less'])
})
