import type { RouteLocationRaw } from 'vue-router'
import { canOpen } from '@/core/router/router'
import { sameValue } from '@/core/values'
import { useTerminalStore } from '@/domain/terminal/store'

type Id = number | string

// Whoever may look at the floor, but not work on it, gets none of these ways.

/** The tile's screen in the department that holds the tile; one in payment opens its pre-check. */
export function goToTile(tileId: Id, query?: Record<string, string>): RouteLocationRaw | undefined {
  const department = useTerminalStore().departmentOfTile(Number(tileId))
  const tile = department?.tiles.find(({ id }) => sameValue(id, tileId))
  if (!department || !tile) return undefined
  const name = tile.status === 'prepay' ? 'cafe-terminal-precheck-tile' : 'cafe-terminal-tile'
  if (!canOpen(name)) return undefined
  return {
    name,
    params: { departmentId: String(department.id), tileId: String(tileId) },
    query,
  }
}

/** The guest at his tile, or his own page in the reception's department. */
export function goToCustomer(customer: {
  uid: string
  tileId: Id | null
}): RouteLocationRaw | undefined {
  if (customer.tileId) return goToTile(customer.tileId, { customerUid: customer.uid })
  if (!canOpen('cafe-terminal-customer')) return undefined
  const reception = useTerminalStore().departments.find(({ allowReception }) => allowReception)
  return (
    reception && {
      name: 'cafe-terminal-customer',
      params: { departmentId: String(reception.id), customerUid: customer.uid },
    }
  )
}

/** The client's card beside the reception's guests. */
export function goToClient(clientId: Id): RouteLocationRaw | undefined {
  if (!canOpen('cafe-terminal-reception')) return undefined
  const reception = useTerminalStore().departments.find(({ allowReception }) => allowReception)
  return (
    reception && {
      name: 'cafe-terminal-reception',
      params: { departmentId: String(reception.id) },
      query: { activeClientsView: 'DETAIL', clientId: String(clientId) },
    }
  )
}
