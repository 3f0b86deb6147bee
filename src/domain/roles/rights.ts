import { checkNode, nodeKey, nodeTree, type CheckNode } from '@/core/checkTree'
import type { Permission } from '@/core/session/records'
import { newUuid } from '@/core/uuid'

/** A right as the server lists it; 0 is the parent of the sections. */
export interface RightRecord extends Permission {
  parentId: number
  name: string
  description: string
  sort: number
}

/** A right of the catalogue, and whether a role or a person holds it. */
export interface RightNode extends RightRecord, CheckNode {
  id: number
  parentId: number
  name: string
  _id: string
  checked: boolean
  /** Holds only within the person's own departments. */
  _onlyDepartments: boolean
}

/** Rights that are given and taken with their group alone. */
const hiddenRights = new Set([
  'terminal_operation_sale_time_replace',
  'terminal_operation_sale_time_pause',
  'terminal_operation_sale_time_update',
  'receipt_of_goods_edit24',
  'schedule_export',
])

export function rightNodes(
  catalogue: readonly RightRecord[],
  held: readonly Permission[],
): RightNode[] {
  const heldById = new Map(held.map((right) => [right.id, right]))
  const parents = new Set(catalogue.map(({ parentId }) => parentId))
  return catalogue.map(({ id, parentId, name, slug, description, sort }) => ({
    _id: newUuid(),
    id,
    parentId: parentId || 0,
    name: name || '',
    slug: slug || '',
    description: description || '',
    sort: sort || 0,
    checked: heldById.has(id),
    _onlyDepartments: Boolean(heldById.get(id)?._onlyDepartments ?? true),
    isFolder: parents.has(id),
  }))
}

/** What the list shows, each level in its order. */
export function shownRights(nodes: readonly RightNode[]): RightNode[] {
  return nodes
    .filter(({ slug, parentId }) => !parentId || !hiddenRights.has(slug))
    .sort((a, b) => a.sort - b.sort)
}

export const checkedRights = (nodes: readonly RightNode[]) =>
  new Set(nodes.filter(({ checked }) => checked).map(nodeKey))

function withChecked(nodes: readonly RightNode[], keys: ReadonlySet<string>): RightNode[] {
  return nodes.map((node) => ({ ...node, checked: keys.has(nodeKey(node)) }))
}

/** A group goes with all that is in it, and is held as long as anything in it is. */
export function withRight(
  nodes: readonly RightNode[],
  { id }: Pick<RightNode, 'id'>,
  isHeld: boolean,
): RightNode[] {
  const node = nodes.find((one) => one.id === id)
  if (!node) return [...nodes]
  return withChecked(nodes, checkNode(nodeTree(nodes), checkedRights(nodes), node, isHeld))
}

export function hasFullAccess(nodes: readonly RightNode[]): boolean {
  return nodes.every(({ parentId, checked }) => parentId !== 0 || checked)
}

export function withFullAccess(nodes: readonly RightNode[], isFull: boolean): RightNode[] {
  return withChecked(nodes, new Set(isFull ? nodes.map(nodeKey) : []))
}

/** The list of rights to send: those held, as the catalogue orders them. */
export function heldRights(nodes: readonly RightNode[]) {
  return nodes
    .filter(({ checked }) => checked)
    .map(({ isFolder: _isFolder, ...right }) => ({ ...right, _isExpanded: false }))
}
