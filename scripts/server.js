/*
 * Starts Vite as a child process on a port that was free a moment before, then asks its address
 * over HTTP every 100 ms until it answers well, the child exits or a minute has passed. The caller
 * gets the address and a `stop`, which it has to call when done.
 */
import { spawn } from 'node:child_process'
import { createServer } from 'node:net'

async function freePort() {
  // Port 0 lets the system pick a free port; the probe is closed again so that the server can take
  // it.
  const probe = createServer().listen(0, '127.0.0.1')
  await new Promise((resolve) => probe.once('listening', resolve))
  const { port } = probe.address()
  await new Promise((resolve) => probe.close(resolve))
  return port
}

/**
 * The client with a sandbox of its own: `vite` with the sources as they are, or with "preview" the
 * built client. Resolves when it answers.
 */
export async function startServer(mode = 'dev', env = {}, flags = []) {
  const port = await freePort()
  const command = [...(mode === 'preview' ? ['preview'] : []), '--bypass-lock', ...flags]
  const server = spawn(
    'node_modules/.bin/vite',
    [...command, '--port', String(port), '--strictPort'],
    {
      env: { ...process.env, SANDBOX_VENUE_PORT: String(await freePort()), ...env },
      stdio: ['ignore', 'ignore', 'inherit'],
      detached: true,
    },
  )
  const url = `http://127.0.0.1:${port}`
  const deadline = Date.now() + 60_000
  while (server.exitCode === null && Date.now() < deadline) {
    const isUp = await fetch(url).then(
      ({ ok }) => ok,
      () => false,
    )
    // The minus signals the whole process group, which `detached` made the child lead, so
    // processes it started end too.
    if (isUp) return { url, stop: () => process.kill(-server.pid) }
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  if (server.exitCode === null) process.kill(-server.pid)
  throw new Error('The server did not start')
}
