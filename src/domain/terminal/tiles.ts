import { withDefaults } from '@/core/records'
import { settings } from '@/core/settings'
import { tileTitle } from '@/domain/departments/departments'

type TileStatus = 'free' | 'busy' | 'prepay'

interface TileEmployee {
  id: number
  firstName: string
  lastName: string
  avatar: string
}

/** A table or an employee's place, with what happens on it now. */
export interface Tile {
  id: number
  tileTypeId: 'table' | 'employee'
  tileNumber: number
  /** Name of a table. */
  value: string
  seatsAmount: number
  status: TileStatus
  numberOfCustomers: number
  /** UTC; empty while the tile is free. */
  openedAt: string
  amount: number
  employee: TileEmployee | null
  title: string
  /** Picture of an employee's place; a table has none. */
  photo: string
}

/** A tile as the server sends it. */
export type TileAnswer = Partial<Tile> & { id: number }

const defaultPhoto = `${settings.serverRoot}/upload/users/avatars/default.jpg`

export function makeTile(source?: Partial<Tile>): Tile {
  const tile = withDefaults<Tile>(source, {
    id: 0,
    tileTypeId: 'table',
    tileNumber: 0,
    value: '',
    seatsAmount: 0,
    status: 'free',
    numberOfCustomers: 0,
    openedAt: '',
    amount: 0,
    employee: null,
    title: '',
    photo: '',
  })
  const isTable = tile.tileTypeId === 'table'
  return {
    ...tile,
    employee: isTable ? null : tile.employee,
    title: tileTitle(tile),
    photo: isTable ? '' : tile.employee?.avatar || defaultPhoto,
  }
}
