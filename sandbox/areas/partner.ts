/*
 * Serves a cafe's dealings with the partner service: the request with its contact and bank
 * details, the balance with its history, and a report on the moderation of what guests see. Saving
 * adds a record to the shared list when the cafe has none and otherwise changes the found one in
 * place. The reading routes work without a record too, with null or empty answers.
 */
import type { Router } from 'express'
import { textOf } from '../forms.ts'
import {
  moderationStatus,
  partnerServices,
  socialNetworks,
  type ModerationStatus,
  type PartnerService,
  type PublishedKind,
} from '../moderation.ts'
import { cafeOf, money, needs, timeText } from '../rules.ts'
import { db, type Cafe, type Id } from '../state.ts'

function serviceOf(cafe: Cafe): PartnerService | undefined {
  return partnerServices().find((one) => one.cafeId === cafe.id)
}

/**
 * Used in both directions, on a form to be saved and on a stored record to be shown, so the same
 * five fields go in and out and others are dropped. The phone keeps its digits alone: "8 (12) 34"
 * becomes "81234".
 */
function contactsFrom(form: Record<string, unknown>) {
  return {
    contactName: textOf(form.contactName),
    contactPhone: textOf(form.contactPhone).replace(/\D/g, ''),
    bankName: textOf(form.bankName),
    bankBik: textOf(form.bankBik),
    bankRs: textOf(form.bankRs),
  }
}

function saveContacts(cafe: Cafe, form: Record<string, unknown>, status?: 'request'): void {
  const service = serviceOf(cafe)
  // Without a status the inner spread adds no key, so an update keeps the status of an existing
  // record. A new record starts as 'request' either way.
  const changes = { ...contactsFrom(form), ...(status && { status }) }
  if (service) Object.assign(service, changes)
  else partnerServices().push({ cafeId: cafe.id, status: 'request', history: [], ...changes })
}

function worst(statuses: ModerationStatus[]): ModerationStatus {
  // Runs from worst to mildest, and the first status that occurs wins: 'new' with 'updated' gives
  // 'updated'. When none of these occurs the answer is 'accepted', also for an empty list.
  const order: ModerationStatus[] = ['declined', 'new_declined', 'updated', 'new']
  return order.find((status) => statuses.includes(status)) ?? 'accepted'
}

/** What guests see in the app, each part with its state; a list only of what is shown there. */
function moderationReport(cafe: Cafe) {
  const { menuFolders, menuPositions, loyaltyPrograms, promotions } = db()
  const statusOf = (kind: PublishedKind, id?: Id) => moderationStatus(cafe.id, kind, id)
  // Only an explicit false hides a record; one without visibleInClientApp counts as shown.
  const named = (kind: PublishedKind, records: Published[]) =>
    records
      .filter((one) => one.cafeId === cafe.id && !one.isRemoved)
      .filter((one) => one.values.visibleInClientApp !== false)
      .map(({ id, name }) => ({ id, name, moderationStatus: statusOf(kind, id) }))
  // Tells whether a part is filled in with the words of moderation: three photos give 'declined',
  // four give 'accepted'.
  const filled = (isFilled: boolean) => (isFilled ? 'accepted' : 'declined')

  const contentStatus = statusOf('content')
  const descriptionStatus = statusOf('description')
  const logoStatus = statusOf('logo')
  // The ids in cafeUrls are places in socialNetworks counted before the filter: if only the third
  // network is filled in, its id is 3. Their statuses are looked up by these ids, so reordering
  // that list would shift them.
  return {
    cafe: {
      name: cafe.cafeName,
      moderationStatus: worst([contentStatus, descriptionStatus, logoStatus]),
      contentStatus,
      descriptionStatus,
      logoStatus,
    },
    cafePhoto: cafe.photos.map(({ id, photoTmb }) => ({
      id,
      photoTmb,
      moderationStatus: statusOf('photo', id),
    })),
    cafeUrls: socialNetworks
      .map(({ key, name }, index) => ({ key, id: index + 1, service: name }))
      .filter(({ key }) => cafe.social[key])
      .map(({ id, service }) => ({ id, service, moderationStatus: statusOf('social', id) })),
    price: named('position', menuPositions),
    priceGroup: named('folder', menuFolders),
    loyalty: named('loyalty', loyaltyPrograms),
    promotion: named('promotion', promotions),
    report: {
      cafeDescription: filled(cafe.description !== ''),
      changeWeek: filled(cafe.workWeek.some((day) => !day.isRestDay)),
      cafePhoto: filled(cafe.photos.length >= 4),
      cafeLogo: filled(cafe.logo !== ''),
    },
  }
}

/**
 * What folders, positions, loyalty programs and promotions have in common, and all that `named`
 * needs to list them.
 */
interface Published {
  id: Id
  cafeId: Id
  name: string
  isRemoved: boolean
  values: Record<string, unknown>
}

export function partner(api: Router): void {
  const path = '/cafe/:cafeId/yolvi'
  const mayManage = needs('cafe_settings_services')

  api.get(path, mayManage, (req, res) => {
    const service = serviceOf(cafeOf(req))
    // The balance is summed from the history at each request and stored nowhere here. Spreading an
    // undefined service gives an empty object, so contactsFrom needs no case of its own for a cafe
    // without a record.
    res.json({
      status: service?.status ?? null,
      balance: money((service?.history ?? []).reduce((sum, one) => sum + one.amount, 0)),
      ...contactsFrom({ ...service }),
    })
  })

  api.get(`${path}/history`, mayManage, (req, res) => {
    const history = serviceOf(cafeOf(req))?.history ?? []
    // toSorted works on a copy, so the stored history keeps its order while the answer runs from
    // the newest entry.
    res.json(
      history
        .toSorted((a, b) => b.at - a.at)
        .map(({ id, at, coupon, person, amount }) => ({
          id,
          time: timeText(at),
          coupon,
          yolviUser: person,
          amount,
        })),
    )
  })

  api.post(`${path}/request`, mayManage, (req, res) => {
    saveContacts(cafeOf(req), req.body, 'request')
    res.json({})
  })

  api.post(`${path}/update`, mayManage, (req, res) => {
    saveContacts(cafeOf(req), req.body)
    res.json({})
  })

  api.get(`${path}/moderation/report`, needs('cafe_settings_moderation'), (req, res) => {
    res.json(moderationReport(cafeOf(req)))
  })
}
