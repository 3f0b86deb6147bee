/*
 * Turns short tables into clients, loyalty programs, campaigns, promotions, coupons and bracelets,
 * and pushes them into the shared db(). Ids follow from a row's place, and the tables point at one
 * another by those ids, so a row put in the middle shifts the ones after it. Times are offsets
 * from db().shiftStart. Menu folders and positions have to be there before the marketing data,
 * because promotions look them up, and promotions before the coupons that name them.
 */
import { drawnShape, type Shape } from '../drawings.ts'
import { giveCoupon } from '../areas/floor/coupons.ts'
import { countFrom, db, type Client, type Id } from '../state.ts'
import { endOfDay } from '../zones.ts'

/**
 * In milliseconds, like shiftStart, so the two can be added directly.
 */
const day = 24 * 3600_000

/** Ids from 501 on. */
const named: [fullName: string, phone: string, programId: Id | null, more?: Partial<Client>][] = [
  ['Воронцова Анна Павловна', '5501', 4, { birthday: '1991-04-12', campaignId: 1 }],
  ['Егоров Максим Сергеевич', '5502', 3, visited(12, 14200)],
  ['Климова Ольга Игоревна', '5503', 2, visited(6, 5100)],
  ['Данилов Артём Олегович', '5504', 4, { ...visited(9, 8800), bonusBalance: 440 }],
  ['Сафина Лия', '5505', null],
  ['Мельник Юлия Андреевна', '5506', 4, { qrCode: '90506' }],
  ['Гусев Тимур Ильич', '5507', 5],
  ['Румянцева Полина Егоровна', '5508', 2],
  ['Осипов Николай Петрович', '5509', 4, { comment: 'Аллергия на орехи' }],
  ['Мельник Юлия', '', null],
  ['Лебедева Вероника Романовна', '5511', 4, { smsAllow: false }],
  ['Ким Станислав', '5512', 3, { campaignId: 2 }],
]

/**
 * Stays a function declaration: the table above calls it while the module loads, when a const
 * arrow defined here could not be used yet.
 */
function visited(numberOfVisits: number, sum: number): Partial<Client> {
  return { numberOfVisits, averageBillSum: sum, loyaltyBillSum: sum }
}

/**
 * There are 24 names, all ending in "а", so that cutting the last letter gives the male form. The
 * space before the closing quote of the first half keeps the two halves from joining into one
 * word.
 */
const lastNames =
  'Абрамова Борисова Власова Громова Дьякова Ежова Жукова Зуева Котова Лапина Мохова Носова ' +
  'Орехова Попова Рябова Сомова Тихонова Уварова Фомина Хохлова Цветова Чижова Шубина Яшина'
const womenNames = 'Алина Вера Дарья Елена Инна Мария Нина Софья'
const menNames = 'Антон Борис Глеб Денис Егор Кирилл Матвей Роман'

/**
 * Wraps around at the end of the list: place 24 of 24 last names is the first one again.
 */
function wordOf(words: string, place: number): string {
  const list = words.split(' ')
  return list[place % list.length] ?? ''
}

const digits = (value: number) => String(value).padStart(2, '0')

/** One of many: 48 clients that fill the list, by their number from 1. */
function further(number: number): Partial<Client> {
  // The halves match the 24 last names, so a last name occurs once among the women and once among
  // the men.
  const isWoman = number <= 24
  const lastName = wordOf(lastNames, number - 1)
  // Number 25 becomes Абрамов Антон, phone 70005555537, born 1980-02-26, campaign 1, program 2.
  // Days stop at 28, so a date exists in any month. Every fourth client has campaign null. Phones
  // go on from 5513, after those of the named clients, and the two codes are 90000 plus the
  // client's id: 90536 and 90560.
  return {
    firstName: wordOf(isWoman ? womenNames : menNames, number - 1),
    lastName: isWoman ? lastName : lastName.slice(0, -1),
    phone: `7000555${5512 + number}`,
    sex: isWoman ? 'female' : 'male',
    birthday: `${1980 + (number % 25)}-${digits(1 + (number % 12))}-${digits(1 + (number % 28))}`,
    campaignId: number % 4 || null,
    loyaltyProgramId: number % 5 ? 4 : 2,
    qrCode: number === 24 || number === 48 ? String(90512 + number) : null,
  }
}

/**
 * Whatever is given is spread last and wins over the defaults, even a key that is present with the
 * value undefined.
 */
function addClient(id: Id, given: Partial<Client>): void {
  db().clients.push({
    id,
    cafeId: 1,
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
    smsAllow: true,
    numberOfVisits: 0,
    averageBillSum: 0,
    loyaltyBillSum: 0,
    bonusBalance: 0,
    lastVisitAt: null,
    createdAt: db().shiftStart - 60 * day,
    isRemoved: false,
    values: {},
    ...given,
  })
}

export function fillClients(): void {
  for (const [index, [fullName, phone, loyaltyProgramId, more]] of named.entries()) {
    // The order is last, first, middle name; a part that is left out becomes an empty string.
    const [lastName = '', firstName = '', middleName = ''] = fullName.split(' ')
    // An empty phone stays empty instead of turning into a bare prefix. The sex is told by the
    // ending of the first name, and a row's extra fields come last, so they can override it.
    addClient(501 + index, {
      firstName,
      lastName,
      middleName,
      phone: phone && `7000555${phone}`,
      sex: /[ая]$/.test(firstName) ? 'female' : 'male',
      loyaltyProgramId,
      ...more,
    })
  }
  // Goes on right after the twelve named clients, 513 to 560; a longer table above would collide
  // with these ids.
  for (let number = 1; number <= 48; number += 1) addClient(512 + number, further(number))
  countFrom('clients', 560)
  // Month and day, in UTC, of the date three days after the shift starts, such as "05-03".
  const soon = new Date(db().shiftStart + 3 * day).toISOString().slice(5, 10)
  const celebrant = db().clients.find((client) => client.id === 508)
  // 1988 was a leap year, so the date is valid even when it falls on 29 February.
  if (celebrant) celebrant.birthday = `1988-${soon}`
}

interface Step {
  purschaseAt: number
  percent: number
  bonusMaxPayPercent?: number
}

/**
 * A program's id is its place from 1, and clients name it by that number: program 4 is "Бонусы 5
 * %". The first row becomes the system program and the fourth the default one.
 */
const programs: [name: string, rule: object][] = [
  ['Без скидки', { discount: 0 }],
  ['Скидка 10 %', { discount: 10, excludeMenuFolders: [12] }],
  ['Скидка по сумме', steps({ purschaseAt: 3000, percent: 5 }, { purschaseAt: 6000, percent: 10 })],
  [
    'Бонусы 5 %',
    { loyaltyType: 'accumulative', bonusPercent: 5, bonusMaxPayPercent: 30, bonusRegister: 100 },
  ],
  [
    'Бонусы по сумме',
    {
      loyaltyType: 'accumulative',
      ...steps(
        { purschaseAt: 0, percent: 3, bonusMaxPayPercent: 20 },
        { purschaseAt: 5000, percent: 7, bonusMaxPayPercent: 40 },
      ),
    },
  ],
]

/**
 * Gives the part of a program's values that replaces the fixed discount. A step without
 * bonusMaxPayPercent gets 0, and _id counts from 1 within its program.
 */
function steps(...conditions: Step[]) {
  return {
    discountType: 'condition',
    discountConditions: conditions.map((condition, index) => ({
      bonusMaxPayPercent: 0,
      ...condition,
      _id: index + 1,
      _new: false,
      _isValid: true,
      _undeletable: false,
    })),
  }
}

/**
 * The rule is spread after the defaults, so a row names just what differs: "Скидка по сумме" keeps
 * loyaltyType "discount" but changes discountType to "condition".
 */
export function fillLoyalty(): void {
  for (const [index, [name, rule]] of programs.entries()) {
    db().loyaltyPrograms.push({
      id: index + 1,
      cafeId: 1,
      name,
      isDefault: index === 3,
      isSystem: index === 0,
      isRemoved: false,
      values: {
        description: '',
        unlimited: true,
        periodStart: '',
        periodEnd: '',
        loyaltyType: 'discount',
        discountType: 'fixed',
        discount: 0,
        bonusPercent: 0,
        bonusMaxPayPercent: 0,
        bonusRegister: 0,
        discountConditions: [],
        excludeMenuFolders: [],
        excludeMenuPositions: [],
        ...rule,
      },
    })
  }
  countFrom('loyaltyPrograms', programs.length)
}

const campaigns: [name: string, daysAgo: number, months: number, cost: number][] = [
  ['Открытие веранды', 55, 2, 30000],
  ['Листовки у парка', 40, 1, 12000],
  ['Отзывы гостей', 20, 3, 8000],
]

interface Offer {
  name: string
  discountAmount: number
  partnerRewardAmount?: number
  folderId: Id
  /** Days from today. */
  from: number
  /**
   * Counted like from. Left out, the offer has no end: endsAt is null, isUnlimited is true and it
   * stays active.
   */
  to?: number
  enshrined: string
  shape: Shape
}

const offers: Offer[] = [
  {
    name: 'Кофе в подарок',
    discountAmount: 100,
    folderId: 4,
    from: -50,
    enshrined: 'customer',
    shape: 'cup',
  },
  {
    name: 'Десерт со скидкой',
    discountAmount: 30,
    partnerRewardAmount: 50,
    folderId: 9,
    from: -20,
    to: 40,
    enshrined: 'receipt',
    shape: 'cake',
  },
  {
    name: 'Завтраки',
    discountAmount: 20,
    folderId: 7,
    from: -35,
    to: -5,
    enshrined: 'customer',
    shape: 'plate',
  },
]

/**
 * Looks one level up and gives a list, empty for an unknown folder. Folder 4 gives [2], so the
 * first promotion names the folders [4, 2].
 */
const above = (folderId: Id) =>
  db()
    .menuFolders.filter(({ id }) => id === folderId)
    .map(({ parentFolderId }) => parentFolderId)

export function fillMarketing(): void {
  const { shiftStart } = db()
  for (const [index, [name, daysAgo, months, cost]] of campaigns.entries()) {
    const startsAt = shiftStart - daysAgo * day
    db().campaigns.push({ id: index + 1, cafeId: 1, name, startsAt, months, cost })
  }
  for (const [index, offer] of offers.entries()) {
    // Takes positions lying directly in the folder: folder 4 gives 105 to 109. With no menu filled
    // the list would be empty, without an error.
    const inFolder = db().menuPositions.filter((one) => one.parentFolderId === offer.folderId)
    db().promotions.push({
      id: index + 1,
      cafeId: 1,
      name: offer.name,
      discountAmount: offer.discountAmount,
      partnerRewardAmount: offer.partnerRewardAmount ?? 0,
      menuPositionIds: inFolder.map((position) => position.id),
      // The folders above are named as well, though only this one is meant.
      menuFolderIds: [offer.folderId, ...above(offer.folderId)],
      startsAt: shiftStart + offer.from * day,
      endsAt:
        offer.to === undefined ? null : endOfDay('Europe/Moscow', shiftStart + offer.to * day),
      isActive: offer.to === undefined || offer.to > 0,
      isRemoved: false,
      values: {
        internalName: offer.name,
        description: '',
        photo: drawnShape(offer.shape, offer.name),
        enshrined: offer.enshrined,
        isUnlimited: offer.to === undefined,
      },
    })
  }
  countFrom('campaigns', campaigns.length)
  countFrom('promotions', offers.length)
  // Has to follow the loop above, because coupons find their promotions by id.
  fillCoupons()
  for (let number = 1; number <= 6; number += 1) {
    db().bracelets.push({
      id: number,
      cafeId: 1,
      uid: `04A1B2C3${digits(number)}`,
      name: `Браслет ${number}`,
      number: digits(number),
      percoCardId: null,
    })
  }
  countFrom('bracelets', 6)
}

/** By id from 701 on: whose, and of which promotion. */
const coupons: [clientId: Id, promotionId: Id][] = [
  [501, 1],
  [502, 2],
  [505, 2],
  [503, 1],
  [511, 2],
  [506, 2],
  [507, 2],
  [508, 2],
]

function fillCoupons(): void {
  const { shiftStart } = db()
  // Set before the first coupon is given, so that the ids start at 701.
  countFrom('coupons', 700)
  for (const [clientId, promotionId] of coupons) {
    const promotion = db().promotions.find((one) => one.id === promotionId)
    // A row whose promotion is not found is skipped, which would move the ids of the coupons after
    // it.
    if (promotion) giveCoupon(1, clientId, promotion).givenAt = shiftStart - 10 * day
  }
  // The fourth row: client 503 has spent the first promotion on position 107, which lies in its
  // folder 4.
  const used = db().coupons.find((coupon) => coupon.id === 704)
  if (used) {
    Object.assign(used, { writtenOffAt: shiftStart - 4 * day, writtenOffBy: 3, menuId: 107 })
  }
}
