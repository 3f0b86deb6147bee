import { onDevice } from '@/core/onDevice'
import { onSessionEnd } from '@/core/session/session'
import { isTouched, thisWindow, whenEnded } from '@/core/windows'
import type { Id, SaleLine } from '../records'

/** A request that was sent and not answered. */
export interface Unanswered {
  /** By the server's clock. */
  sentAt: number
  /** The piece that had been sold last on the floor before it. */
  newest: number
  /** Who was on the floor before it. */
  guests?: string[]
  /** It never went out, but a colleague has read of it, and may have sold some of it himself. */
  isRead?: boolean
}

/** Where something is sold, or somebody sits down. */
export interface Place {
  receiptId: Id | null
  tileId: Id | null
}

interface Pressed extends Place {
  pressedAt: number
  /** The receipt that shows it. */
  shownOn: Id
  unanswered?: Unanswered
}

/** What a position is sold as. */
export type Piece = Pick<SaleLine, 'positionName' | 'price' | 'priceTypeId' | 'printDepartment'>

export interface UnsoldPieces extends Pressed {
  customerUid: string | null
  menuId: number
  quantity: number
  quantityInPercent: number
  piece: Piece
}

export interface UnseatedGuest extends Pressed {
  uid: string
  clientId: Id | null
}

export type Unsold = UnsoldPieces | UnseatedGuest

export const isPieces = (one: Unsold): one is UnsoldPieces => 'menuId' in one

interface Stored {
  /** When the page was last at it; 0 once it was left. */
  at: number
  unsold: Unsold[]
}

const name = 'sales'
/** How many sign-ins this window has seen end. */
let signIn = 1

/** What was pressed in a cafe and isn't at the server yet, in its order. */
type Shelf = ReturnType<typeof makeShelf>

const shelves = new Map<string, Shelf>()
onSessionEnd(() => {
  signIn++
  shelves.clear()
})

/** It stays on the device: it outlives the page, a crash and the sign-in. */
export function shelfIn(cafeId: number, userId: number): Shelf {
  const key = `${cafeId}/${userId}`
  const shelf = shelves.get(key) ?? makeShelf(cafeId, userId)
  shelves.set(key, shelf)
  return shelf
}

function makeShelf(cafeId: number, userId: number) {
  const { read, write } = onDevice<Stored>(name, cafeId, userId, thisWindow, signIn)
  const mine = signIn
  const waiting = new Set<{ unsold: () => Unsold }>()

  function keep(at = Date.now()) {
    // A later sign-in has taken it over.
    if (mine !== signIn && !read()) return
    const unsold = [...waiting].map((one) => one.unsold())
    write(unsold.length ? { at, unsold } : undefined)
  }
  return {
    keep,
    add: (one: { unsold: () => Unsold }) => void waiting.add(one),
    remove(one: { unsold: () => Unsold }) {
      if (waiting.delete(one)) keep()
    },
  }
}

/** The page is being left: whoever comes next needn't wait for it. */
export function leaveShelves(): void {
  for (const shelf of shelves.values()) shelf.keep(0)
}

/** What another page, or an earlier sign-in, has left unsold. */
export interface Left {
  key: string
  cafeId: string
  userId: string
  /** Whether somebody may still be at it. */
  isFresh: boolean
  read(): Unsold[]
  write(unsold: Unsold[]): void
  /** Calls back, in one window alone, when nobody is at it any more. */
  whenLeft(take: () => void): void
}

/** Whether the device keeps such a record under this key. */
export const isUnsold = (key: string | null) => key?.split('/')[1] === name

export function unsoldOnDevice(): Left[] {
  return keys().flatMap((key) => {
    const [, , cafeId, userId, window, session] = key.split('/')
    if (!isUnsold(key) || !cafeId || !userId || !window || !session) return []
    const { read, write } = onDevice<Stored>(name, cafeId, userId, window, session)
    return {
      key,
      cafeId,
      userId,
      isFresh: isTouched(read()?.at),
      read: () => read()?.unsold ?? [],
      write: (unsold) => write(unsold.length ? { at: 0, unsold } : undefined),
      whenLeft(take) {
        if (window !== thisWindow) void whenEnded(window, () => isTouched(read()?.at), take)
        else if (Number(session) < signIn) take()
      },
    }
  })
}

function keys(): string[] {
  try {
    return Object.keys(localStorage)
  } catch {
    return []
  }
}
