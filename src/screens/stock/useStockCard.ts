import { useRoute, useRouter, type RouteLocationRaw } from 'vue-router'
import { notify } from '@/core/device/notify'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import { goUp } from '@/core/router/trail'
import { usePermissions } from '@/core/session/permissions'
import { rootFolderId } from '@/core/tree'
import { sameValue } from '@/core/values'
import { useCafeStore } from '@/domain/cafe/store'
import { positionsUsing } from '@/domain/menu/service'
import type { StockFolder, StockPosition } from '@/domain/stock/records'
import { useStockStore } from '@/domain/stock/store'
import { branchOf } from '@/domain/stock/tree'
import { useCard } from '@/ui/layout/useCard'
import { stockMessages } from './messages'

interface StockCardOptions<T extends StockFolder | StockPosition> {
  kind: T['_inventoryType']
  records: () => readonly T[]
  /** A new record, with what it takes over from its folder, and its owner. */
  make: (folder: StockFolder | undefined, legalEntityId: number | null) => T
  create: (cafeId: number, record: T) => Promise<void>
  update: (cafeId: number, record: T) => Promise<void>
  remove: (cafeId: number, id: number) => Promise<void>
  removedText: string
  /** What the question before a removal says in any case. */
  removalText: string
  isValid: (record: T) => boolean
}

/**
 * A folder or a position on its own page: read, edited and made under three addresses. Each leads
 * back to the folder that the record lies in.
 */
export function useStockCard<T extends StockFolder | StockPosition>(options: StockCardOptions<T>) {
  const { t, tn } = useMessages(stockMessages)
  const { can } = usePermissions()
  const { cafe } = useCafeStore()
  const store = useStockStore()
  const { name, params } = useRoute()
  const router = useRouter()

  const { kind } = options
  const idParam = `${kind}Id`
  const id = params[idParam]
  const isNew = id === undefined
  const record = () => options.records().find((one) => sameValue(one.id, id))
  const folderId = isNew ? params.stockFolderId : record()?.stockFolderId
  const folder = store.stockFolder.find((one) => sameValue(one.id, folderId))
  const level = folder?.id ?? rootFolderId

  /** The folder's owner may trade here no more; where there is no choice, none has to be made. */
  function owner(): number | null {
    const { legalEntities } = store
    const known = legalEntities.find((one) => sameValue(one.id, folder?.legalEntityId))
    return (known ?? (legalEntities.length === 1 ? legalEntities[0] : undefined))?.id ?? null
  }

  /** The list, opened at a folder whatever it showed before. */
  const listAt = (folderId: number) => ({
    name: 'cafe-stock',
    query: { stockFolderId: String(folderId) },
    state: { folder: folderId },
  })
  /** The list as it was left. */
  const list = { ...listAt(level), state: undefined }
  let next: RouteLocationRaw = list
  const pageFor = (deed: 'info' | 'edit', id: unknown) => ({
    name: `cafe-stock-${kind}-${deed}`,
    params: { [idParam]: String(id) },
  })

  const card = useCard<T>({
    isNew,
    record,
    make: () => options.make(folder, owner()),
    isValid: options.isValid,
    async save(changed) {
      await (isNew ? options.create : options.update)(cafe.id, changed)
      if (changed.stockFolderId !== level) next = listAt(changed.stockFolderId)
      if (isNew) notify.success(t('created'))
      else notify.info(t('changesSaved'))
    },
    async remove(removed) {
      await options.remove(cafe.id, removed.id)
      notify.success(options.removedText)
      // A failure of this load takes nothing back.
      store.get(cafe.id).catch(console.warn)
    },
    cardOf: ({ id }) => pageFor('edit', id),
    // The card is done: a step back must not open it again.
    leave: () => goUp(next),
  })
  // What was typed over a new record that is stored already is being edited as it is.
  if (name === pageFor('edit', id).name && !card.isEditing.value) card.edit()

  /** Shows the record as the server holds it now; it may be gone. */
  const refresh = latest(store.get, () => {
    if (record()) card.cancel()
    else void goUp(list)
  })

  /** Recipes lose what is removed: whoever sells them should know. */
  async function describeRemoval(): Promise<string> {
    if (!can('menu')) return options.removalText
    const branch = branchOf(store.stockFolder, Number(id))
    const below = store.stockPosition.filter(({ stockFolderId }) => branch.has(stockFolderId))
    const goods = kind === 'position' ? [Number(id)] : below.map((one) => one.id)
    const users = await positionsUsing(cafe.id, new Set(goods))
    if (!users.length) return options.removalText
    const names = users.slice(0, 3).join(', ') + (users.length > 3 ? '…' : '')
    const positions = tn('positions', users.length)
    return `${t('usedBy', { names, positions })}.\n${options.removalText}`
  }

  return {
    describeRemoval,
    card: {
      ...card,
      edit: () => router.push(pageFor('edit', id)),
      cancel() {
        if (isNew) return card.cancel()
        card.letGo()
        return goUp(pageFor('info', id))
      },
    },
    back: list,
    crumbs: [
      { title: t('stock'), link: listAt(rootFolderId) },
      ...(folder ? [{ title: folder.folderName, link: listAt(folder.id) }] : []),
    ],
    listAt,
    refresh: () => refresh(cafe.id),
  }
}
