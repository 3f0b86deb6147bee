import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { logged } from '@/core/errors'
import { sameValue } from '@/core/values'
import { overallStatus, type ModerationReport } from './moderation'
import { makeEntityPrinter, type EntityPrinter } from '@/domain/printing/entityPrinter'
import {
  emptyBillPreview,
  makeCafe,
  type CafeProfile,
  type DepositPrintSettings,
  type WorkDay,
} from './records'
import * as service from './service'

/** The cafe that the user works in. */
export const useCafeStore = defineStore(
  'cafe',
  () => {
    const cafe = ref(makeCafe())
    const shift = ref<CafeProfile['shift']>({ shiftCafe: null })
    const changeWeek = ref<WorkDay[]>([])
    const legalEntitiesInCafe = ref<CafeProfile['legalEntities']>([])
    const appointmentUserInCafe = ref<CafeProfile['appointmentUserInCafe']>([])
    const timezone = ref<CafeProfile['timezone']>([])
    const billPreview = ref(emptyBillPreview())
    const settings = ref<CafeProfile['settings']>({ isStockNegative: false })
    const moderation = ref<ModerationReport | null>(null)

    const depositPrintSettings = ref<DepositPrintSettings>({
      enable: false,
      printerId: null,
      ip: 'http://127.0.0.1',
      port: '50211',
    })
    const entityPrinters = ref<EntityPrinter[]>([])
    /** This device's own settings; they win over those that the cafe shares. */
    const depositPrintSettingsLocal = ref<DepositPrintSettings | null>(null)
    const entityPrintersLocal = ref<EntityPrinter[]>([])

    /** Without a report nothing is known to be wrong. */
    const moderationStatus = computed(() =>
      moderation.value ? overallStatus(moderation.value) : 'accepted',
    )

    function setState(profile: CafeProfile) {
      cafe.value = makeCafe(profile.cafe)
      shift.value = profile.shift
      changeWeek.value = profile.changeWeek
      legalEntitiesInCafe.value = profile.legalEntities
      appointmentUserInCafe.value = profile.appointmentUserInCafe
      timezone.value = profile.timezone
      billPreview.value = { ...emptyBillPreview(), ...profile.billPreview }
      depositPrintSettings.value = depositPrintSettingsLocal.value ?? profile.depositPrintSettings
      settings.value = profile.settings
    }

    /** Takes the cafe's printer rows, which the terminal's picture holds as well. */
    function setPrinterEntity(rows: readonly Partial<EntityPrinter>[]) {
      entityPrinters.value = rows.map((row) => {
        const own = entityPrintersLocal.value.find(
          (printer) =>
            sameValue(printer.cafeId, row.cafeId) &&
            sameValue(printer.legalEntityId, row.legalEntityId),
        )
        return makeEntityPrinter(own ?? { ...row, legalentityName: entityName(row.legalEntityId) })
      })
    }

    function entityName(id: unknown): string {
      return legalEntitiesInCafe.value.find((entity) => sameValue(entity.id, id))?.name ?? ''
    }

    const getInfo = logged(async (cafeId: number) => setState(await service.getCafeProfile(cafeId)))

    const getModeration = logged(async () => {
      moderation.value = await service.getModeration(cafe.value.id)
    })

    return {
      cafe,
      shift,
      changeWeek,
      legalEntitiesInCafe,
      appointmentUserInCafe,
      timezone,
      billPreview,
      settings,
      moderation,
      depositPrintSettings,
      entityPrinters,
      depositPrintSettingsLocal,
      entityPrintersLocal,
      moderationStatus,
      setState,
      setPrinterEntity,
      getInfo,
      getModeration,
    }
  },
  {
    scope: 'cafe',
    persist: ['entityPrintersLocal', 'depositPrintSettingsLocal'],
    keep: ['entityPrintersLocal', 'depositPrintSettingsLocal'],
  },
)
