/** A version-4 UUID; `crypto.randomUUID` exists on secure pages only, a venue's may be plain. */
export function newUuid(): string {
  if (typeof crypto.randomUUID === 'function') return crypto.randomUUID()
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  bytes[6] = (bytes[6]! & 0x0f) | 0x40
  bytes[8] = (bytes[8]! & 0x3f) | 0x80
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})(.{12})$/, '$1-$2-$3-$4-$5')
}

const pageKey = newUuid().slice(0, 24)
let made = 0
/** A UUID as well, but quick: answers bring thousands of records at a time. */
export const nextKey = () => pageKey + (++made).toString(16).padStart(12, '0')
