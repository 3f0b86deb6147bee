import { defineStore } from 'pinia'
import { computed, ref } from 'vue'
import { logged } from '@/core/errors'
import { sameValue } from '@/core/values'
import { addressLine, type AddressParts } from './addresses'
import { overallStatus, type ModerationReport } from './moderation'
import { makeEntityPrinter, type EntityPrinter } from '@/domain/printing/entityPrinter'
import {
  editedParts,
  emptyBillPreview,
  makeCafe,
  type Cafe,
  type CafePhoto,
  type CafeProfile,
  type DepositPrintSettings,
  type EditedParts,
  type MainData,
  type NamedRecord,
  type WorkDay,
} from './records'
import * as service from './service'
import { weekInZone } from './workWeek'

/** The cafe that the user works in. */
export const useCafeStore = defineStore(
  'cafe',
  () => {
    const cafe = ref(makeCafe())
    const shift = ref<CafeProfile['shift']>({ shiftCafe: null })
    const changeWeek = ref<WorkDay[]>([])
    /** The week as it was before another zone moved its hours, until the server has taken it back. */
    const weekToRestore = ref<WorkDay[] | null>(null)
    const legalEntitiesInCafe = ref<CafeProfile['legalEntities']>([])
    const appointmentUserInCafe = ref<CafeProfile['appointmentUserInCafe']>([])
    const timezone = ref<CafeProfile['timezone']>([])
    const billPreview = ref(emptyBillPreview())
    const settings = ref<CafeProfile['settings']>({ isStockNegative: false })
    const moderation = ref<ModerationReport | null>(null)
    const types = ref<NamedRecord[]>([])
    /** The user's own legal entities; the cafe may have those of its owner. */
    const userCompany = ref<NamedRecord[]>([])

    const noDepositPrinter = {
      enable: false,
      printerId: null,
      ip: 'http://127.0.0.1',
      port: '50211',
    }
    const depositPrintSettings = ref<DepositPrintSettings>({ ...noDepositPrinter })
    /** As the cafe shares it, also where this device has one of its own. */
    const depositPrintSettingsShared = ref<DepositPrintSettings>({ ...noDepositPrinter })
    const entityPrinters = ref<EntityPrinter[]>([])
    /** This device's own settings; they win over those that the cafe shares. */
    const depositPrintSettingsLocal = ref<DepositPrintSettings | null>(null)
    const entityPrintersLocal = ref<EntityPrinter[]>([])

    /** Without a report nothing is known to be wrong. */
    const moderationStatus = computed(() =>
      moderation.value ? overallStatus(moderation.value) : 'accepted',
    )

    function setState(profile: CafeProfile) {
      const parts = editedParts(profile)
      cafe.value = parts.cafe
      legalEntitiesInCafe.value = parts.legalEntitiesInCafe
      changeWeek.value = parts.changeWeek
      billPreview.value = parts.billPreview
      depositPrintSettingsShared.value = parts.depositPrintSettingsShared
      depositPrintSettings.value = depositPrintSettingsLocal.value ?? profile.depositPrintSettings
      shift.value = profile.shift
      appointmentUserInCafe.value = profile.appointmentUserInCafe
      timezone.value = profile.timezone
      settings.value = profile.settings
    }

    /** Takes the cafe's printer rows, which the terminal's picture holds as well. */
    function setPrinterEntity(rows: readonly Partial<EntityPrinter>[]) {
      entityPrinters.value = rows.map((row) => {
        const shared = { ...row, legalentityName: entityName(row.legalEntityId) }
        return makeEntityPrinter(entityPrintersLocal.value.find(isFor(row)) ?? shared)
      })
    }

    const isFor = (row: Partial<EntityPrinter>) => (one: EntityPrinter) =>
      sameValue(one.cafeId, row.cafeId) && sameValue(one.legalEntityId, row.legalEntityId)

    function entityName(id: unknown): string {
      return legalEntitiesInCafe.value.find((entity) => sameValue(entity.id, id))?.name ?? ''
    }

    const getInfo = logged(async (cafeId: number) => setState(await service.getCafeProfile(cafeId)))

    const getModeration = logged(async () => {
      moderation.value = await service.getModeration(cafe.value.id)
    })

    const getAdditionalInfo = logged(async () => {
      const answer = await service.getAdditionalInfo()
      types.value = answer.type ?? []
      userCompany.value = answer.userCompany ?? []
    })

    /** What a save is laid over: somebody else may have changed it since the cafe was opened. */
    async function readToSave(cafeId: number, isInPassing = false): Promise<EditedParts> {
      const profile = await service.getProfileToSave(cafeId, isInPassing)
      // Hours are compared in their own zone: one that was corrected elsewhere holds here from now on.
      if (sameValue(cafe.value.id, cafeId)) setState(profile)
      return editedParts(profile)
    }

    /**
     * The store changes only with the server's answer, and by what was saved alone: another block
     * may have been saved meanwhile. What comes after another cafe was opened is none of its.
     */
    async function save<T>(
      cafeId: number,
      answer: Promise<T>,
      take: (answer: T) => void,
    ): Promise<void> {
      const taken = await answer
      if (sameValue(cafe.value.id, cafeId)) take(taken)
    }

    const updateMainSettings = (cafeId: number, data: MainData) =>
      save(cafeId, service.updateMainInfo(cafeId, data), (answer) => {
        const { type, cafeName, ltd, phoneCafe1, phoneCafe2 } = makeCafe(answer.cafe)
        Object.assign(cafe.value, { type, cafeName, ltd, phoneCafe1, phoneCafe2 })
        legalEntitiesInCafe.value = answer.legalEntities ?? []
      })

    /** The week is saved once more with the zone, so that the hours on the door stay as they are. */
    async function timezoneUpdate(
      cafeId: number,
      zone: string,
      before: { timezone: string; changeWeek: WorkDay[] },
    ) {
      const meant = (sameValue(cafe.value.id, cafeId) && weekToRestore.value) || before.changeWeek
      const week = weekInZone(meant, before.timezone, zone)
      await save(cafeId, service.timezoneUpdate(cafeId, zone), () => {
        cafe.value.timezone = zone
        changeWeek.value = week
        weekToRestore.value = null
      })
      if (!week.length) return
      await updateCafeSchedule(cafeId, week, { counted: false, silent: true }).catch(() => {
        if (!sameValue(cafe.value.id, cafeId)) return
        // The zone stands, and the hours have moved after all: the page shows it, and asks for them.
        changeWeek.value = before.changeWeek
        weekToRestore.value = week
      })
    }

    const updateCafeSchedule = (
      cafeId: number,
      days: WorkDay[],
      options?: Parameters<typeof service.updateCafeSchedule>[2],
    ) =>
      save(cafeId, service.updateCafeSchedule(cafeId, days, options), (week) => {
        changeWeek.value = week
        weekToRestore.value = null
      })

    /** After a failure nobody knows what the gallery holds. */
    async function changeGallery(cafeId: number, photos: Promise<CafePhoto[] | undefined>) {
      try {
        await save(cafeId, photos, (now) => (cafe.value.photos = now ?? cafe.value.photos))
      } catch (failure) {
        const fresh = readToSave(cafeId, true)
        await save(cafeId, fresh, (parts) => (cafe.value.photos = parts.cafe.photos)).catch(
          console.warn,
        )
        throw failure
      }
    }

    const photoAdd = (cafeId: number, photo: File) =>
      changeGallery(cafeId, service.photoAdd(cafeId, photo))

    const photoRemove = (cafeId: number, photoId: number) =>
      changeGallery(
        cafeId,
        service
          .photoRemove(cafeId, photoId)
          .then(() => cafe.value.photos.filter(({ id }) => !sameValue(id, photoId))),
      )

    /** The logo's form carries the description as well: it goes as the server holds it now. */
    async function updateLogo(cafeId: number, logo: File) {
      const { description } = (await readToSave(cafeId, true)).cafe
      const shown = cafe.value.description
      await service.aboutUpdate(cafeId, { description, logo })
      const { id, description: typed } = cafe.value
      // What was saved here while the picture was on its way has just been overwritten.
      if (sameValue(id, cafeId) && typed !== shown) await service.updateDescription(cafeId, typed)
      await save(cafeId, readToSave(cafeId, true), (fresh) => (cafe.value.logo = fresh.cafe.logo))
    }

    const updateDescription = (cafeId: number, description: string) =>
      save(
        cafeId,
        service.updateDescription(cafeId, description),
        () => (cafe.value.description = description),
      )

    const updateCoords = (cafeId: number, place: AddressParts & Pick<Cafe, 'map'>) =>
      save(cafeId, service.updateCoords(cafeId, place), () =>
        Object.assign(cafe.value, place, { address: addressLine(place) }),
      )

    const socialsUpdate = (cafeId: number, social: Cafe['social']) =>
      save(cafeId, service.socialsUpdate(cafeId, social), () => (cafe.value.social = social))

    const updateBooking = (
      cafeId: number,
      booking: Pick<Cafe, 'booking' | 'bookingInformationToClient'>,
    ) =>
      save(cafeId, service.updateBooking(cafeId, booking), () => Object.assign(cafe.value, booking))

    const changeBookingLink = (cafeId: number, bookingUrl: string) =>
      save(
        cafeId,
        service.changeBookingLink(cafeId, bookingUrl),
        () => (cafe.value.bookingUrl = bookingUrl),
      )

    const updateNfcSettings = (cafeId: number, reader: Cafe['cafeSettingsNfc']) =>
      save(
        cafeId,
        service.updateNfcSettings(cafeId, reader),
        () => (cafe.value.cafeSettingsNfc = reader),
      )

    const updateSettings = (cafeId: number, changes: CafeProfile['settings']) =>
      save(cafeId, service.updateSettings(cafeId, changes), (answer) => (settings.value = answer))

    return {
      cafe,
      shift,
      changeWeek,
      weekToRestore,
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
      depositPrintSettingsLocal,
      entityPrintersLocal,
      moderationStatus,
      setState,
      setPrinterEntity,
      getInfo,
      getModeration,
      getAdditionalInfo,
      readToSave,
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
