/*
 * Answers three sales reports for a cafe and records the campaigns that the cohort report is built
 * on. Each request computes its report afresh from the shared state: paid receipts lead to sales
 * for the ABC classes and to monthly sums for cohorts, while the RFM marks come from figures kept
 * on the clients. Days are taken in the cafe's time zone and compared as ISO text, which sorts in
 * order of time.
 */
import type { Request, Router } from 'express'
import { textOf } from '../forms.ts'
import { amountOf, cafeOf, money, needs, readTime, timeText } from '../rules.ts'
import {
  db,
  nextId,
  now,
  type Cafe,
  type Campaign,
  type Client,
  type Receipt,
  type Sale,
} from '../state.ts'
import { dayIn, zoneOffset } from '../zones.ts'
import { groupBy } from './floor/floor.ts'
import { sumOf } from './floor/money.ts'
import { paidFor, paidSum } from './floor/payment.ts'
import { periodTest } from './statistics.ts'

/**
 * Adds fields to the shared Campaign type from here. They are optional, so campaignRecord has a
 * fallback for each.
 */
declare module '../state.ts' {
  interface Campaign {
    description?: string
    createdAt?: number
  }
}

const dayLength = 24 * 3600_000

/**
 * A receipt counts as paid once it has a closing time.
 */
function paidReceipts(cafe: Cafe): Receipt[] {
  return db().receipts.filter((one) => one.cafeId === cafe.id && one.closedAt !== null)
}

/** Share of the whole in percent, to two places. */
const percent = (part: number, whole: number) => (whole ? money((100 * part) / whole) : 0)

interface Place {
  share: number
  shareTotal: number
  class: 'A' | 'B' | 'C'
}

/** Where each row stands once all are ordered by this amount, the greatest first. */
function placesBy<Row>(rows: readonly Row[], amountOf: (row: Row) => number): Map<Row, Place> {
  // Zero when nothing has been paid; percent then gives 0 and every row falls into class C.
  const whole = sumOf(rows.map(amountOf))
  let reached = 0
  return new Map(
    rows
      .toSorted((a, b) => amountOf(b) - amountOf(a))
      .map((row, index) => {
        // Rounded at each step, so that fractions of a kopeck don't pile up and push a share over
        // a limit.
        reached = money(reached + amountOf(row))
        const shareTotal = percent(reached, whole)
        // Whatever brings more than the first class holds is of the first class all the same.
        const isFirst = whole > 0 && (index === 0 || shareTotal <= 80)
        // Both limits are inclusive. With running shares of 46.67, 66.67, 80, 91.11 and 100 the
        // classes are A, A, A, B and C.
        const place: Place = {
          share: percent(amountOf(row), whole),
          shareTotal,
          class: isFirst ? 'A' : whole > 0 && shareTotal <= 95 ? 'B' : 'C',
        }
        // The row object itself is the key, which lets abc() find the same row in a second
        // ranking. The map also keeps the order of the ranking.
        return [row, place]
      }),
  )
}

function abc(cafe: Cafe) {
  // Sales are tied to the cafe through their receipts, so this set both picks the cafe and drops
  // what is unpaid.
  const receiptIds = new Set(paidReceipts(cafe).map((receipt) => receipt.id))
  const isSold = (sale: Sale) => sale.removedAt === null && receiptIds.has(sale.receiptId)
  // One row per menu position. The name on the latest sale stands in when the position is no
  // longer on the menu.
  const sold = [...groupBy(db().sales.filter(isSold), (sale) => sale.menuId)].map(
    ([menuId, sales]) => ({
      position: db().menuPositions.find((one) => one.id === menuId),
      menuId,
      name: sales.at(-1)?.name ?? '',
      count: sumOf(sales.map((sale) => sale.quantity)),
      paid: sumOf(sales.map(paidFor)),
    }),
  )
  // The order of this map is also the order of the answer.
  const byMoney = placesBy(sold, (row) => row.paid)
  // Of what has sold as often, the dearer comes first.
  const byCount = placesBy([...byMoney.keys()], (row) => row.count)
  return [...byMoney].map(([row, place]) => ({
    id: row.menuId,
    price_type_id: row.position?.priceTypeId ?? 1,
    position_name: row.position?.name ?? row.name,
    price_menu: row.position?.price ?? 0,
    count: row.count,
    payed_sum: row.paid,
    revenue_share: place.share,
    revenue_share_total: place.shareTotal,
    abc_total: place.class,
    abc_amount: byCount.get(row)?.class,
  }))
}

/** 1 for the best third of the clients to 3 for the last; equals share the better one. */
function thirdsBy(clients: readonly Client[], worth: (client: Client) => number) {
  // Counts the clients who are strictly better, so equals get the same mark. Among five clients,
  // one with two ahead gets 1 + floor(6 / 5) = 2. At most all the others are ahead, which keeps
  // the mark from passing 3.
  return (client: Client) => {
    const better = clients.filter((one) => worth(one) > worth(client)).length
    return 1 + Math.floor((3 * better) / clients.length)
  }
}

function rfm(cafe: Cafe) {
  const clients = db().clients.filter(
    (one) => one.cafeId === cafe.id && !one.isRemoved && one.numberOfVisits > 0,
  )
  // Both days are parsed as midnight UTC, so their difference is a number of calendar days. A
  // visit late yesterday is one day ago even if only an hour has passed.
  const today = Date.parse(dayIn(cafe.timezone, now()))
  const daysSince = ({ lastVisitAt }: Client) =>
    lastVisitAt === null
      ? null
      : Math.round((today - Date.parse(dayIn(cafe.timezone, lastVisitAt))) / dayLength)
  // Negated because fewer days are better; a client without a last visit goes to the end.
  const recency = thirdsBy(clients, (client) => -(daysSince(client) ?? Infinity))
  const frequency = thirdsBy(clients, (client) => client.numberOfVisits)
  const monetary = thirdsBy(clients, (client) => client.averageBillSum)
  return clients.map((client) => {
    const [r, f, m] = [recency(client), frequency(client), monetary(client)]
    return {
      id: client.id,
      first_name: client.firstName,
      middle_name: client.middleName,
      last_name: client.lastName,
      sex: client.sex || null,
      phone: client.phone || null,
      last_visit_at: timeText(client.lastVisitAt) ?? '',
      average_bill_sum: client.averageBillSum,
      number_of_visits: client.numberOfVisits,
      conversion_id: client.campaignId,
      deleted_at: null,
      subscription_sms: client.smsAllow ? 1 : 0,
      days_after_last_visit: daysSince(client),
      r,
      f,
      m,
      rfm: `${r}${f}${m}`,
    }
  })
}

function campaignRecord(campaign: Campaign, cafe: Cafe) {
  // A campaign without a recorded creation time shows its start instead.
  const createdAt = timeText(campaign.createdAt ?? campaign.startsAt)
  return {
    id: campaign.id,
    cafe_id: cafe.id,
    name: campaign.name,
    date_start: dayIn(cafe.timezone, campaign.startsAt),
    duration: campaign.months,
    budget: campaign.cost,
    description: campaign.description ?? '',
    created_at: createdAt,
    updated_at: createdAt,
    deleted_at: null,
  }
}

/** All months from that of the first day to that of the last: "2027-03". */
function monthsBetween(first: string, last: string): string[] {
  const months: string[] = []
  // Stands on the first of the month, since adding a month to the 31st could skip a short one.
  const month = new Date(`${first.slice(0, 7)}-01`)
  // Compares "2027-01" with "2027-03" as text. A first day in a later month than the last gives an
  // empty list.
  while (month.toISOString().slice(0, 7) <= last.slice(0, 7)) {
    months.push(month.toISOString().slice(0, 7))
    month.setUTCMonth(month.getUTCMonth() + 1)
  }
  return months
}

/** What a campaign's clients have paid since it began, month by month within the period. */
function cohortOf(campaign: Campaign, cafe: Cafe, { body }: Request) {
  const from = textOf(body.from)
  const to = textOf(body.to)
  // Both become days of the cafe's calendar, the form in which from and to are compared with them.
  const [start, today] = [campaign.startsAt, now()].map((at) => dayIn(cafe.timezone, at))
  // The period is cut to the campaign's life: an earlier from gives way to the start, a later to
  // gives way to today. Empty text means no limit on that side.
  const first = from > start! ? from : start!
  const last = to && to < today! ? to : today!
  const clientIds = new Set(
    db()
      .clients.filter((client) => client.campaignId === campaign.id)
      .map((client) => client.id),
  )
  // Maps a shift to its opening, so that dayOf needn't search the shifts for each receipt.
  const shifts = new Map(db().cafeShifts.map((shift) => [shift.id, shift.startedAt]))
  const isWithin = periodTest(cafe, { from: first, to: last })
  // As in all reports a sale belongs to the day on which its shift was opened.
  const dayOf = (receipt: Receipt) => shifts.get(receipt.cafeShiftId) ?? receipt.closedAt!
  const paid = groupBy(
    paidReceipts(cafe).filter(
      (receipt) => clientIds.has(receipt.payment?.clientId ?? 0) && isWithin(dayOf(receipt)),
    ),
    (receipt) => dayIn(cafe.timezone, dayOf(receipt)).slice(0, 7),
  )
  // Goes through the months rather than the groups, so a month without payments is there with 0.
  // "2027-01" is shown as "01.2027".
  return monthsBetween(first, last).map((month) => ({
    date: month.split('-').reverse().join('.'),
    sum: sumOf((paid.get(month) ?? []).map(paidSum)),
  }))
}

/** A day of the cafe's calendar as a moment of that day; without one it is today. */
function startOf(day: string, cafe: Cafe): number {
  if (!day) return now()
  // Noon is far enough from midnight for the moment to stay on the same day. In a zone five hours
  // ahead, 12:00 becomes 07:00 UTC.
  const noon = readTime(`${day.slice(0, 10)} 12:00`)
  return noon - zoneOffset(cafe.timezone, noon)
}

export function analyses(api: Router): void {
  const path = '/cafe/:cafeId/analysis'

  api.get(`${path}/abcxyz`, needs('analyze_abc'), (req, res) => {
    res.json({ array: abc(cafeOf(req)) })
  })

  api.get(`${path}/rfm`, needs('analyze_rfm'), (req, res) => {
    res.json(rfm(cafeOf(req)))
  })

  // Every campaign of the cafe gets a cohort, cut to the same period from the request.
  api.post(`${path}/cohort`, needs('analyze_cohort'), (req, res) => {
    const cafe = cafeOf(req)
    const campaigns = db().campaigns.filter((one) => one.cafeId === cafe.id)
    res.json({
      conversion_of_sources: campaigns.map((campaign) => campaignRecord(campaign, cafe)),
      cohort_stats: campaigns.map((campaign) => ({
        conversion_id: campaign.id,
        cohort: cohortOf(campaign, cafe, req),
      })),
    })
  })

  api.post(`${path}/conversion/created`, needs('analyze_cohort_create'), (req, res) => {
    const cafe = cafeOf(req)
    const { name, description, date_start: day, duration, budget } = req.body
    const given = {
      cafeId: cafe.id,
      name: textOf(name),
      description: textOf(description),
      startsAt: startOf(textOf(day), cafe),
      months: amountOf(duration),
      cost: money(amountOf(budget)),
      createdAt: now(),
    }
    const campaign = { id: nextId('campaigns'), ...given }
    // From here on cohort requests include the campaign, at first with zero sums until clients are
    // tied to it.
    db().campaigns.push(campaign)
    res.json(campaignRecord(campaign, cafe))
  })
}
