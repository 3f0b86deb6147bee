import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import type { BillPreview, DepositPrintSettings } from '@/domain/cafe/records'
import { useCafeStore } from '@/domain/cafe/store'
import { makeEntityPrinter, type EntityPrinter } from './entityPrinter'
import * as service from './service'
import { serviceAddress } from './serviceAddress'

/** Plain HTTP is what the deposit printer's service speaks, unless the cafe says otherwise. */
export const depositServiceAddress = 'http://127.0.0.1'

/**
 * What is printed in the open cafe, and on which machines. The cafe shares its printers; a device may
 * keep its own, which the cafe's store holds and which win there. Each save goes to the cafe that it
 * was typed in, and the store takes nothing of one that was left.
 */
export const usePrintingStore = defineStore(
  'printing',
  () => {
    const cafe = useCafeStore()
    /** The cafe's own rows, also where this device goes by others. */
    const shared = ref<Partial<EntityPrinter>[]>([])

    const isOpen = (cafeId: number) => sameValue(cafe.cafe.id, cafeId)
    const isOf = (printer: Partial<EntityPrinter>) => (one: Partial<EntityPrinter>) =>
      sameValue(one.cafeId, printer.cafeId) && sameValue(one.legalEntityId, printer.legalEntityId)

    function takeRows(rows: Partial<EntityPrinter>[]) {
      shared.value = rows
      cafe.setPrinterEntity(rows)
    }
    const getEntitiesForPrinters = latest(service.getEntitiesPrinters, takeRows)

    function sharedPrinter(printer: EntityPrinter): EntityPrinter | undefined {
      const row = shared.value.find(isOf(printer))
      return row && makeEntityPrinter({ ...row, legalentityName: printer.legalentityName })
    }

    const ownPrinter = (printer: EntityPrinter) => cafe.entityPrintersLocal.find(isOf(printer))

    /** The device's copy goes only when the server has taken the cafe's. */
    async function updateEntityPrinter(cafeId: number, edited: EntityPrinter, saveLocal: boolean) {
      const printer = { ...edited, ipAddress: serviceAddress(edited.ipAddress) }
      if (!saveLocal) await service.updateEntityPrinter(cafeId, printer)
      const others = cafe.entityPrintersLocal.filter((one) => !isOf(printer)(one))
      cafe.entityPrintersLocal = saveLocal ? [...others, printer] : others
      if (!isOpen(cafeId)) return
      takeRows(
        saveLocal
          ? shared.value
          : shared.value.map((row) => (isOf(printer)(row) ? { ...row, ...printer } : row)),
      )
    }

    async function updatePrintDeposit(
      cafeId: number,
      edited: DepositPrintSettings,
      saveLocal: boolean,
    ) {
      const printer = { ...edited, ip: serviceAddress(edited.ip, depositServiceAddress) }
      if (!saveLocal) await service.updatePrintDeposit(cafeId, printer)
      cafe.depositPrintSettingsLocal = saveLocal ? printer : null
      if (!isOpen(cafeId)) return
      if (!saveLocal) cafe.depositPrintSettingsShared = printer
      cafe.depositPrintSettings = printer
    }

    async function checkUpdate(cafeId: number, bill: BillPreview) {
      await service.checkUpdate(cafeId, bill)
      if (isOpen(cafeId)) cafe.billPreview = bill
    }

    return {
      shared,
      getEntitiesForPrinters,
      sharedPrinter,
      ownPrinter,
      updateEntityPrinter,
      updatePrintDeposit,
      checkUpdate,
    }
  },
  { scope: 'cafe' },
)
