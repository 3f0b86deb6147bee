import { buildDemonstration } from '../../demonstration.ts'
import { db, setClock } from '../../state.ts'
import { startSandbox } from '../../testing.ts'

const start = Date.UTC(2026, 4, 20, 9, 10)

/** The demonstration anew, ten minutes past its third hour, with everybody signed in. */
export function resetFloor(): void {
  buildDemonstration(start, { hasPast: false })
  for (const { id: userId } of db().people) {
    const accessTokens = [{ token: `user-${userId}`, expiresAt: Infinity }]
    db().signIns.push({ userId, accessTokens, refreshTokens: [], hasEnded: false })
  }
}

/** Lets the sandbox's time pass, counted from the reset. */
export function setMinutes(minutes: number): void {
  setClock(start + minutes * 60_000)
}

/** Calls to the first cafe, by default from its owner. */
export async function openFloor() {
  const { caller, nobody, close } = await startSandbox()
  const withMessage = ({ status, body }: Awaited<ReturnType<typeof nobody.get>>) => ({
    status,
    body,
    message: body?.error?.message as string | undefined,
  })
  return {
    close,
    get: async (path: string, user = 1) =>
      withMessage(await caller(`user-${user}`).get(`/api/cafe/1/${path}`)),
    post: async (path: string, body: object = {}, user = 1) =>
      withMessage(await caller(`user-${user}`).post(`/api/cafe/1/${path}`, body)),
    control: async (path: string, body: object = {}) =>
      withMessage(await nobody.post(`/sandbox/${path}`, body)),
  }
}
