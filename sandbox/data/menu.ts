/*
 * Fills the price list and the stock behind it: goods first, then folders, then positions, which
 * inherit taxes and departments from their folder. What a position uses up is written as short
 * text and resolved against the goods, so these have to be pushed before it is read. Ids follow
 * from a row's place, from 101 for positions and 201 for goods. Other tables quote them, so new
 * rows belong at the end.
 */
import { stockPositions } from '../areas/floor/goods.ts'
import { drawnShape, type Shape } from '../drawings.ts'
import { countFrom, db, type Id } from '../state.ts'
import { utcClock } from '../zones.ts'

/**
 * Department ids, used for the folders and for where goods are held.
 */
const bar = 3
const kitchen = 4
const hall = 1
const massage = 5

/**
 * These ids are written out, not counted. The department given here passes to the positions of the
 * folder, and the picture is drawn from the shape and the name.
 */
const folders: [id: Id, name: string, parentId: Id, departmentId: Id, photo: Shape][] = [
  [2, 'Напитки', 1, bar, 'glass'],
  [3, 'Чай', 2, bar, 'cup'],
  [4, 'Кофе', 2, bar, 'cup'],
  [5, 'Лимонады и соки', 2, bar, 'glass'],
  [6, 'Кухня', 1, kitchen, 'plate'],
  [7, 'Закуски', 6, kitchen, 'plate'],
  [8, 'Горячее', 6, kitchen, 'plate'],
  [9, 'Десерты', 6, kitchen, 'cake'],
  [10, 'Время и игры', 1, hall, 'clock'],
  [11, 'Массаж', 1, massage, 'couch'],
  [12, 'Магазин', 1, bar, 'bag'],
]

/** Goods of a stock folder, ids from 201 on. */
const goods: [
  folderId: Id,
  name: string,
  unitId: Id,
  cost: number,
  remains: [departmentId: Id, amount: number][],
][] = [
  [3, 'Чай чёрный', 2, 1.8, [[bar, 2500]]],
  [3, 'Чай зелёный', 2, 2.2, [[bar, 1800]]],
  [3, 'Травяной сбор', 2, 2.5, [[bar, 900]]],
  [3, 'Кофе в зёрнах', 2, 1.6, [[bar, 4200]]],
  [4, 'Молоко', 4, 0.09, [[bar, 12000]]],
  [4, 'Сироп', 4, 0.45, [[bar, 3000]]],
  [4, 'Лимон', 2, 0.2, [[bar, 3500]]],
  [4, 'Вода 0,5 л', 1, 28, [[bar, 48]]],
  [4, 'Сок апельсиновый', 4, 0.14, [[bar, 8000]]],
  [5, 'Хлеб', 2, 0.12, [[kitchen, 4000]]],
  [5, 'Сыр', 2, 0.9, [[kitchen, 3200]]],
  [5, 'Курица', 2, 0.38, [[kitchen, 6000]]],
  [5, 'Паста', 2, 0.15, [[kitchen, 5000]]],
  [5, 'Овощи', 2, 0.16, [[kitchen, 7000]]],
  [5, 'Соус', 4, 0.3, [[kitchen, 2500]]],
  [5, 'Мороженое', 2, 0.35, [[kitchen, 3000]]],
  [5, 'Чизкейк', 6, 95, [[kitchen, 24]]],
  [
    6,
    'Салфетки',
    1,
    0.4,
    [
      [bar, 1200],
      [hall, 300],
    ],
  ],
  [7, 'Кружка фирменная', 1, 320, [[bar, 14]]],
  [7, 'Чай подарочный', 1, 210, [[bar, 20]]],
  [8, 'Масло массажное', 4, 1.2, [[massage, 2000]]],
  [8, 'Полотенце', 1, 18, [[massage, 150]]],
]

/** Positions of a folder, ids from 101 on; what one piece takes is written "goods×amount". */
const positions: [folderId: Id, name: string, price: number, takes?: string, more?: object][] = [
  [3, 'Чай чёрный', 320, '201×12'],
  [3, 'Чай зелёный', 340, '202×12'],
  [3, 'Травяной чай', 360, '203×14'],
  [3, 'Чай с лимоном', 350, '201×12 207×40'],
  [4, 'Эспрессо', 150, '204×9'],
  [4, 'Американо', 180, '204×9'],
  [4, 'Капучино', 240, '204×9 205×150'],
  [4, 'Латте', 260, '204×9 205×200'],
  [4, 'Раф ванильный', 290, '204×9 205×150 206×20'],
  [5, 'Лимонад цитрусовый', 280, '207×60 206×30'],
  [5, 'Лимонад ягодный', 290, '206×40'],
  [5, 'Сок апельсиновый', 200, '209×250'],
  [5, 'Вода 0,5 л', 120, '208×1'],
  [7, 'Сырная тарелка', 490, '211×150'],
  [7, 'Гренки с соусом', 260, '210×150 215×40'],
  [7, 'Овощи с соусом', 310, '214×200 215×50'],
  [7, 'Картофель по-деревенски', 270, '214×250'],
  [8, 'Паста с курицей', 480, '213×120 212×120 215×50'],
  [8, 'Паста с овощами', 420, '213×120 214×150 215×50'],
  [8, 'Курица с овощами', 520, '212×200 214×150'],
  [8, 'Сэндвич с курицей', 360, '210×120 212×90 211×30'],
  [8, 'Салат с курицей', 410, '212×100 214×150'],
  [9, 'Чизкейк', 290, '217×1'],
  [9, 'Мороженое', 190, '216×120', { canChangeQuantity: true }],
  [9, 'Десерт с кофе', 270, '216×80 204×9'],
  // The price of a minute; what a visit costs is told by the steps below.
  [10, 'Время в зале', 4],
  [10, 'Игровая приставка', 4],
  [10, 'Настольная игра', 150],
  [10, 'Аренда зала, час', 1500],
  [11, 'Массаж спины', 1400, '221×20 222×1', lasting(30)],
  [11, 'Массаж общий', 2600, '221×40 222×1', lasting(60)],
  [11, 'Массаж стоп', 1600, '221×20 222×1', lasting(40)],
  [12, 'Кружка фирменная', 650, '219×1'],
  [12, 'Чай подарочный', 450, '220×1'],
  [12, 'Сертификат', 1000],
  [12, 'Открытка', 90],
]

/** The same code is on the goods and on the position that sells them. */
const barcodes: [value: string, positionId: Id, stockId: Id][] = [
  ['2000000000015', 113, 208],
  ['2000000000022', 133, 219],
  ['2000000000039', 134, 220],
]

/**
 * Extra values of a position booked by duration; unit 1 is the minute. A declaration, since the
 * table above calls it while the module loads.
 */
function lasting(durationAmount: number) {
  return { durationAmount, durationUnitId: 1, durationDefault: true, durationBooking: true }
}

/**
 * Bounds are minutes of a visit: [60, 180, 3] covers the second and third hour at 3 per unit of
 * time.
 */
type Step = [from: number, to: number, price: number]

/** A price by time; the steps' bounds count in minutes. */
function byTime(groups: { from?: string; to?: string; steps: Step[] }[], priceUnitId: Id) {
  const { shiftStart } = db()
  // The hours are written in Moscow time and stored in UTC, three hours behind. A group without
  // bounds gets empty strings.
  const clock = (time?: string) => (time ? utcClock(time, 'Europe/Moscow', shiftStart) : '')
  return {
    stopCheck: 900,
    durationUnitTimeId: 1,
    priceTimeRange: groups.map(({ from, to, steps }, index) => ({
      id: index + 1,
      timeRangeStart: clock(from),
      timeRangeEnd: clock(to),
      priceTime: steps.map(([timeStart, timeEnd, price], place) => ({
        id: place + 1,
        timeStart,
        timeEnd,
        price,
        durationUnitId: priceUnitId,
      })),
    })),
  }
}

/**
 * Keyed by position id, so 126 and 127 have to stay the ids of the hall time and the console. It
 * is a function because byTime needs the start of the shift, which is read from db() when the data
 * is filled.
 */
function timed(): Record<Id, object> {
  const evening: Step[] = [
    [0, 60, 5],
    [60, 180, 4],
  ]
  const usual: Step[] = [
    [0, 60, 4],
    [60, 180, 3],
  ]
  // Position 126 has usual steps and dearer ones between 18:00 and 22:00. Position 127 costs 240
  // an hour, the same as the 4 a minute in its row.
  return {
    126: byTime([{ steps: usual }, { from: '18:00', to: '22:00', steps: evening }], 1),
    127: byTime([{ steps: [[0, 180, 240]] }], 2),
  }
}

function barcodesOf(id: Id): string[] {
  // Matches either column, which works because position ids start at 101 and goods ids at 201 and
  // do not overlap. Both 113 and 208 give the code ending in 0015.
  return barcodes.filter((one) => one.includes(id)).map(([value]) => value)
}

function fillGoods(cafeId: Id): void {
  for (const [index, [stockFolderId, name, unitId, costPrice, remains]] of goods.entries()) {
    const id = 201 + index
    // Goods of stock folder 8 belong to legal entity 2, like the menu folder 11 that uses them up.
    stockPositions().push({
      id,
      cafeId,
      stockFolderId,
      name,
      unitId,
      legalEntityId: stockFolderId === 8 ? 2 : 1,
      costPrice,
      remains: remains.map(([departmentId, amount]) => ({ departmentId, amount })),
      barcodes: barcodesOf(id),
      isRemoved: false,
    })
  }
  countFrom('stockPositions', 200 + goods.length)
}

/** "201×12" names the goods, their amount and the department that holds them. */
function stockLinesFrom(takes: string) {
  // "204×9 205×150" gives two lines, 9 of goods 204 and 150 of goods 205. Splitting empty text
  // yields one empty piece, which the filter drops, so a position that takes nothing gets an empty
  // list. The separator is the multiplication sign, not the letter x.
  return takes
    .split(' ')
    .filter(Boolean)
    .map((line) => line.split('×').map(Number))
    .map(([stockId = 0, amount = 0]) => {
      const held = stockPositions().find((one) => one.id === stockId)
      // The department is the first one in the goods' remains. Position 125 therefore draws ice
      // cream from the kitchen and coffee from the bar. Goods that are not found leave null here.
      return { stockId, amount, departmentId: held?.remains[0]?.departmentId ?? null }
    })
}

/** Price list and stock of the first cafe. */
export function fillMenu(cafeId: Id): void {
  // Comes first, because the stock lines below look up the goods to learn their departments.
  fillGoods(cafeId)
  const taxesOf = (folderId: Id) =>
    folderId === 11
      ? { legalEntityId: 2, taxFormId: 2, taxRateId: 1 }
      : { legalEntityId: 1, taxFormId: 1, taxRateId: 3 }
  // Kept by folder id as a list of one, so that the positions below can find the department of
  // their folder.
  const departments = new Map(folders.map(([id, , , departmentId]) => [id, [departmentId]]))
  for (const [id, name, parentFolderId, , shape] of folders) {
    const departmentId = departments.get(id)
    const photo = drawnShape(shape, name)
    const values = { ...taxesOf(id), departmentId, photo, visibleInClientApp: true }
    db().menuFolders.push({ id, cafeId, parentFolderId, name, isRemoved: false, values })
  }
  const prices = timed()
  // The id is counted from the row's place, and the barcodes and time prices are then found by
  // that id.
  for (const [index, [folderId, name, price, takes = '', more]] of positions.entries()) {
    const id = 101 + index
    const codes = barcodesOf(id)
    // A position with time steps gets price type 2, the others type 1. The department list is
    // copied so that it is not shared with the folder. A barcode's id is the position's id times
    // ten plus its place, 1130 for position 113, which stays unique up to ten codes. The time
    // prices are spread last and win over the rest.
    db().menuPositions.push({
      id,
      cafeId,
      parentFolderId: folderId,
      name,
      priceTypeId: prices[id] ? 2 : 1,
      price,
      ...taxesOf(folderId),
      unitId: 1,
      departmentIds: [...(departments.get(folderId) ?? [])],
      barcodes: codes,
      isRemoved: false,
      values: {
        stockWriteOff: stockLinesFrom(takes),
        visibleInClientApp: true,
        barcode: codes.map((value, place) => ({ id: id * 10 + place, barcodeTypeId: 1, value })),
        ...more,
        ...prices[id],
      },
    })
  }
  countFrom('menuFolders', 12)
  // Both numbers are the last ids of the tables above, written by hand; a new row needs them
  // raised, or the next record created would repeat an id. The large floor also relies on 136 as
  // the end of the regular menu.
  countFrom('menuPositions', 136)
}
