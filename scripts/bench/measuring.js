/** The middle one: a pause of the machine in between doesn't count. */
export const median = (values) =>
  Math.round(values.toSorted((one, other) => one - other)[values.length >> 1] * 10) / 10

/** Runs in the page: resolves once what was changed until now is on the screen. */
export const painted = () =>
  new Promise((resolve) => {
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(performance.now())
      port2.postMessage(0)
    })
  })

export const many = (count, make) => Array.from({ length: count }, (_, index) => make(index))

/** The owner's sign-in as the client keeps it. */
export async function signIn(context, url) {
  const login = { email: 'owner@example.com', password: 'sandbox1' }
  const answer = await context.request.post(`${url}/api/auth/login`, { data: login })
  const { accessToken: token, refreshToken, expiresIn } = await answer.json()
  return { loggedIn: true, token, refreshToken, expiresIn }
}

/** Runs in the page before the client: measures from the answer to the frame that shows its data. */
export function noteOpening({ auth, path, shown }) {
  localStorage.setItem('vuex', JSON.stringify({ auth }))
  const read = Response.prototype.text
  Response.prototype.text = async function () {
    const body = await read.call(this)
    if (new URL(this.url).pathname === path) {
      const start = performance.now()
      void (async () => {
        let now
        do now = await window.painted()
        while (!document.querySelector(shown))
        window.opened ??= now - start
      })()
    }
    return body
  }
}
