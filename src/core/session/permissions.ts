import { useRoute } from 'vue-router'
import { sameValue } from '@/core/values'
import type { JobRole } from './records'
import { useUserStore } from './user'

/** The role that counts in a cafe is the first one the profile names. */
export function roleIn(cafeId: number | string): JobRole | undefined {
  return useUserStore().user?.appointment.find((role) => sameValue(role.cafeId, cafeId))
}

/**
 * Whether the user holds every slug in the cafe; without slugs any role there is enough. One that ends
 * with "*" is held with any right that begins so.
 */
export function hasCafePermissions(cafeId: number | string, slugs: readonly string[]): boolean {
  const role = roleIn(cafeId)
  if (!role) return false
  return slugs.every((asked) => {
    const start = asked.endsWith('*') && asked.slice(0, -1)
    return role.permissions.some(({ slug }) => slug === asked || (start && slug.startsWith(start)))
  })
}

export function hasLeastOneCafePermissions(slugs: readonly string[]): boolean {
  const roles = useUserStore().user?.appointment ?? []
  return roles.some((role) => hasCafePermissions(role.cafeId, slugs))
}

/** Questions that a screen asks before it shows a control. */
export function usePermissions() {
  const route = useRoute()
  const cafeId = Number(route.params.id)
  return {
    /** In the cafe of the route. */
    can: (slug: string) => hasCafePermissions(cafeId, [slug]),
    canIn: (cafe: number | string, slug: string) => hasCafePermissions(cafe, [slug]),
    canSomewhere: (slug: string) => hasLeastOneCafePermissions([slug]),
  }
}
