import {
  test as base,
  type APIRequestContext,
  type BrowserContext,
  type Locator,
  type Page,
} from '@playwright/test'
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

/**
 * A script presses again after some milliseconds, which the client takes for the second half of a
 * double click. So the page's clock goes on before each press, as if a hand had made it.
 */
function pressLikeAHand(page: Page): void {
  const locator = Object.getPrototypeOf(page.locator('body')) as Locator & { isHand?: true }
  if (locator.isHand) return
  locator.isHand = true
  for (const press of ['click', 'tap'] as const) {
    const atOnce = locator[press]
    locator[press] = async function (this: Locator, options) {
      await this.page().clock.fastForward(300)
      await atOnce.call(this, options)
    }
  }
}

/** Gives a device the evening's clock, and watches it for errors until the test ends. */
async function watched(context: BrowserContext, use: (context: BrowserContext) => Promise<void>) {
  await context.clock.install({ time: `${now.replace(' ', 'T')}Z` })
  const errors: string[] = []
  context.on('weberror', (error) => errors.push(error.error().message))
  context.on('page', pressLikeAHand)
  await use(context)
  // A page that throws is broken, whatever the test looked at.
  if (errors.length) throw new Error(`Errors on the page: ${errors.join('; ')}`)
}

/** After some minutes elsewhere: the page may read its records anew by then. */
export async function comeBack(page: Page): Promise<void> {
  await page.clock.fastForward(4 * 60_000)
  await page.evaluate(() => window.dispatchEvent(new Event('focus')))
  await page.waitForTimeout(500)
}

type UserName = 'owner' | 'waiter' | 'newcomer' | 'manager' | 'hall' | 'bar' | 'cook' | 'massage'

interface Fixtures {
  sandbox: Sandbox
  isPhone: boolean
  /** Somebody else's device. */
  otherPage: Page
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

  context: ({ context }, use) => watched(context, use),

  otherPage: async ({ browser }, use) => {
    const context = await browser.newContext()
    await watched(context, async () => use(await context.newPage()))
    await context.close()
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
