import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { useEntityStore } from '@/domain/entities/store'
import { ownLegalEntity, taxesOf, type Seller } from '@/domain/menu/editing'
import { useMenuStore } from '@/domain/menu/store'

/** The legal entities that can sell in this cafe, and the taxes that each begins with. */
export function useSellers() {
  const { legalEntitiesInCafe } = useCafeStore()
  const menu = useMenuStore()
  const entities = useEntityStore()

  const taxes = (legalEntityId: number | '') =>
    taxesOf(legalEntityId, entities.legalEntities, menu.menuFolder)

  return {
    taxes,
    /** What another cafe's entity sells finds no account here, and its table can't be paid. */
    sellsHere: (legalEntityId: number | '') =>
      !legalEntitiesInCafe.length ||
      legalEntitiesInCafe.some(({ id }) => sameValue(id, legalEntityId)),
    first(): Seller {
      const legalEntityId = ownLegalEntity(menu.legalEntities, legalEntitiesInCafe)
      return { legalEntityId, ...taxes(legalEntityId) }
    },
  }
}
