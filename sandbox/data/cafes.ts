/*
 * Fills the state with the demonstration's legal entities and cafes: one cafe with everything in
 * it and two that are nearly empty. People must exist beforehand, since owners are looked up among
 * them, and shiftStart must be set, since past moments are counted back from it. Legal entities
 * come before the cafes that name them. Ids are mostly drawn from running counters, so the order
 * of rows and calls decides them, while printers, schemas, bookings and tests refer to them as
 * plain numbers; reordering anything here shifts those references.
 */
import { drawnShape, type Shape } from '../drawings.ts'
import { equipmentAddress, equipmentPort } from '../equipment.ts'
import { moderationMarks, partnerServices } from '../moderation.ts'
import { addCafe, addDepartment, addJob, foundCafe, table, workWeek } from '../newCafe.ts'
import { countFrom, db, nextId, type Cafe, type Id, type Tile } from '../state.ts'
import { utcClock } from '../zones.ts'
import { findAddresses } from './lookups.ts'

const day = 24 * 3600_000

/**
 * The place in the list decides the id, from 1 to 4. The first cafe uses 1 and 2, the tea shop 2
 * and the last cafe 4; entity 3 belongs to no cafe and so is free for founding one.
 */
const entities: [
  name: string,
  nameFull: string,
  inn: string,
  taxFormId: Id,
  taxRateId: Id,
  ownerId: Id,
  address: string,
][] = [
  [
    'ООО "Туманика"',
    'Общество с ограниченной ответственностью "Туманика"',
    '0070000011',
    1,
    3,
    1,
    'ул Липовая, д 7',
  ],
  [
    'ИП Орлова М. С.',
    'Индивидуальный предприниматель Орлова Марина Сергеевна',
    '007000001201',
    2,
    1,
    1,
    'ул Липовая, д 12',
  ],
  [
    'ООО "Липовый дом"',
    'Общество с ограниченной ответственностью "Липовый дом"',
    '0070000013',
    2,
    1,
    1,
    'ул Липовая, д 12',
  ],
  [
    'ИП Громов П. И.',
    'Индивидуальный предприниматель Громов Пётр Ильич',
    '007000001401',
    2,
    1,
    10,
    'наб Тихая, д 5',
  ],
]

export function fillLegalEntities(): void {
  for (const [name, nameFull, inn, taxFormId, taxRateId, ownerId, address] of entities) {
    // An owner who is not found leaves the founder's name and phone empty instead of stopping the
    // fill.
    const owner = db().people.find((person) => person.id === ownerId)
    // The ogrn is the inn with 100 in front: '0070000011' gives 1000070000011. Twelve digits grow
    // to fifteen, which a number still holds exactly.
    db().legalEntities.push({
      id: nextId('legalEntities'),
      ownerId,
      name,
      status: 'Действующее',
      inn,
      ogrn: Number(`100${inn}`),
      nameFull,
      dateFounding: '2019-03-01',
      addressLegal: `Новоалёшинск, ${address}`,
      // Sole traders have twelve digits and no such code.
      kpp: inn.length === 10 ? 7001001 : 0,
      taxFormId,
      taxRateId,
      generalFounderId: ownerId,
      founderFio: owner ? `${owner.lastName} ${owner.firstName} ${owner.middleName}` : '',
      phone: owner?.phone ?? '',
      userIds: [ownerId],
    })
  }
}

function addressAt(text: string): Cafe['address'] {
  // The first match wins. Without one the address consists of empty strings and coordinates of 0,
  // so a misspelt street shows up as a blank address and not as an error.
  const data = findAddresses(text)[0]?.data
  return {
    country: data?.country ?? '',
    postalCode: data?.postal_code ?? '',
    region: data?.region_with_type ?? '',
    area: '',
    city: data?.city_with_type ?? '',
    street: data?.street_with_type ?? '',
    house: data?.house ? `д ${data.house}` : '',
    lat: Number(data?.geo_lat ?? 0),
    lon: Number(data?.geo_lon ?? 0),
  }
}

/**
 * Photos take their ids in this order, so the second one is the one that fillPartnerService marks
 * as declined.
 */
const rooms: [shape: Shape, name: string][] = [
  ['tables', 'Зал'],
  ['terrace', 'Веранда'],
  ['counter', 'Бар'],
  ['couch', 'Кабинет массажа'],
]

/** The one cafe that shows everything. */
export function fillFirstCafe(): void {
  const timezone = 'Europe/Moscow'
  const { shiftStart } = db()
  const cafe = addCafe({
    ownerId: 1,
    cafeName: 'Туманика',
    internalName: 'Туманика, центр',
    typeId: 1,
    timezone,
    legalEntityIds: [1, 2],
    phoneCafe1: '70005552001',
    phoneCafe2: '70005552002',
    sumTables: '17',
    address: addressAt('ул Липовая, д 7'),
  })
  // Opening hours are stored in UTC: 16:00 in Moscow becomes 13:00. shiftStart supplies the day
  // for which the offset is taken.
  const clock = (time: string) => utcClock(time, timezone, shiftStart)
  // Object.assign replaces whole members, so depositPrint and billPreview are spread first to keep
  // the defaults that addCafe gave them. It would also accept any name; the satisfies at the end
  // makes the compiler check them against Cafe.
  Object.assign(cafe, {
    addedAt: shiftStart - 400 * day,
    description: 'Чай, кофе и настольные игры. Тихий зал, веранда с видом на парк и массаж.',
    logo: drawnShape('cup', 'Туманика'),
    photos: rooms.map(([shape, name]) => {
      // The drawing serves as its own thumbnail.
      const photo = drawnShape(shape, name)
      return { id: nextId('photos'), photo, photoTmb: photo }
    }),
    social: {
      instagram: 'https://instagram.example.com/tumanika',
      telegram: 'https://telegram.example.com/tumanika',
      vk: 'https://vk.example.com/tumanika',
    },
    booking: 'calendar',
    bookingUrl: 'tumanika',
    depositPrint: { ...cafe.depositPrint, enable: true, printerId: 2 },
    billPreview: {
      ...cafe.billPreview,
      billHeader: ['Туманика'],
      billFooter: ['Спасибо, ждём вас снова'],
      billFIO: 'name',
    },
    workWeek: workWeek(timezone, '08:00', '05:00').map((workDay, index) => {
      // The week starts with Monday at index 0, so 4 and 5 are Friday and Saturday. The later
      // spreads win over workDay: Monday gains a break, and the two long days replace the usual
      // 08:00 to 05:00, which ends on the next morning.
      const isMonday = index === 0
      const isAllDay = index === 4 || index === 5
      return {
        ...workDay,
        ...(isMonday && { breakStart: clock('16:00'), breakEnd: clock('17:00') }),
        ...(isAllDay && { open: clock('00:00'), close: clock('23:59'), isTwentyFour: 1 }),
      }
    }),
  } satisfies Partial<Cafe>)
  fillPartnerService(cafe.id)
  fillAccounts(cafe.id)
  fillPrinters(cafe.id)
  fillDepartments(cafe.id)
}

function fillPartnerService(cafeId: Id): void {
  const { shiftStart } = db()
  // The history runs from the oldest entry to the newest. The negative amount is money going the
  // other way and therefore has neither coupon nor person.
  partnerServices().push({
    cafeId,
    status: 'active',
    contactName: 'Орлова Марина',
    contactPhone: '70005550001',
    bankName: 'Банк «Заречье»',
    bankBik: '040000001',
    bankRs: '40700000000000000001',
    history: [
      { id: 1, at: shiftStart - 21 * day, coupon: 'TM691', person: 'Инна К.', amount: 450 },
      { id: 2, at: shiftStart - 12 * day, coupon: 'TM695', person: 'Олег Р.', amount: 520 },
      { id: 3, at: shiftStart - 6 * day, coupon: '', person: '', amount: -340 },
      { id: 4, at: shiftStart - 2 * day, coupon: 'TM698', person: 'Алиса В.', amount: 610 },
    ],
  })
  // Marks point to their objects by kind and id, and only exceptions need one: a photo without a
  // mark is reported as accepted.
  moderationMarks().push(
    { cafeId, kind: 'photo', id: 2, status: 'declined' },
    { cafeId, kind: 'position', id: 136, status: 'updated' },
    { cafeId, kind: 'promotion', id: 2, status: 'new' },
  )
}

function fillAccounts(cafeId: Id): void {
  // The opening is what an account shall hold at the end of the demonstration's past. The budget's
  // examples later subtract their own bookings from it, so these figures are not the balances of a
  // month ago.
  const accounts: [
    name: string,
    legalEntityId: Id,
    type: 'cash' | 'electronical',
    flags: string,
    opening: number,
  ][] = [
    ['Касса', 1, 'cash', 'fiscal terminal deposits', 66573],
    ['Эквайринг', 1, 'electronical', 'fiscal terminal deposits', 62703],
    ['Сейф', 1, 'cash', '', 60000],
    ['Касса ИП', 2, 'cash', 'terminal', 31000],
    ['Счёт ИП', 2, 'electronical', 'fiscal terminal', 18400],
  ]
  // The flags are words in one string, each looked up on its own: 'terminal' alone shows an
  // account in the terminal but makes it neither fiscal nor usable for deposits. Rows get the ids
  // 1 to 5, which the budget's examples rely on.
  for (const [name, legalEntityId, type, flags, opening] of accounts) {
    db().accounts.push({
      id: nextId('accounts'),
      cafeId,
      accountName: name,
      posName: name,
      legalEntityId,
      currencyCode: 'RUB',
      type,
      isFiscal: flags.includes('fiscal'),
      showInPos: flags.includes('terminal'),
      useInDeposit: flags.includes('deposits'),
      opening,
    })
  }
}

function fillPrinters(cafeId: Id): void {
  const shared = {
    ipAddress: equipmentAddress,
    port: String(equipmentPort()),
    cashierName: 'Орлова Марина Сергеевна',
    cashierInn: '007000001201',
  }
  // There is one row for each pair of cafe and legal entity. The second names no printer for
  // preliminary bills, and a field left out here is filled with a default when the settings are
  // read.
  db().printerRows.push(
    {
      cafeId,
      legalEntityId: 1,
      values: {
        ...shared,
        kkmFiscalId: 1,
        kkmFiscalName: 'Фискальный регистратор 1',
        kkmPrecheckId: 2,
        kkmPrecheckName: 'Принтер чеков, зал',
      },
    },
    {
      cafeId,
      legalEntityId: 2,
      values: { ...shared, kkmFiscalId: 5, kkmFiscalName: 'Фискальный регистратор ИП' },
    },
  )
}

function tables(count: number, name: string, seats: number): Tile[] {
  // The index starts at 0 but numbers and names at 1: three tiles called 'Бар' become 'Бар 1' to
  // 'Бар 3'.
  return Array.from({ length: count }, (_, index) =>
    table(index + 1, `${name} ${index + 1}`, seats),
  )
}

function fillDepartments(cafeId: Id): void {
  const orderPrinter = (id: Id) => ({
    id,
    ip: equipmentAddress,
    port: String(equipmentPort()),
    status: 1 as const,
  })
  // The first view in the list becomes the default. What is passed as more is spread last and so
  // overrides the shared values, as the massage room does with its legal entity.
  const add = (
    name: string,
    departmentViews: string[],
    more: Partial<Parameters<typeof addDepartment>[0]>,
  ) =>
    addDepartment({
      cafeId,
      name,
      departmentViews,
      departmentViewDefault: departmentViews[0] ?? '',
      legalEntityIds: [1],
      ...more,
    })

  // The hall has to be the first department: its eight tables then get the tile ids 1 to 8, which
  // hallSchema names. The terrace follows with 9 to 12.
  add('Зал', ['tile', 'schema', 'calendar'], { tiles: tables(8, 'Стол', 4), schema: hallSchema() })
  add('Веранда', ['tile', 'calendar'], { tiles: tables(4, 'Терраса', 4) })
  add('Бар', ['tile', 'list'], { tiles: tables(3, 'Бар', 1), printer: orderPrinter(3) })
  add('Кухня', ['tile'], { tiles: tables(2, 'Навынос', 1), printer: orderPrinter(4) })
  // These tiles stand for the workers 7 and 8 and not for tables, so they replace the type that
  // table sets and need no name.
  add('Массаж', ['calendar', 'tile'], {
    legalEntityIds: [2],
    tiles: [7, 8].map((userId, index) => ({
      ...table(index + 1, '', 1),
      tileTypeId: 'employee',
      userId,
    })),
  })
  add('Ресепшн', ['reception', 'calendar'], { allowReception: true })
  // It stays in the list with the moment of its removal, forty days before the shift.
  add('Старый зал', ['tile'], { removedAt: db().shiftStart - 40 * day })
}

/** Four round tables above, four rectangular ones below. */
function hallSchema() {
  return {
    version: 1,
    settings: { size: { height: 8, width: 12 } },
    displayOptions: {
      tile: { showTitle: true, showNumber: true, showNumberOfSeats: true },
      employee: { showPhoto: true, showFullName: true },
      checkInformation: { showTime: true, showAmount: true, showNumberOfCustomers: true },
    },
    entities: [1, 2, 3, 4, 5, 6, 7, 8].map((tileId) => {
      // The remainder picks the column and isRound the row. Tile 7 has (7 - 1) % 4 = 2, so x is
      // 6.6, and as it is above 4 it lies in the lower row at y 5.
      const isRound = tileId <= 4
      return {
        entityType: 1,
        resizingType: isRound ? 1 : 2,
        position: { x: [1, 3.8, 6.6, 9.4][(tileId - 1) % 4], y: isRound ? 1.2 : 5 },
        size: isRound ? { height: 1.5, width: 1.5 } : { height: 1.2, width: 1.8 },
        tileId,
      }
    }),
  }
}

const teas: [name: string, price: number][] = [
  ['Ассам', 180],
  ['Сенча', 240],
  ['Дарджилинг', 300],
  ['Молочный улун', 360],
  ['Выдержанный пуэр', 420],
]

/** Two cafes that have hardly begun; the first cafe's fixed ids come before theirs. */
export function fillOtherCafes(): void {
  // The counters are moved before foundCafe and fillTeaShop draw from them; otherwise new
  // positions could take ids up to 136, which belong to the first cafe's menu.
  countFrom('loyaltyPrograms', 5)
  countFrom('menuFolders', 12)
  countFrom('menuPositions', 136)
  const shop = foundCafe({
    ownerId: 1,
    cafeName: 'Туманика Чай',
    internalName: 'Туманика, магазин',
    typeId: 3,
    timezone: 'Asia/Yekaterinburg',
    legalEntityIds: [2],
    phoneCafe1: '70005552003',
    phoneCafe2: '',
    sumTables: '4',
    address: addressAt('ул Речная, д 21'),
  })
  // Index 6 is Sunday. A day off has 00:00 at both ends along with its flag.
  Object.assign(shop.workWeek[6] ?? {}, { open: '00:00', close: '00:00', isRestDay: 1 })
  fillTeaShop(shop)
  // foundCafe has created the shop's roles by now. The owner's role is passed over, and person 3
  // gets the first of the others.
  const administrator = db().roles.find((role) => role.cafeId === shop.id && !role.isCeo)
  if (administrator) addJob(3, administrator)
  // Person 10 owns both this cafe and legal entity 4, so the first owner doesn't find it among his
  // cafes.
  foundCafe({
    ownerId: 10,
    cafeName: 'Лодейка',
    internalName: 'Лодейка',
    typeId: 1,
    timezone: 'Europe/Moscow',
    legalEntityIds: [4],
    phoneCafe1: '70005552004',
    phoneCafe2: '',
    sumTables: '4',
    address: addressAt('наб Тихая, д 5'),
  })
}

function fillTeaShop(shop: Cafe): void {
  const { menuFolders, menuPositions, departments } = db()
  // The shop's departments must exist already. The folder and all its positions share this one
  // array, so changing it in place for one would change it for the others, too.
  const departmentIds = departments.filter((one) => one.cafeId === shop.id).map(({ id }) => id)
  // The tax form and rate repeat those of legal entity 2 in the table above and have to be changed
  // together with them.
  const taxes = { legalEntityId: 2, taxFormId: 2, taxRateId: 1 }
  // The id is kept in a variable because the positions below name the folder as their parent.
  const folderId = nextId('menuFolders')
  menuFolders.push({
    id: folderId,
    cafeId: shop.id,
    parentFolderId: 1,
    name: 'Чай на развес',
    isRemoved: false,
    values: {
      ...taxes,
      departmentId: departmentIds,
      visibleInClientApp: true,
      photo: drawnShape('cup', 'Чай на развес'),
    },
  })
  for (const [name, price] of teas) {
    menuPositions.push({
      id: nextId('menuPositions'),
      cafeId: shop.id,
      parentFolderId: folderId,
      name,
      priceTypeId: 1,
      price,
      ...taxes,
      unitId: 1,
      departmentIds,
      barcodes: [],
      isRemoved: false,
      values: { visibleInClientApp: true },
    })
  }
}
