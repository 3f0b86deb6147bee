import { sameValue } from '@/core/values'
import type { RoleAnswer } from '@/domain/roles/records'
import type { WorkerProfile } from './records'

const idsOf = (rights: readonly { id: number }[] = []) =>
  rights
    .map(({ id }) => id)
    .sort((a, b) => a - b)
    .join()

/** Who holds a role with other rights than its own: a change of the role doesn't reach him. */
export function withOwnRights(people: readonly WorkerProfile[], role?: RoleAnswer): string[] {
  if (!role) return []
  const hasOwn = ({ jobs }: WorkerProfile) =>
    jobs.some(
      ({ id, cafe, permissions }) =>
        sameValue(id, role.id) &&
        sameValue(cafe.id, role.cafeId) &&
        idsOf(permissions) !== idsOf(role.permissions),
    )
  return people.filter(hasOwn).map(({ fullName, initials }) => initials || fullName)
}
