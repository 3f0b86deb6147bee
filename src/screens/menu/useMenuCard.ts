import { useRoute, type RouteLocationRaw } from 'vue-router'
import { notify } from '@/core/device/notify'
import { useMessages } from '@/core/i18n/messages'
import { goUp } from '@/core/router/trail'
import { rootFolderId } from '@/core/tree'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import type { MenuFolderDraft, MenuPositionDraft, Seller } from '@/domain/menu/editing'
import { useMenuStore } from '@/domain/menu/store'
import { useCard, type CardOptions } from '@/ui/layout/useCard'
import { useSellers } from './useSellers'

interface MenuCardOptions<T extends MenuFolderDraft | MenuPositionDraft> extends Pick<
  CardOptions<T>,
  'isValid' | 'merge'
> {
  kind: T['_inventoryType']
  records: () => readonly T[]
  /** A new record in a folder, with what it takes over from there. */
  make: (parentFolderId: number, seller: Seller) => T
  save: (cafeId: number, record: T, before?: T) => Promise<void>
  remove: (cafeId: number, id: number) => Promise<void>
}

/** A folder or a position on its own page, which leads back to the folder that it lies in. */
export function useMenuCard<T extends MenuFolderDraft | MenuPositionDraft>({
  kind,
  records,
  make,
  save,
  remove,
  ...options
}: MenuCardOptions<T>) {
  const { t } = useMessages()
  const { cafe } = useCafeStore()
  const sellers = useSellers()
  const store = useMenuStore()
  const { name, params } = useRoute()
  const idParam = `${kind}Id`
  const record = () => records().find(({ id }) => sameValue(id, params[idParam]))
  const level = record()?.parentFolderId || Number(params.parentFolderId) || rootFolderId

  /** The list, opened at a folder whatever it showed before. */
  const listAt = (folderId: number) => ({
    name: 'cafe-menu-folder',
    query: { menuFolderId: String(folderId) },
    state: { folder: folderId },
  })
  /** The list as it was left. */
  const list = { ...listAt(level), state: undefined }
  let next: RouteLocationRaw = list

  const card = useCard<T>({
    ...options,
    isNew: name === `cafe-menu-${kind}-new`,
    record,
    make() {
      const seller = sellers.first()
      const made = make(level, seller)
      return sellers.sellsHere(made.legalEntityId) ? made : { ...made, ...seller }
    },
    async save(changed, before) {
      await save(cafe.id, changed, before)
      if (changed.parentFolderId !== level) next = listAt(changed.parentFolderId)
      if (changed.id) notify.info(t('changesSaved'))
      else notify.success(t('created'))
    },
    async remove({ id }) {
      await remove(cafe.id, id)
      // A failure of this load takes nothing back.
      store.get(cafe.id).catch(console.warn)
    },
    cardOf: ({ id }) => ({ name: `cafe-menu-${kind}-edit`, params: { [idParam]: String(id) } }),
    leave: () => goUp(next),
  })

  return { card, back: list, listAt }
}
