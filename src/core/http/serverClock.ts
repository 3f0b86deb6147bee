/** How far the server's clock is ahead of this machine's, in milliseconds. */
let lead = 0

/** The present moment at the server, where all times come from: a till's clock may be hours off. */
export const serverNow = () => Date.now() + lead

/** Every answer tells it, but for those of another host that keeps the header to itself. */
export function readClock(headers: Headers): void {
  const moment = Date.parse(headers.get('date') ?? '')
  if (moment) lead = moment - Date.now()
}
