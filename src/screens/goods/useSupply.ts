import { computed, reactive } from 'vue'
import { sumOf } from '@/core/format/money'
import { useMessages } from '@/core/i18n/messages'
import {
  linesOfSupply,
  makeSupplyPosition,
  positionPrice,
  pricedLine,
  type SupplyDetail,
  type SupplyPosition,
} from '@/domain/goods/records'
import { useGoodsStore } from '@/domain/goods/store'
import { goodsMessages } from './messages'
import { nameIn, newDocument } from './newDocument'
import { useLines } from './useLines'

/** What is entered of a supply: a new one, or a booked one that is changed. */
export function useSupply(booked: SupplyDetail | undefined) {
  const { t } = useMessages(goodsMessages)
  const store = useGoodsStore()
  const suppliers = store.suppliers.map(({ id, name_alias }) => ({ id, name: name_alias }))

  const { _id, date } = newDocument()
  const heading = reactive({
    _id,
    date: booked?.createdAt ?? date,
    suppliersId: 0,
    legalEntityId: booked?.legalEntityId ?? 0,
    departmentId: booked?.departmentId ?? 0,
    balanceId: booked?.financeId || 0,
    comment: booked?.comment ?? '',
  })
  const lines = useLines(
    (position) => makeSupplyPosition(position),
    booked && linesOfSupply(store.stockPosition, booked),
  )
  /** Goods of another legal entity are none of this supply, but wait for theirs to be chosen again. */
  const isOwn = (line: SupplyPosition) =>
    booked !== undefined || line.legalEntityId === heading.legalEntityId
  const chosen = computed(() => lines.filter((line) => line.checked && isOwn(line)))

  const payers = computed(() => [
    { id: 0, name: t('notWrightoff') },
    ...store.accounts
      .filter(({ legalEntityId }) => legalEntityId === heading.legalEntityId)
      .map(({ id, accountName }) => ({ id, name: accountName })),
  ])

  /** Neither is another entity's account. A sign-out empties their list, and takes back no choice. */
  const payerId = computed({
    get() {
      const isThere = payers.value.some(({ id }) => id === heading.balanceId)
      return booked || isThere || !store.accounts.length ? heading.balanceId : 0
    },
    set: (id) => (heading.balanceId = id),
  })

  const names = computed(() => ({
    supplier: booked?.suppliersName ?? nameIn(suppliers, heading.suppliersId),
    legalEntity: booked?.fio ?? nameIn(store.legalEntities, heading.legalEntityId),
    department: nameIn(store.departments, heading.departmentId),
    account: payerId.value ? nameIn(payers.value, payerId.value) : '-',
  }))

  return {
    heading,
    names,
    suppliers,
    payers,
    payerId,
    lines,
    chosen,
    sum: computed(() => sumOf(chosen.value, positionPrice)),
    /** A booked supply keeps what its goods were booked under. */
    isHeaded: computed(
      () =>
        booked !== undefined ||
        (heading.suppliersId > 0 && heading.legalEntityId > 0 && heading.departmentId > 0),
    ),
    documentOf: () => ({
      ...heading,
      balanceId: payerId.value,
      lines: chosen.value.map(pricedLine),
    }),
  }
}
