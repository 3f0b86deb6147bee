import type { RouteLocationRaw } from 'vue-router'
import { sameValue } from '@/core/values'
import { useTerminalStore } from '@/domain/terminal/store'

type Id = number | string

/** The tile's screen in the department that holds the tile; one in payment opens its pre-check. */
export function goToTile(tileId: Id, query?: Record<string, string>): RouteLocationRaw | undefined {
  const department = useTerminalStore().departmentOfTile(Number(tileId))
  const tile = department?.tiles.find(({ id }) => sameValue(id, tileId))
  if (!department || !tile) return undefined
  return {
    name: tile.status === 'prepay' ? 'cafe-terminal-precheck-tile' : 'cafe-terminal-tile',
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
  const reception = useTerminalStore().departments.find(({ allowReception }) => allowReception)
  return (
    reception && {
      name: 'cafe-terminal-reception',
      params: { departmentId: String(reception.id) },
      query: { activeClientsView: 'DETAIL', clientId: String(clientId) },
    }
  )
}
