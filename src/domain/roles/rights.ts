import { checkNode, nodeKey, nodeTree, type CheckNode } from '@/core/checkTree'
import type { JobRole, Permission } from '@/core/session/records'
import { asMeant } from '@/core/records'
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
  const heldById = new Map(
    held.map((right) => [right.id, asMeant(right, { _onlyDepartments: true })]),
  )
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

const isShown = ({ slug, parentId }: RightNode) => !parentId || !hiddenRights.has(slug)

/** What the list shows, each level in its order. */
export const shownRights = (nodes: readonly RightNode[]) =>
  nodes.filter(isShown).sort((a, b) => a.sort - b.sort)

/** How many of the rights inside each group are held; of those in sight. */
export function heldInGroups(
  nodes: readonly RightNode[],
): Map<number, { held: number; all: number }> {
  const { childrenOf } = nodeTree(nodes)
  const groups = new Map<number, { held: number; all: number }>()
  function count(node: RightNode): { held: number; all: number } {
    const children = childrenOf(node)
    if (!children.length) return { held: Number(node.checked), all: 1 }
    const inside = children.map(count)
    const sum = (field: 'held' | 'all') => inside.reduce((total, one) => total + one[field], 0)
    const group = { held: sum('held'), all: sum('all') }
    groups.set(node.id, group)
    return group
  }
  nodes.filter(({ parentId }) => !parentId).forEach(count)
  return groups
}

export const checkedRights = (nodes: readonly RightNode[]) =>
  new Set(nodes.filter(({ checked }) => checked).map(nodeKey))

function withChecked(nodes: readonly RightNode[], keys: ReadonlySet<string>): RightNode[] {
  return nodes.map((node) => ({ ...node, checked: keys.has(nodeKey(node)) }))
}

/**
 * A group goes with all that is in it, and is held as long as anything in sight in it is: what
 * nobody sees could never be taken away.
 */
export function withRight(
  nodes: readonly RightNode[],
  { id }: Pick<RightNode, 'id'>,
  isHeld: boolean,
): RightNode[] {
  const node = nodes.find((one) => one.id === id)
  if (!node) return [...nodes]
  const tree = nodeTree(nodes)
  let checked = checkNode(tree, checkedRights(nodes), node, isHeld)
  for (let group = tree.parentOf(node); group; group = tree.parentOf(group)) {
    const inside = tree.childrenOf(group)
    if (inside.some((one) => isShown(one) && checked.has(nodeKey(one)))) break
    for (const hidden of inside.filter((one) => !isShown(one)))
      checked = checkNode(tree, checked, hidden, false)
  }
  return withChecked(nodes, checked)
}

/**
 * The rights that a user can tick for others: those he holds himself, and what was held before. The
 * head of a cafe gives whatever there is.
 */
export function givableRights(giver: JobRole | undefined, before: readonly Permission[]) {
  const ids = new Set([...before, ...(giver?.permissions ?? [])].map(({ id }) => id))
  return ({ id }: Pick<RightNode, 'id'>) => Boolean(giver?.isCeo) || ids.has(id)
}

/** Whether a user can give somebody a role with these rights; duties, such as to comment, are none. */
export function canGiveRole(giver: JobRole | undefined, rights: readonly Permission[]): boolean {
  const canGive = givableRights(giver, [])
  return rights.every((right) => right.slug.endsWith('_comment') || canGive(right))
}

/** Ticking a group gives of it what can be given. */
export const withoutForeign = (
  nodes: readonly RightNode[],
  before: readonly RightNode[],
  canGive: (node: RightNode) => boolean,
): RightNode[] =>
  nodes.map((node, place) =>
    node.checked && !before[place]?.checked && !canGive(node) ? { ...node, checked: false } : node,
  )

export function hasFullAccess(nodes: readonly RightNode[]): boolean {
  return nodes.length > 0 && nodes.every(({ parentId, checked }) => parentId !== 0 || checked)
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
