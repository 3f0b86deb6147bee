/*
 * Keeps the client cards of a cafe: looks them up, turns them into the records a screen reads,
 * saves and removes them, and moves their deposit money. Lookups end in a live object of db(), and
 * saveClient, deleteClient and changeDeposit write straight to that store. A deposit balance is
 * summed from signed rows in db().deposits whenever it is asked for, so records, withdrawals and
 * removal all rest on depositsOf. In the functions that write, the refusals shown here stand
 * before the first change to the store.
 */
import { accountsOf } from '../../accounts.ts'
import { idsOf, listOf, textOf } from '../../forms.ts'
import {
  amountOf,
  found,
  isSame,
  isYes,
  may,
  money,
  readTime,
  refuse,
  timeText,
} from '../../rules.ts'
import { db, nextId, now, type Client, type Id } from '../../state.ts'
import { idOf, isMissing, type Values } from './floor.ts'
import { bookMoney } from './money.ts'
import { programsOf } from './loyalty.ts'

/**
 * Empty parts are dropped before joining, so a client with only a first name gets no stray spaces.
 * The "fio" search runs over this same order: last, first, middle.
 */
export function clientName(client: Client): string {
  return [client.lastName, client.firstName, client.middleName].filter(Boolean).join(' ')
}

/** One entry for every account that has ever held money of the client. */
export function depositsOf(clientId: Id) {
  // Withdrawals are rows with a negative amount, so adding up gives the balance: 500 in and 200
  // out leave 300. When the rest is paid out too, the entry stays, with 0.
  const sums = new Map<Id, number>()
  for (const one of db().deposits) {
    if (one.clientId !== clientId) continue
    sums.set(one.accountId, money((sums.get(one.accountId) ?? 0) + one.amount))
  }
  // An account that is no longer found still gives its entry, with an empty name, so the money
  // doesn't drop out of sight.
  return [...sums].map(([financeId, depositBalance]) => {
    const account = db().accounts.find((one) => one.id === financeId)
    return { financeId, depositBalance, accountName: account?.accountName ?? '' }
  })
}

/**
 * An account that never held money of the client reads as 0, which lets changeDeposit compare
 * without a special case.
 */
export function depositOn(clientId: Id, accountId: Id): number {
  return depositsOf(clientId).find((one) => one.financeId === accountId)?.depositBalance ?? 0
}

/**
 * Several values go out under two names, such as bonus and bonusBalance. For the campaign and the
 * SMS consent saveClient accepts both names back, so a change of either key has to be made on both
 * sides.
 */
export function clientRecord(client: Client): Values {
  const campaign = db().campaigns.find((one) => one.id === client.campaignId)
  const allow = client.smsAllow ? 1 : 0
  return {
    id: client.id,
    firstName: client.firstName,
    lastName: client.lastName,
    middleName: client.middleName,
    email: client.email,
    comment: client.comment,
    phone: client.phone || null,
    dob: client.birthday ?? '',
    sex: client.sex || null,
    avatar: client.values.avatar ?? null,
    cardNumber: client.cardNumber || null,
    loyaltyId: client.loyaltyProgramId,
    bonus: client.bonusBalance,
    bonusBalance: client.bonusBalance,
    conversion_id: client.campaignId,
    conversionId: client.campaignId,
    loyaltyProgram: campaign?.name ?? null,
    sms_allow: allow,
    smsAllow: allow,
    qr_code: Number(client.qrCode ?? 0),
    numberOfVisits: client.numberOfVisits,
    lastVisitAt: timeText(client.lastVisitAt) ?? '',
    averageBillSum: client.averageBillSum,
    loyaltyBillSum: client.loyaltyBillSum,
    deposit: depositsOf(client.id),
  }
}

/** Guests may be clients of the caller's other cafes as well. */
export function clientFor(userId: Id, cafeId: Id, id: unknown, ...slugs: string[]): Client {
  // The caller's current cafe needs no further right here; a client of another cafe needs the
  // rights passed in, or "terminal" when none are.
  const isVisible = (client: Client) =>
    client.cafeId === cafeId || may(userId, client.cafeId, ...(slugs.length ? slugs : ['terminal']))
  // A removed client, one out of reach and an unknown id all end in the same message.
  return found(
    db().clients.find((one) => !one.isRemoved && isSame(one.id, id) && isVisible(one)),
    'Клиент не найден',
  )
}

/**
 * Built once and shared, as making a collator costs far more than comparing with it. It sorts by
 * Russian alphabetical rules instead of by character codes.
 */
const byName = new Intl.Collator('ru')

/** What a search looks at, by the names that the client's search options have. */
function searchedTexts(client: Client, fields: string[]): string[] {
  // A bracelet belongs to a visit, not to the card: it is found through a guest who hasn't left
  // yet. Clients who aren't on the floor therefore have no bracelet texts to match.
  const uid = db().guests.find((one) => one.clientId === client.id && one.leftAt === null)?.nfcUid
  const bracelet = uid ? db().bracelets.find((one) => one.uid === uid) : undefined
  const texts: Record<string, string | null | undefined> = {
    fio: clientName(client),
    phone: client.phone,
    cardNumber: client.cardNumber,
    nfcNumber: bracelet?.number,
    nfc: bracelet?.uid,
    qr: client.qrCode,
  }
  // A field with no value gives an empty text, which can't contain a query that isn't empty.
  return fields.map((field) => (texts[field] ?? '').toLowerCase())
}

/** One page of clients; `slug` is the right that opens those of the caller's other cafes. */
export function clientPage(userId: Id, cafeId: Id, slug: string, body: Values): Values[] {
  const skip = Number(body.skip) || 0
  // A missing, unreadable or zero limit becomes 50.
  const limit = Number(body.limit) || 50
  const query = textOf(body.query).toLowerCase()
  // A query made only of digits and phone signs is also tried as bare digits, since phones are
  // stored that way: "+7 (900) 12" looks for "790012". With a letter in it, digits stays empty and
  // only the query itself is compared.
  const digits = /^[\d\s()+-]+$/.test(query) ? query.replace(/\D/g, '') : ''
  const wanted = listOf(body.type).map(String)
  const fields = wanted.length ? wanted : ['fio', 'phone']
  // The check for empty digits matters: every text includes an empty string, so a query such as
  // "()" would otherwise match everybody.
  const isMatch = (client: Client) =>
    !query ||
    searchedTexts(client, fields).some(
      (text) => text.includes(query) || (digits !== '' && text.includes(digits)),
    )
  // A set, because the caller may hold several jobs in one cafe.
  const cafeIds = new Set([cafeId])
  if (isYes(body.fromAllCafes)) {
    for (const job of db().jobs) {
      if (job.userId === userId && may(userId, job.cafeId, slug)) cafeIds.add(job.cafeId)
    }
  }
  const visible = db().clients.filter((one) => !one.isRemoved && cafeIds.has(one.cafeId))
  // Clients named in extend come first, in the order of their ids, whether or not they match the
  // search. Ids that aren't visible are dropped silently.
  const firstIds = idsOf(body.extend)
  const first = firstIds.flatMap((id) => visible.find((client) => client.id === id) ?? [])
  const rest = visible
    .filter((client) => !firstIds.includes(client.id) && isMatch(client))
    .sort(
      (a, b) => byName.compare(a.lastName, b.lastName) || byName.compare(a.firstName, b.firstName),
    )
  // The page is cut after joining, so the extended clients count towards it: two of them and a
  // limit of 50 leave room for 48 others on the first page.
  return [...first, ...rest].slice(skip, skip + limit).map(clientRecord)
}

/**
 * The id of 0 is a placeholder that saveClient overwrites with a fresh one before the client is
 * stored.
 */
function blankClient(cafeId: Id): Client {
  return {
    id: 0,
    cafeId,
    firstName: '',
    middleName: '',
    lastName: '',
    phone: '',
    email: '',
    loyaltyProgramId: null,
    campaignId: null,
    qrCode: null,
    cardNumber: '',
    birthday: null,
    sex: '',
    comment: '',
    smsAllow: false,
    numberOfVisits: 0,
    averageBillSum: 0,
    loyaltyBillSum: 0,
    bonusBalance: 0,
    lastVisitAt: null,
    createdAt: now(),
    isRemoved: false,
    values: {},
  }
}

/** Some members travel under two names; the form writes the first one. */
function either(body: Values, name: string, oldName: string): unknown {
  // Only undefined falls back to the second name. A null or an empty string under the first name
  // counts as sent and wins.
  return body[name] === undefined ? body[oldName] : body[name]
}

/** Saves a client's card as it was sent: what it lacks counts as nothing, bonuses and deposits too. */
export function saveClient(
  cafeId: Id,
  stored: Client | null,
  body: Values,
  maySetBonus: boolean,
): Client {
  const firstName = textOf(body.firstName)
  // Stored as digits only, so that one number typed in two ways is still recognised as a
  // duplicate.
  const phone = textOf(body.phone).replace(/\D/g, '')
  const loyaltyId = idOf(body.loyaltyId) || null
  // A stored client stays with his own cafe even when he is edited from another one. The loyalty
  // program and the phone are checked against that cafe, not the caller's.
  const home = stored?.cafeId ?? cafeId
  const program = programsOf(home).find((one) => one.id === loyaltyId)
  // Without the right to set bonuses a sent balance is ignored and the stored one kept, or 0 for a
  // new client. A missing balance takes the other path, whatever the right.
  const takesBonus = maySetBonus || isMissing(body.bonusBalance)
  const bonus = takesBonus ? amountOf(body.bonusBalance) : (stored?.bonusBalance ?? 0)
  if (!firstName) refuse(422, 'Введите имя')
  if (loyaltyId !== null && !program) refuse(422, 'Программа лояльности не найдена')
  if (bonus < 0) refuse(422, 'Бонусов не может быть меньше нуля')
  // Comparing by identity lets a client keep his own phone. Removed clients and other cafes don't
  // block a number.
  const isTaken = (one: Client) =>
    one !== stored && !one.isRemoved && one.cafeId === home && one.phone === phone
  if (phone && db().clients.some(isTaken)) refuse(422, 'Клиент с таким телефоном уже есть')

  // A stored client is changed in place, so everything that holds this object sees the new values.
  // A new one takes an id only once the checks above have passed.
  const client = stored ?? { ...blankClient(cafeId), id: nextId('clients') }
  const sex = textOf(body.sex)
  // The whole literal is worked out before anything is assigned, so client.qrCode and
  // client.values in it are still the old ones. A qr_code of 0 clears the code, another number
  // keeps it; the number itself isn't stored.
  Object.assign(client, {
    firstName,
    lastName: textOf(body.lastName),
    middleName: textOf(body.middleName),
    phone,
    email: textOf(body.email),
    comment: textOf(body.comment),
    cardNumber: textOf(body.cardNumber),
    birthday: textOf(body.dob).slice(0, 10) || null,
    sex: sex === 'male' || sex === 'female' ? sex : '',
    loyaltyProgramId: loyaltyId,
    campaignId: Number(either(body, 'conversionId', 'conversion_id')) || null,
    smsAllow: isYes(either(body, 'smsAllow', 'sms_allow')),
    bonusBalance: bonus,
    averageBillSum: amountOf(body.averageBillSum),
    loyaltyBillSum: amountOf(body.loyaltyBillSum),
    numberOfVisits: amountOf(body.numberOfVisits),
    lastVisitAt: isMissing(body.lastVisitAt) ? null : readTime(body.lastVisitAt),
    qrCode: Number(body.qr_code) ? client.qrCode : null,
    values: { ...client.values, avatar: textOf(body.avatar) || null },
  } satisfies Partial<Client>)
  if (!stored) {
    // The program's welcome bonus is added once, on creation, on top of the balance sent: 100 with
    // a bonusRegister of 50 gives 150. Choosing a program later adds nothing.
    if (program) client.bonusBalance += Number(program.values.bonusRegister) || 0
    db().clients.push(client)
  } else if (!body.deposit) {
    // Only the presence of deposit is looked at, not its content. An empty list is truthy and
    // keeps the rows.
    db().deposits = db().deposits.filter((one) => one.clientId !== client.id)
  }
  return client
}

/**
 * The client is only flagged, so receipts that hold his id still lead to a row. The lookups here
 * skip him, and his phone can be used again.
 */
export function deleteClient(client: Client): void {
  const isHere = db().guests.some((one) => one.clientId === client.id && one.leftAt === null)
  if (isHere) refuse(409, 'Клиент сейчас в зале')
  // Accounts are judged one by one, so a balance below zero on one can't hide money on another.
  if (depositsOf(client.id).some((one) => one.depositBalance > 0)) {
    refuse(409, 'У клиента есть депозит')
  }
  client.isRemoved = true
}

/** Pays money in or out; it lies on the account as long as the client holds it. */
export function changeDeposit(cafeId: Id, userId: Id, client: Client, body: Values): void {
  // The request carries a positive amount, and the operation alone decides the direction. A
  // negative amount is refused below and can't turn a payment into a withdrawal.
  const amount = money(amountOf(body.depositAmount))
  const isWithdrawal = body.operation === 'withdraw'
  const account = found(
    accountsOf(cafeId).find((one) => isSame(one.id, body.financeId)),
    'Счёт не найден',
  )
  if (!isWithdrawal && body.operation !== 'replenishment') refuse(422, 'Неизвестная операция')
  if (amount <= 0) refuse(422, 'Сумма должна быть больше нуля')
  if (!account.useInDeposit) refuse(422, 'Счёт не принимает депозиты')
  // Money can leave only from the account it lies on: 500 held on one account doesn't cover a
  // withdrawal from another.
  if (isWithdrawal && amount > depositOn(client.id, account.id)) {
    refuse(422, 'На депозите недостаточно средств')
  }
  const change = isWithdrawal ? -amount : amount
  // Both the money entry and the deposit row are made from this one object, which keeps cafe,
  // account and signed amount equal in the two.
  const owner = { cafeId, userId, accountId: account.id, amount: change }
  bookMoney({ ...owner, kind: 'deposit', sourceId: client.id })
  db().deposits.push({
    ...owner,
    id: nextId('deposits'),
    clientId: client.id,
    at: now(),
    receiptId: null,
  })
}

/** The client's closed receipts, newest first. */
export function clientReceipts(client: Client, body: Values) {
  const skip = Number(body.skip) || 0
  // Indexed by id once, so that the receipts below don't search all shifts again.
  const shifts = new Map(db().cafeShifts.map((shift) => [shift.id, shift]))
  // A receipt belongs to the client through the ids stored in guestClientIds, not through guests
  // on the floor. The query matches part of a receipt number, so "25" finds 1256. The amount shown
  // is the total less the discount: 1100 with a discount of 100 gives 1000.
  return db()
    .receipts.filter((one) => one.closedAt !== null && one.guestClientIds.includes(client.id))
    .filter((one) => String(one.id).includes(textOf(body.query)))
    .sort((a, b) => (b.closedAt ?? 0) - (a.closedAt ?? 0))
    .slice(skip, skip + (Number(body.limit) || 50))
    .map((receipt) => ({
      receiptId: receipt.id,
      receiptOpenedAt: timeText(receipt.openedAt),
      receiptClosedAt: timeText(receipt.closedAt),
      payedAmount: money((receipt.payment?.total ?? 0) - (receipt.payment?.discount ?? 0)),
      changeId: receipt.cafeShiftId,
      changeOpen: timeText(shifts.get(receipt.cafeShiftId)?.startedAt ?? null),
      changeClose: timeText(shifts.get(receipt.cafeShiftId)?.endedAt ?? null),
    }))
}
