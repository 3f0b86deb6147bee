/** A folder or something that lies in one; ids of the two kinds may be the same. */
export interface CheckNode {
  id: number | string
  parentId: number | string | null
  name: string
  isFolder: boolean
}

export const nodeKey = ({ id, isFolder }: Pick<CheckNode, 'id' | 'isFolder'>) =>
  `${isFolder ? 'folder' : 'item'} ${id}`

/** A flat list of nodes with the ways between them. */
export interface NodeTree<N extends CheckNode> {
  nodes: readonly N[]
  roots: readonly N[]
  childrenOf: (node: N) => readonly N[]
  parentOf: (node: N) => N | undefined
}

const none: readonly never[] = []

/**
 * Folders may come with a parent that is missing or that closes a circle: such a folder stands at
 * the top, so that nothing in it is out of reach.
 */
export function nodeTree<N extends CheckNode>(nodes: readonly N[]): NodeTree<N> {
  const folders = new Map(nodes.filter((node) => node.isFolder).map((node) => [`${node.id}`, node]))
  const parents = new Map<N, N>()
  for (const node of nodes) {
    const parent = folders.get(`${node.parentId}`)
    if (parent && !leadsTo(parent, node, parents)) parents.set(node, parent)
  }
  const children = new Map<N, N[]>()
  for (const node of nodes) {
    const parent = parents.get(node)
    if (!parent) continue
    const others = children.get(parent)
    if (others) others.push(node)
    else children.set(parent, [node])
  }
  return {
    nodes,
    roots: nodes.filter((node) => !parents.has(node)),
    childrenOf: (node) => children.get(node) ?? none,
    parentOf: (node) => parents.get(node),
  }
}

function leadsTo<N>(from: N, to: N, parents: ReadonlyMap<N, N>): boolean {
  for (let node: N | undefined = from; node; node = parents.get(node)) if (node === to) return true
  return false
}

/**
 * The ticked keys after a box was pressed: all below the node follow it. With `parentsFollow` a
 * folder is ticked as long as anything directly in it is.
 */
export function checkNode<N extends CheckNode>(
  tree: NodeTree<N>,
  checked: ReadonlySet<string>,
  node: N,
  isChecked: boolean,
  parentsFollow = true,
): Set<string> {
  const result = new Set(checked)
  const set = (one: N, isOn: boolean) =>
    isOn ? result.add(nodeKey(one)) : result.delete(nodeKey(one))
  const below = [node]
  for (let one = below.pop(); one; one = below.pop()) {
    set(one, isChecked)
    below.push(...tree.childrenOf(one))
  }
  if (!parentsFollow) return result
  for (let parent = tree.parentOf(node); parent; parent = tree.parentOf(parent)) {
    set(
      parent,
      tree.childrenOf(parent).some((child) => result.has(nodeKey(child))),
    )
  }
  return result
}

/** Keys of the folders of which a part is ticked, whatever their own boxes say. */
export function partlyChecked<N extends CheckNode>(
  tree: NodeTree<N>,
  checked: ReadonlySet<string>,
): Set<string> {
  const partly = new Set<string>()
  const isPartly = (node: N): boolean => {
    const children = tree.childrenOf(node)
    // Each child is asked: the answer marks it, too.
    const inside = children.filter(isPartly).length > 0
    const count = children.filter((child) => checked.has(nodeKey(child))).length
    const result = inside || (count > 0 && count < children.length)
    if (result) partly.add(nodeKey(node))
    return result
  }
  tree.roots.forEach(isPartly)
  return partly
}
