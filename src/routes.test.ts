import { beforeEach, describe, expect, it } from 'vitest'
import { useAuthStore } from '@/core/session/auth'
import { useUserStore } from '@/core/session/user'
import { appRoutes } from './routes'
import { createAppRouter, canOpen } from '@/core/router/router'

const router = createAppRouter(
  // Screens aren't drawn here, only found.
  structuredCloneRoutes(appRoutes),
)

function structuredCloneRoutes(routes: typeof appRoutes): typeof appRoutes {
  return routes.map((route) => ({
    ...route,
    ...('component' in route && route.component ? { component: { render: () => null } } : {}),
    ...('children' in route && route.children
      ? { children: structuredCloneRoutes(route.children as typeof appRoutes) }
      : {}),
  })) as typeof appRoutes
}

function signIn(...slugs: string[]) {
  useAuthStore().saveTokens({ accessToken: 'a', refreshToken: 'r', expiresIn: 1 })
  useUserStore().setProfile({
    appointment: [{ cafeId: 5, permissions: slugs.map((slug, id) => ({ id, slug })) } as never],
  })
}

async function nameAt(path: string) {
  await router.push(path)
  return router.currentRoute.value.name
}

beforeEach(() => router.push('/ui-kit'))

describe('ways without sign-in', () => {
  it.each([
    ['/cafe/5/terminal', 'login'],
    ['/ui-kit/dnd', 'dnd'],
    ['/ui-kit/tables', 'login'],
    ['/privacy/accept', 'privacyAccept'],
    ['/no/such/page', 'login'],
  ])('%s → %s', async (path, name) => {
    expect(await nameAt(path)).toBe(name)
  })
})

describe('ways of a signed-in user', () => {
  it.each([
    ['/cafe/5/terminal', ['terminal'], 'cafe-terminal'],
    ['/cafe/5/terminal', ['menu'], 'access-denied'],
    ['/cafe/abc/terminal', ['terminal'], 'access-denied'],
    ['/cafe/7/terminal', ['terminal'], 'access-denied'],
    ['/cafe/5/page/menu/list/15', ['menu'], 'access-denied'],
    ['/cafe/5/page/menu/list', ['menu', 'menu_view'], 'cafe-menu-folder'],
    // A fixed segment wins over a parameter.
    ['/cafe/5/page/promotions/new', ['marketing_promotions_update'], 'cafe-promotion-new'],
    // The menu hides it as well.
    ['/cafe/5/page/inventory', ['inventory'], 'access-denied'],
    ['/workers/jobs', ['employees'], 'access-denied'],
    ['/workers/salary', [], 'access-denied'],
    ['/cafe/5', [], 'login'],
    ['/auth/login', [], 'login'],
    ['/', [], 'infopanel'],
    ['/dashboard/entities', [], 'entities'],
  ])('%s with %j → %s', async (path, slugs, name) => {
    signIn(...slugs)
    expect(await nameAt(path)).toBe(name)
  })
})

it('answers links as the guard answers their addresses', async () => {
  signIn('terminal')
  await router.push('/cafe/5/terminal')
  expect(canOpen('no-such-route')).toBe(false)
  expect(canOpen('cafe-terminal')).toBe(true)
  expect(canOpen('cafe-terminal-tile')).toBe(false)
  expect(canOpen('cafe-terminal', { id: 7 })).toBe(false)
})
