import { useRoute, useRouter } from 'vue-router'
import { notify } from '@/core/device/notify'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import { rootFolderId } from '@/core/tree'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import { useStockStore } from '@/domain/stock/store'
import { useCard } from '@/ui/layout/useCard'
import { stockMessages } from './messages'
import { goUp } from '@/core/router/trail'

interface StockCardOptions<T extends StockFolder | StockPosition> {
  kind: T['_inventoryType']
  records: () => readonly T[]
  /** A new record, with what it takes over from its folder. */
  make: (folder?: StockFolder) => T
  create: (cafeId: number, record: T) => Promise<void>
  update: (cafeId: number, record: T) => Promise<void>
  remove: (cafeId: number, id: number) => Promise<void>
  removedText: string
}

/**
 * A folder or a position on its own page: read, edited and made under three addresses. Each leads
 * back to the folder that the record lies in.
 */
export function useStockCard<T extends StockFolder | StockPosition>(options: StockCardOptions<T>) {
  const { t } = useMessages(stockMessages)
  const { cafe } = useCafeStore()
  const store = useStockStore()
  const { name, params } = useRoute()
  const router = useRouter()

  const { kind } = options
  const idParam = `${kind}Id`
  const id = params[idParam]
  const isNew = id === undefined
  const record = () => options.records().find((one) => sameValue(one.id, id))
  const folderOf = (folderId: unknown) =>
    store.stockFolder.find((folder) => sameValue(folder.id, folderId))
  const folder = folderOf(isNew ? params.stockFolderId : record()?.stockFolderId)

  const listAt = (folderId = rootFolderId) => ({
    name: 'cafe-stock',
    query: { stockFolderId: String(folderId) },
  })
  let level = folder?.id
  const pageFor = (deed: 'info' | 'edit') => ({
    name: `cafe-stock-${kind}-${deed}`,
    params: { [idParam]: id },
  })
  /** A failure of this load takes nothing back. */
  const reload = () => void store.get(cafe.id).catch(() => {})

  const card = useCard<T>({
    isNew,
    record,
    make: () => options.make(folder),
    async reread() {
      await store.get(cafe.id)
      return record()
    },
    async save(changed) {
      await (isNew ? options.create : options.update)(cafe.id, changed)
      if (isNew) notify.success(t('created'))
      else notify.info(t('changesSaved'))
      level = changed.stockFolderId
      reload()
    },
    async remove(removed) {
      await options.remove(cafe.id, removed.id)
      notify.success(options.removedText)
      reload()
    },
    // The card is done: a step back must not open it again.
    leave: () => goUp(listAt(level)),
  })
  if (name === `cafe-stock-${kind}-edit`) card.edit()

  /** Shows the record as the server holds it now; it may be gone. */
  const refresh = latest(store.get, () => {
    if (record()) card.cancel()
    else void goUp(listAt(level))
  })

  return {
    card: {
      ...card,
      edit: () => router.push(pageFor('edit')),
      cancel: () => goUp(isNew ? listAt(level) : pageFor('info')),
    },
    back: listAt(level),
    crumbs: [
      { title: t('stock'), link: listAt() },
      ...(folder ? [{ title: folder.folderName, link: listAt(folder.id) }] : []),
    ],
    listAt,
    refresh: () => refresh(cafe.id),
  }
}
