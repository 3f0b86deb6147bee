import { test as base, type APIRequestContext, type Page } from '@playwright/test'
import { startServer } from '../scripts/server.js'

export { expect } from '@playwright/test'

/** A Friday evening in the demonstration's cafes: no test depends on the hour it runs at. */
export const now = '2027-03-05 16:00:00'

/** The levers of the sandbox. */
export class Sandbox {
  constructor(private readonly request: APIRequestContext) {}

  async tell(lever: string, data: object = {}): Promise<void> {
    const answer = await this.request.post(`/sandbox/${lever}`, { data })
    if (!answer.ok()) throw new Error(`${lever}: ${await answer.text()}`)
  }

  async ask<T>(question: string): Promise<T> {
    return (await this.request.get(`/sandbox/${question}`)).json() as Promise<T>
  }

  /** Requests that the client has sent to a path, oldest first. */
  async sentTo(path: string): Promise<{ method: string; body: unknown; status: number }[]> {
    const requests =
      await this.ask<{ path: string; method: string; body: never; status: number }[]>('requests')
    return requests.filter((one) => one.path === path)
  }
}

type UserName = 'owner' | 'waiter' | 'newcomer' | 'manager'

interface Fixtures {
  sandbox: Sandbox
  isPhone: boolean
  /** Signs in through the form; the page then shows the own profile. */
  signIn: (name: UserName, page?: Page) => Promise<void>
  /** Opens an address as somebody who has signed in before, on a page of its own if given. */
  enter: (name: UserName, address: string, page?: Page) => Promise<void>
}

interface WorkerFixtures {
  server: { url: string }
}

export const test = base.extend<Fixtures, WorkerFixtures>({
  server: [
    async ({}, use) => {
      const server = await startServer('preview')
      await use(server)
      server.stop()
    },
    { scope: 'worker', timeout: 90_000 },
  ],

  baseURL: ({ server }, use) => use(server.url),

  sandbox: [
    async ({ request }, use) => {
      const sandbox = new Sandbox(request)
      await sandbox.tell('reset', { now })
      await use(sandbox)
    },
    { auto: true },
  ],

  isPhone: ({ isMobile }, use) => use(isMobile),

  context: async ({ context }, use) => {
    await context.clock.install({ time: `${now.replace(' ', 'T')}Z` })
    const errors: string[] = []
    context.on('weberror', (error) => errors.push(error.error().message))
    await use(context)
    // A page that throws is broken, whatever the test looked at.
    if (errors.length) throw new Error(`Errors on the page: ${errors.join('; ')}`)
  },

  enter: ({ page, request }, use) =>
    use(async (name, address, on = page) => {
      const data = { email: `${name}@example.com`, password: 'sandbox1' }
      const answer = await request.post('/api/auth/login', { data })
      const { accessToken: token, ...rest } = (await answer.json()) as { accessToken: string }
      await on.addInitScript(
        (stored) => localStorage.getItem('vuex') ?? localStorage.setItem('vuex', stored),
        JSON.stringify({ auth: { loggedIn: true, token, ...rest } }),
      )
      await on.goto(`/#${address}`)
    }),

  signIn: ({ page }, use) =>
    use(async (name, on = page) => {
      await on.goto('/#/auth/login')
      await on.getByLabel('Введите email').fill(`${name}@example.com`)
      await on.getByLabel('Введите пароль').fill('sandbox1')
      await on.getByRole('button', { name: 'Вход' }).click()
      await on.waitForURL(/#\/worker\/profile/)
    }),
})
