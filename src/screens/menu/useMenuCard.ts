import { useRoute } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { rootFolderId } from '@/core/tree'
import { goUp } from '@/core/router/trail'
import { useCafeStore } from '@/domain/cafe/store'
import { ownLegalEntity } from '@/domain/menu/editing'
import { useMenuStore } from '@/domain/menu/store'
import { useCard } from '@/ui/layout/useCard'

interface MenuRecord {
  id: number
  parentFolderId: number
}

interface MenuCardOptions<T extends MenuRecord> {
  isNew: boolean
  stored: () => T | undefined
  /** A new record in a folder, with what it takes over from there. */
  make: (parentFolderId: number, legalEntityId: number | '') => T
  save: (cafeId: number, record: T) => Promise<void>
  remove: (cafeId: number, id: number) => Promise<void>
}

/** A folder or a position on its own page, which leads back to the folder that it lies in. */
export function useMenuCard<T extends MenuRecord>(options: MenuCardOptions<T>) {
  const { t } = useMessages()
  const { cafe, legalEntitiesInCafe } = useCafeStore()
  const store = useMenuStore()
  const route = useRoute()
  let level =
    options.stored()?.parentFolderId || Number(route.params.parentFolderId) || rootFolderId

  const listAt = (folderId: number) => ({
    name: 'cafe-menu-folder',
    query: { menuFolderId: String(folderId) },
  })

  const card = useCard<T>({
    isNew: options.isNew,
    record: options.stored,
    make: () => options.make(level, ownLegalEntity(store.legalEntities, legalEntitiesInCafe)),
    async reread() {
      await store.get(cafe.id)
      return options.stored()
    },
    async save(record) {
      await options.save(cafe.id, record)
      level = record.parentFolderId
      if (record.id) notify.info(t('changesSaved'))
      else notify.success(t('created'))
    },
    async remove({ id }) {
      await options.remove(cafe.id, id)
      // A failure of this load takes nothing back.
      store.get(cafe.id).catch(() => {})
    },
    leave: () => goUp(listAt(level)),
  })

  return { card, back: listAt(level), listAt }
}
