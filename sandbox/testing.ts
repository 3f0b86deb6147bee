/*
 * Runs the sandbox's app in the process of the caller and returns small clients for it. Each
 * client keeps one access token and sends it with its calls; signIn gets a token through the login
 * route and makes a client of it.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { buildDemonstration } from './demonstration.ts'
import { app, upgrade } from './server.ts'

/** A sandbox on a free port, with the demonstration fresh, for tests over real HTTP. */
export async function startSandbox(time?: number) {
  const server = createServer(app).on('upgrade', upgrade)
  // Port 0 lets the system choose, so the address can be read only once listening has begun.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  buildDemonstration(time)
  const address = `127.0.0.1:${(server.address() as AddressInfo).port}`

  /** Calls with this access token, or without one. */
  function caller(token = '') {
    async function call(method: string, path: string, body?: unknown) {
      // A form goes without a Content-Type, because fetch has to write the boundary into it
      // itself.
      const isForm = body instanceof FormData
      const answer = await fetch(`http://${address}${path}`, {
        method,
        headers: {
          ...(token && { Authorization: `Bearer ${token}` }),
          ...(body !== undefined && !isForm && { 'Content-Type': 'application/json' }),
        },
        body: isForm ? body : JSON.stringify(body),
      })
      // An answer that is not JSON, an empty one included, makes the call reject.
      return { status: answer.status, body: JSON.parse(await answer.text()) }
    }
    return {
      token,
      get: (path: string) => call('GET', path),
      post: (path: string, body?: unknown) => call('POST', path, body),
    }
  }

  return {
    address,
    nobody: caller(),
    caller,
    async signIn(name: string) {
      const login = { email: `${name}@example.com`, password: 'sandbox1' }
      const { body } = await caller().post('/api/auth/login', login)
      return caller(body.accessToken)
    },
    close: () => {
      // Idle kept-alive connections would otherwise hold the server open.
      server.closeAllConnections()
      server.close()
    },
  }
}
