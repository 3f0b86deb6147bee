/** The one entry of the browser's local storage; its name and form are those of stored copies. */
const key = 'vuex'

export type Stored = Record<string, Record<string, unknown> | undefined>

/** A copy that can't be read counts as none. */
function parseStored(text: string | null): Stored {
  try {
    const stored: unknown = JSON.parse(text ?? '')
    return stored && typeof stored === 'object' && !Array.isArray(stored) ? (stored as Stored) : {}
  } catch {
    return {}
  }
}

export function readStored(): Stored {
  try {
    return parseStored(localStorage.getItem(key))
  } catch {
    // A browser may forbid its storage; the client then remembers for as long as the page stands.
    return {}
  }
}

interface Change {
  member: Record<string, unknown>
  /** Names of the fields that this window has changed. */
  changed: Set<string>
}

const waiting = new Map<string, Change>()

/**
 * Puts a store's member into the stored copy, with all other changes of this turn. What this window
 * didn't change, members and fields, stays as another window may have left it.
 */
export function storeMember(
  name: string,
  member: Record<string, unknown>,
  changed = Object.keys(member),
): void {
  if (!waiting.size) queueMicrotask(writeStored)
  const before = waiting.get(name)?.changed ?? []
  waiting.set(name, { member, changed: new Set([...before, ...changed]) })
}

/** Writes what waits at once, for a page that is about to go. */
export function writeStored(): void {
  if (!waiting.size) return
  const stored = readStored()
  for (const [name, { member, changed }] of waiting) {
    const others = Object.entries(stored[name] ?? {}).filter(
      ([field]) => field in member && !changed.has(field),
    )
    stored[name] = { ...member, ...Object.fromEntries(others) }
  }
  waiting.clear()
  try {
    localStorage.setItem(key, JSON.stringify(stored))
  } catch (error) {
    // A full or forbidden storage costs the memory of this page, not the page.
    console.warn(error)
  }
}

/** Changes that other windows make to the stored copy. */
export function onStoredElsewhere(handler: (stored: Stored) => void): void {
  window.addEventListener('storage', (event) => {
    if (event.key === key && event.newValue) handler(parseStored(event.newValue))
  })
}
