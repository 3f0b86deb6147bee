import { fileURLToPath } from 'node:url'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { runnerImport, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'

// Vite watches what its configuration imports and starts anew when that changes, so this file
// imports nothing of the sandbox: Vite loads it as it loads a page's modules.
type Sandbox = typeof import('./server.ts')

const paths = /^\/(api|upload|download|map|sandbox)\//

function sayHello(server: ViteDevServer | PreviewServer, equipmentPort: number | null): void {
  const address = server.resolvedUrls?.local[0]
  const equipment = equipmentPort ? `at http://127.0.0.1:${equipmentPort}/` : 'not there'
  console.log(
    [
      '',
      `  Sandbox: ${address ?? 'ready'}`,
      '  Sign in as owner@example.com, or with few rights as waiter@example.com; password sandbox1',
      `  Printers and reader of the venue: ${equipment}`,
      '',
    ].join('\n'),
  )
}

function mount(server: ViteDevServer | PreviewServer, load: () => Promise<Sandbox>): void {
  const { httpServer } = server
  // Without a server of its own (in unit tests) Vite has nobody to answer.
  if (!httpServer) return

  async function ready(): Promise<Sandbox> {
    const sandbox = await load()
    // The demonstration names the port of the equipment, so that comes first.
    await sandbox.startEquipment()
    return sandbox
  }

  function fail(res: ServerResponse, error: unknown): void {
    console.error(error)
    res.writeHead(500, { 'Content-Type': 'application/json' })
    res.end(JSON.stringify({ error: { message: 'Песочница не запустилась' } }))
  }

  server.middlewares.use((req: IncomingMessage, res: ServerResponse, next: () => void) => {
    if (!paths.test(req.url ?? '')) return next()
    ready().then(
      ({ app }) => app(req, res),
      (error: unknown) => fail(res, error),
    )
  })

  httpServer.on('upgrade', (req, socket, head) => {
    // Vite's own socket shares the port.
    if (!req.url?.startsWith('/ws/connection/websocket')) return
    // Who breaks off while he waits would end the process.
    socket.on('error', () => socket.destroy())
    ready().then(
      ({ upgrade }) => upgrade(req, socket, head),
      () => socket.destroy(),
    )
  })

  httpServer.once('listening', () => {
    ready()
      .then((sandbox) => sandbox.startEquipment())
      .then(
        (port) => sayHello(server, port),
        (error: unknown) => console.error(error),
      )
  })
}

/** Answers the service's API from the server that also gives out the client. */
export function sandbox(): Plugin {
  return {
    name: 'sandbox',
    config() {
      // Client and API share one address: no page of another one may read the answers.
      const allowedHosts = process.env.SANDBOX_ALLOWED_HOSTS?.match(/[^\s,]+/g) ?? []
      const rules = { cors: false, allowedHosts }
      return { server: rules, preview: rules }
    },
    configureServer(server) {
      mount(server, () => server.ssrLoadModule('/sandbox/server.ts') as Promise<Sandbox>)
    },
    configurePreviewServer(server) {
      let loaded: Promise<Sandbox> | undefined
      const path = fileURLToPath(new URL('./server.ts', import.meta.url))
      mount(server, () => (loaded ??= runnerImport<Sandbox>(path).then(({ module }) => module)))
    },
  }
}
