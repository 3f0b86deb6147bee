import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { logged } from '@/core/errors'
import { setDisplayZone } from '@/core/format/zone'
import { sameValue } from '@/core/values'
import { addressLine, type AddressParts } from './addresses'
import { overallStatus, type ModerationReport } from './moderation'
import { makeEntityPrinter, type EntityPrinter } from '@/domain/printing/entityPrinter'
import {
  emptyBillPreview,
  makeCafe,
  type BillPreview,
  type Cafe,
  type CafeProfile,
  type DepositPrintSettings,
  type MainData,
  type NamedRecord,
  type WorkDay,
} from './records'
import * as service from './service'
import { workDayBody, workDayForm } from './workWeek'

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
    const types = ref<NamedRecord[]>([])
    /** The user's own legal entities; the cafe may have those of its owner. */
    const userCompany = ref<NamedRecord[]>([])

    const depositPrintSettings = ref<DepositPrintSettings>({
      enable: false,
      printerId: null,
      ip: 'http://127.0.0.1',
      port: '50211',
    })
    const entityPrinters = ref<EntityPrinter[]>([])
    /** As the cafe shares them, also where this device has settings of its own. */
    const depositPrintSettingsShared = ref<DepositPrintSettings | null>(null)
    const entityPrintersShared = ref<EntityPrinter[]>([])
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
      depositPrintSettingsShared.value = profile.depositPrintSettings
      depositPrintSettings.value = depositPrintSettingsLocal.value ?? profile.depositPrintSettings
      settings.value = profile.settings
    }

    /** Takes the cafe's printer rows, which the terminal's picture holds as well. */
    function setPrinterEntity(rows: readonly Partial<EntityPrinter>[]) {
      entityPrintersShared.value = rows.map((row) =>
        makeEntityPrinter({ ...row, legalentityName: entityName(row.legalEntityId) }),
      )
      entityPrinters.value = entityPrintersShared.value.map((shared) =>
        makeEntityPrinter(entityPrintersLocal.value.find(isFor(shared)) ?? shared),
      )
    }

    const isFor = (printer: EntityPrinter) => (one: EntityPrinter) =>
      sameValue(one.cafeId, printer.cafeId) && sameValue(one.legalEntityId, printer.legalEntityId)

    function entityName(id: unknown): string {
      return legalEntitiesInCafe.value.find((entity) => sameValue(entity.id, id))?.name ?? ''
    }

    const getInfo = logged(async (cafeId: number) => setState(await service.getCafeProfile(cafeId)))

    const getModeration = logged(async () => {
      moderation.value = await service.getModeration(cafe.value.id)
    })

    const getAdditionalInfo = logged(async () => {
      const answer = await service.getAdditionalInfo()
      types.value = answer.type
      userCompany.value = answer.userCompany
    })

    /**
     * The store changes only with the server's answer, and by what was saved alone: another block
     * may have been saved meanwhile. What comes after another cafe was opened is none of its.
     */
    async function save<T>(
      send: (cafeId: number) => Promise<T>,
      take: (answer: T) => void,
    ): Promise<void> {
      const { id } = cafe.value
      const answer = await send(id)
      if (cafe.value.id === id) take(answer)
    }

    /** What isn't named stays as it is. */
    async function updateMainSettings(changes: Partial<MainData>) {
      const { type, cafeName, ltd, phoneCafe1, phoneCafe2 } = cafe.value
      const data = {
        legalEntityId: legalEntitiesInCafe.value.map(({ id }) => id),
        typeId: type.id,
        cafeName,
        internalName: ltd,
        phoneCafe1,
        phoneCafe2,
        ...changes,
      }
      await save(
        (id) => service.updateMainInfo(id, data),
        (answer) => {
          const { type, cafeName, ltd, phoneCafe1, phoneCafe2 } = makeCafe(answer.cafe)
          Object.assign(cafe.value, { type, cafeName, ltd, phoneCafe1, phoneCafe2 })
          legalEntitiesInCafe.value = answer.legalEntities
        },
      )
    }

    /**
     * The server keeps opening hours in UTC, so another zone would move them: a cafe that opens at
     * ten goes on doing so.
     */
    async function timezoneUpdate(timezone: string) {
      const former = changeWeek.value
      const days = former.map(workDayForm)
      let isTaken = false
      await save(
        (id) => service.timezoneUpdate(id, timezone),
        () => {
          cafe.value.timezone = timezone
          setDisplayZone(timezone)
          changeWeek.value = days.map(workDayBody)
          isTaken = true
        },
      )
      if (!isTaken || !days.length) return
      const { id } = cafe.value
      try {
        await updateCafeSchedule(changeWeek.value, { counted: false })
      } catch (failure) {
        // The hours have moved after all, and the screen has to show it.
        if (cafe.value.id === id) changeWeek.value = former
        throw failure
      }
    }

    const updateCafeSchedule = (
      days: WorkDay[],
      options?: Parameters<typeof service.updateCafeSchedule>[2],
    ) =>
      save(
        (id) => service.updateCafeSchedule(id, days, options),
        (week) => (changeWeek.value = week),
      )

    const photoAdd = (photo: File) =>
      save(
        (id) => service.photoAdd(id, photo),
        ({ photos }) => (cafe.value.photos = photos),
      )

    const photoRemove = (photoId: number) =>
      save(
        (id) => service.photoRemove(id, photoId),
        () => (cafe.value.photos = cafe.value.photos.filter(({ id }) => !sameValue(id, photoId))),
      )

    /** The logo's form carries the description as well. */
    async function updateLogo(logo: File) {
      const { id, description } = cafe.value
      await service.aboutUpdate(id, { description, logo })
      if (cafe.value.id !== id) return
      // Saved while the picture was on its way, it has just been overwritten with the former one.
      if (cafe.value.description !== description) {
        await service.updateDescription(id, cafe.value.description)
      }
      await save(
        () => service.getCafeProfile(id, { counted: false }),
        (profile) => (cafe.value.logo = makeCafe(profile.cafe).logo),
      )
    }

    const updateDescription = (description: string) =>
      save(
        (id) => service.updateDescription(id, description),
        () => (cafe.value.description = description),
      )

    const updateCoords = (place: AddressParts & Pick<Cafe, 'map'>) =>
      save(
        (id) => service.updateCoords(id, place),
        () => Object.assign(cafe.value, place, { address: addressLine(place) }),
      )

    const socialsUpdate = (social: Cafe['social']) =>
      save(
        (id) => service.socialsUpdate(id, social),
        () => (cafe.value.social = social),
      )

    const updateBooking = (booking: Pick<Cafe, 'booking' | 'bookingInformationToClient'>) =>
      save(
        (id) => service.updateBooking(id, booking),
        () => Object.assign(cafe.value, booking),
      )

    const changeBookingLink = (bookingUrl: string) =>
      save(
        (id) => service.changeBookingLink(id, bookingUrl),
        () => (cafe.value.bookingUrl = bookingUrl),
      )

    const checkUpdate = (bill: BillPreview) =>
      save(
        (id) => service.checkUpdate(id, bill),
        () => (billPreview.value = bill),
      )

    const getEntitiesForPrinters = logged(() =>
      save((id) => service.getEntitiesPrinters(id), setPrinterEntity),
    )

    /** With `saveLocal` for this device alone; its own settings go when the cafe's have been saved. */
    async function updateEntityPrinter(printer: EntityPrinter, saveLocal = false) {
      if (!saveLocal) await service.updateEntityPrinter(cafe.value.id, printer)
      const others = entityPrintersLocal.value.filter((one) => !isFor(printer)(one))
      entityPrintersLocal.value = saveLocal ? [...others, printer] : others
    }

    async function updatePrintDeposit(printer: DepositPrintSettings, saveLocal = false) {
      if (!saveLocal) {
        await save(
          (id) => service.updatePrintDeposit(id, printer),
          () => (depositPrintSettingsShared.value = printer),
        )
      }
      depositPrintSettingsLocal.value = saveLocal ? printer : null
      depositPrintSettings.value = printer
    }

    const updateNfcSettings = (reader: Cafe['cafeSettingsNfc']) =>
      save(
        (id) => service.updateNfcSettings(id, reader),
        () => (cafe.value.cafeSettingsNfc = reader),
      )

    const updateSettings = (changes: CafeProfile['settings']) =>
      save(
        (id) => service.updateSettings(id, changes),
        (answer) => (settings.value = answer),
      )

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
      types,
      userCompany,
      depositPrintSettings,
      depositPrintSettingsShared,
      entityPrinters,
      entityPrintersShared,
      depositPrintSettingsLocal,
      entityPrintersLocal,
      moderationStatus,
      setState,
      setPrinterEntity,
      getInfo,
      getModeration,
      getAdditionalInfo,
      updateMainSettings,
      timezoneUpdate,
      updateCafeSchedule,
      photoAdd,
      photoRemove,
      updateLogo,
      updateDescription,
      updateCoords,
      socialsUpdate,
      updateBooking,
      changeBookingLink,
      checkUpdate,
      getEntitiesForPrinters,
      updateEntityPrinter,
      updatePrintDeposit,
      updateNfcSettings,
      updateSettings,
    }
  },
  {
    scope: 'cafe',
    persist: ['entityPrintersLocal', 'depositPrintSettingsLocal'],
    keep: ['entityPrintersLocal', 'depositPrintSettingsLocal'],
  },
)
