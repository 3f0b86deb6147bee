import { defineStore } from 'pinia'
import { ref } from 'vue'
import { latest } from '@/core/http/latest'
import { sameValue } from '@/core/values'
import type { BillPreview, DepositPrintSettings } from '@/domain/cafe/records'
import { getCafeProfile } from '@/domain/cafe/service'
import { useCafeStore } from '@/domain/cafe/store'
import { makeEntityPrinter, type EntityPrinter } from './entityPrinter'
import * as service from './service'
import { serviceAddress } from './serviceAddress'

/** Plain HTTP is what the deposit printer's service speaks, unless the cafe says otherwise. */
export const depositServiceAddress = 'http://127.0.0.1'

/**
 * What is printed in the open cafe, and on which machines. The cafe shares its printers; a device may
 * keep its own, which the cafe's store holds and which win there.
 */
export const usePrintingStore = defineStore(
  'printing',
  () => {
    const cafe = useCafeStore()
    /** The cafe's own rows, also where this device goes by others. */
    const shared = ref<Partial<EntityPrinter>[]>([])

    const isOf = (printer: Partial<EntityPrinter>) => (one: Partial<EntityPrinter>) =>
      sameValue(one.cafeId, printer.cafeId) && sameValue(one.legalEntityId, printer.legalEntityId)

    function takeRows(rows: Partial<EntityPrinter>[]) {
      shared.value = rows
      cafe.setPrinterEntity(rows)
    }
    const getEntitiesForPrinters = latest(service.getEntitiesPrinters, takeRows)

    const sharedPrinter = (printer: EntityPrinter) =>
      makeEntityPrinter({
        ...shared.value.find(isOf(printer)),
        legalentityName: printer.legalentityName,
      })

    const isOwnPrinter = (printer: EntityPrinter) => cafe.entityPrintersLocal.some(isOf(printer))

    /** The device's copy goes only when the server has taken the cafe's. */
    async function updateEntityPrinter(edited: EntityPrinter, saveLocal: boolean) {
      const printer = { ...edited, ipAddress: serviceAddress(edited.ipAddress) }
      if (!saveLocal) await service.updateEntityPrinter(cafe.cafe.id, printer)
      const others = cafe.entityPrintersLocal.filter((one) => !isOf(printer)(one))
      cafe.entityPrintersLocal = saveLocal ? [...others, printer] : others
      takeRows(
        saveLocal
          ? shared.value
          : shared.value.map((row) => (isOf(printer)(row) ? { ...row, ...printer } : row)),
      )
    }

    const sharedDepositPrinter = async () =>
      (await getCafeProfile(cafe.cafe.id)).depositPrintSettings

    async function updatePrintDeposit(edited: DepositPrintSettings, saveLocal: boolean) {
      const printer = { ...edited, ip: serviceAddress(edited.ip, depositServiceAddress) }
      if (!saveLocal) await service.updatePrintDeposit(cafe.cafe.id, printer)
      cafe.depositPrintSettingsLocal = saveLocal ? printer : null
      cafe.depositPrintSettings = printer
    }

    async function checkUpdate(bill: BillPreview) {
      await service.checkUpdate(cafe.cafe.id, bill)
      cafe.billPreview = bill
    }

    return {
      shared,
      getEntitiesForPrinters,
      sharedPrinter,
      isOwnPrinter,
      updateEntityPrinter,
      sharedDepositPrinter,
      updatePrintDeposit,
      checkUpdate,
    }
  },
  { scope: 'cafe' },
)
