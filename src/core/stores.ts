import { createPinia, type PiniaPluginContext, type StateTree } from 'pinia'
import { dropAnswers } from '@/core/http/http'
import { copyOf } from './records'
import { readStored, storeMember } from './storage'

type StoreScope = 'cafe' | 'user'

declare module 'pinia' {
  // eslint-disable-next-line @typescript-eslint/no-unused-vars -- merged declarations repeat the parameters
  export interface DefineStoreOptionsBase<S extends StateTree, Store> {
    /** Whose data the store holds: it is emptied when another cafe opens, or at sign-out. */
    scope?: StoreScope
    /** Fields that stay on the device: all of them, all as one record, or these. */
    persist?: true | 'as one' | readonly (keyof S & string)[]
    /** Fields that an emptying leaves as they are. */
    keep?: readonly (keyof S & string)[]
    /** Turns the stored copy back into state, where it isn't taken as it is. */
    restore?: (stored: Record<string, unknown>) => Record<string, unknown>
  }
}

const resets: Record<StoreScope, Set<() => void>> = { cafe: new Set(), user: new Set() }

/**
 * Returns every store of a scope to its start: 'cafe' when another cafe opens, 'user', which
 * includes the cafe's, at sign-out. Answers asked for before are dropped.
 */
export function resetScope(scope: StoreScope): void {
  dropAnswers(scope === 'user' ? '/api/' : '/api/cafe/')
  for (const reset of resets.cafe) reset()
  if (scope === 'user') for (const reset of resets.user) reset()
}

export function createStores() {
  const pinia = createPinia()
  pinia.use(emptyOnReset)
  pinia.use(keepOnDevice)
  return pinia
}

function emptyOnReset({ store, options }: PiniaPluginContext): void {
  if (!options.scope) return
  const start = structuredClone(plain(store.$state))
  const fields = Object.keys(start).filter((field) => !options.keep?.includes(field))
  resets[options.scope].add(() => {
    // Field by field: a patch would merge the start's lists and records into the present ones.
    for (const field of fields) store.$state[field] = structuredClone(start[field])
  })
}

function keepOnDevice({ store, options }: PiniaPluginContext): void {
  if (!options.persist) return
  const { persist } = options
  const fields = typeof persist === 'object' ? persist : Object.keys(store.$state)
  const stored = readStored()[store.$id]
  const copy = isRecord(stored) ? restored(stored, options.restore) : undefined
  for (const field of fields) {
    if (copy && field in copy && isAlike(store.$state[field], copy[field])) {
      store.$state[field] = copy[field]
    }
  }
  const textOf = (field: string) => JSON.stringify(store.$state[field])
  const known = new Map(fields.map((field) => [field, textOf(field)]))
  store.$subscribe(
    () => {
      const changed = fields.filter((field) => known.get(field) !== textOf(field))
      if (!changed.length) return
      for (const field of changed) known.set(field, textOf(field))
      const state = plain(store.$state)
      const member = Object.fromEntries(fields.map((field) => [field, state[field]]))
      storeMember(store.$id, member, persist === 'as one' ? undefined : changed)
    },
    { detached: true, flush: 'sync' },
  )
}

const isRecord = (stored: unknown): stored is Record<string, unknown> =>
  typeof stored === 'object' && stored !== null

/** A damaged copy counts as none; else it would keep the client from starting, at every reload. */
function restored(
  stored: Record<string, unknown>,
  restore: ((stored: Record<string, unknown>) => Record<string, unknown>) | undefined,
): Record<string, unknown> | undefined {
  try {
    return restore ? restore(stored) : stored
  } catch (error) {
    console.warn(error)
    return undefined
  }
}

function isAlike(own: unknown, stored: unknown): boolean {
  if (own === null || own === undefined || stored === null) return true
  return typeof own === typeof stored && Array.isArray(own) === Array.isArray(stored)
}

/** The state without its reactive shells, which can be neither cloned nor compared. */
function plain(state: StateTree): StateTree {
  // Read through the shell, which opens the refs of its first level.
  return Object.fromEntries(Object.keys(state).map((field) => [field, copyOf(state[field])]))
}
