/*
 * Shows one table of 1,000 made-up sales on a page of its own, with the client's styles, stores
 * and table component. It mounts the table once on loading and puts a function on the window that
 * replaces it with a new one, so that mounting can be timed without the loading of code.
 */
import '@fontsource-variable/golos-text'
import '@/ui/styles/tokens.css'
import '@/ui/styles/base.css'
import { createApp, h } from 'vue'
import { useDeviceStore } from '@/core/device/store'
import { money } from '@/core/format/money'
import { createStores } from '@/core/stores'
import { TableColumn } from '@/ui/table/TableColumn'
import TableComponent from '@/ui/table/TableComponent.vue'

interface Sale {
  id: number
  name: string
  amount: number
}

/**
 * The factors share no divisor with 1,000 or 5,000, so names and amounts don't repeat and come out
 * of order: the names begin with 0, 919, 838. Sorting by either has rows to move.
 */
const data = Array.from({ length: 1000 }, (_, index): Sale => ({
  id: index + 1,
  name: `Позиция ${(index * 7919) % 1000}`,
  amount: (index * 104729) % 5000,
}))

// The columns of a usual list: plain, sorted by text, drawn by the screen.
const makeTable = () =>
  createApp(() =>
    h(TableComponent, { data, searchFields: ['name'] }, () => [
      h(TableColumn, { label: '№', show: 'id', sortable: true }),
      h(TableColumn, { label: 'Наименование', show: 'name', sortable: true }),
      h(
        TableColumn,
        { label: 'Сумма', show: 'amount', sortable: true },
        { default: (sale: Sale) => money(sale.amount) },
      ),
    ]),
  )

const stores = createStores()
useDeviceStore(stores).setWidth(window.innerWidth)
let table = makeTable().use(stores)
table.mount('#app')

// The measurement mounts it again and again, with everything loaded.
Object.assign(window, {
  // An app can't be mounted a second time, so the old one leaves its place and a new one takes it,
  // with the same stores.
  remount() {
    table.unmount()
    table = makeTable().use(stores)
    table.mount('#app')
  },
})
