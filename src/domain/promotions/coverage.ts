import { nodeKey, nodeTree, partlyChecked } from '@/core/checkTree'
import { PriceType } from '@/domain/menu/priceList'
import type { MenuNode, PriceListPosition } from '@/domain/menu/menuNodes'
import type { Promotion } from './records'

type Covered = Pick<Promotion, 'promotionPriceIds' | 'promotionFolderIds'>

export interface PricedPosition extends PriceListPosition {
  priceTypeId: number
  price: number
}

/**
 * What a promotion holds for: its positions, with the folders that lead there. A folder may be named
 * for one position in it, so the stored ones tell nothing. Keys are those of `nodeKey`.
 */
export function coveredKeys(
  nodes: readonly MenuNode[],
  { promotionPriceIds }: Pick<Covered, 'promotionPriceIds'>,
): Set<string> {
  const tree = nodeTree(nodes)
  const chosen = new Set(promotionPriceIds.map((id) => nodeKey({ id, isFolder: false })))
  const covered = new Set<string>()
  for (const node of nodes.filter((one) => chosen.has(nodeKey(one)))) {
    for (let one: MenuNode | undefined = node; one; one = tree.parentOf(one))
      covered.add(nodeKey(one))
  }
  return covered
}

/**
 * What a new promotion is made for. A coupon is taken for everything below a folder that is named,
 * so only those count in which everything is ticked.
 */
export function coverageOf(nodes: readonly MenuNode[], checked: ReadonlySet<string>): Covered {
  const partly = partlyChecked(nodeTree(nodes), checked)
  const whole = nodes.filter((node) => checked.has(nodeKey(node)) && !partly.has(nodeKey(node)))
  return {
    promotionPriceIds: whole.filter((node) => !node.isFolder).map(({ id }) => id),
    promotionFolderIds: whole.filter((node) => node.isFolder).map(({ id }) => id),
  }
}

/** What a coupon can be written off for; time has no price that it could lower. */
export function couponPositions<P extends PricedPosition>(
  promotion: Covered,
  nodes: readonly MenuNode[],
  positions: readonly P[],
): P[] {
  const covered = coveredKeys(nodes, promotion)
  return positions.filter(
    ({ id, priceTypeId }) =>
      Number(priceTypeId) === PriceType.fixed && covered.has(nodeKey({ id, isFolder: false })),
  )
}
