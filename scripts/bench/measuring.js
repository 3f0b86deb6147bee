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
