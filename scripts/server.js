import { spawn } from 'node:child_process'
import { createServer } from 'node:net'

async function freePort() {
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
export async function startServer(mode = 'dev', env = {}) {
  const port = await freePort()
  const command = mode === 'preview' ? ['preview'] : ['--bypass-lock']
  const server = spawn('npx', ['vite', ...command, '--port', String(port), '--strictPort'], {
    env: { ...process.env, SANDBOX_VENUE_PORT: String(await freePort()), ...env },
    stdio: 'ignore',
    detached: true,
  })
  const url = `http://127.0.0.1:${port}`
  for (let tries = 0; tries < 200; tries++) {
    const isUp = await fetch(url).then(
      () => true,
      () => false,
    )
    if (isUp) return { url, stop: () => process.kill(-server.pid) }
    await new Promise((resolve) => setTimeout(resolve, 100))
  }
  throw new Error('The server did not start')
}
