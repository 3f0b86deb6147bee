const heard = ['click', 'keydown', 'input', 'change', 'submit', 'pointerdown', 'mousedown']

/**
 * Where several handlers hear one event, the framework leaves out those that are younger than the
 * event, by the device's clock. Once that is put back, every handler on the page looks too young, and
 * a till's price list is dead until it is drawn anew. So events carry the time that the clock would
 * show without the change.
 */
export function hearAfterClockSetBack(): void {
  let ahead = -Infinity
  const stamp = (event: Event & { _vts?: number }) => {
    const now = Date.now() - performance.now()
    ahead = Math.max(ahead, now)
    if (ahead - now > 1000) event._vts = ahead + performance.now()
  }
  for (const type of heard) window.addEventListener(type, stamp, { capture: true, passive: true })
}
