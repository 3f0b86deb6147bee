/** Lists that are the same for everybody. */

export const timezones = [
  { timezone: 'Europe/Kaliningrad', name: 'Калининград' },
  { timezone: 'Europe/Moscow', name: 'Москва' },
  { timezone: 'Europe/Samara', name: 'Самара' },
  { timezone: 'Asia/Yekaterinburg', name: 'Екатеринбург' },
  { timezone: 'Asia/Omsk', name: 'Омск' },
  { timezone: 'Asia/Krasnoyarsk', name: 'Красноярск' },
  { timezone: 'Asia/Irkutsk', name: 'Иркутск' },
  { timezone: 'Asia/Yakutsk', name: 'Якутск' },
  { timezone: 'Asia/Vladivostok', name: 'Владивосток' },
  { timezone: 'Asia/Magadan', name: 'Магадан' },
  { timezone: 'Asia/Kamchatka', name: 'Камчатка' },
  { timezone: 'Atlantic/Reykjavik', name: 'Рейкьявик' },
  { timezone: 'America/New_York', name: 'Нью-Йорк' },
]

export const cafeTypes = [
  { id: 1, name: 'Тайм-кафе', code: 'timeCafe' },
  { id: 2, name: 'Лаунж', code: 'hookah' },
  { id: 3, name: 'Магазин', code: 'retail' },
  { id: 4, name: 'Аутсорсинг', code: 'outsource' },
  { id: 5, name: 'Франшиза', code: 'franchise' },
]

/**
 * The menu refers to these by id: folder 11 and its positions get form 2, the others form 1.
 */
export const taxForms = [
  { id: 1, name: 'ОСН' },
  { id: 2, name: 'УСН доходы' },
  { id: 3, name: 'УСН доходы минус расходы' },
  { id: 4, name: 'Патент' },
]

/**
 * The rate is a fraction kept as a string, "0.2" for 20 %. Menu positions name it by id, 3 for
 * most folders and 1 for folder 11.
 */
export const taxRates = [
  { id: 1, name: '0 %', tax: '0.0' },
  { id: 2, name: '10 %', tax: '0.1' },
  { id: 3, name: '20 %', tax: '0.2' },
]

/** All sums of the service are roubles. */
export const currencies = [{ currencyCode: 'RUB', name: 'Российский рубль' }]

/**
 * Barcodes of menu positions are stored with type 1.
 */
export const barcodeTypes = [
  { id: 1, name: 'EAN-13' },
  { id: 2, name: 'Code 128' },
  { id: 3, name: 'Data Matrix' },
]

/**
 * Stock goods name their unit by id, and their cost and remains count in it: black tea has unit 2,
 * so its 1.8 is the cost of a gram and its 2500 are grams.
 */
export const units = [
  { id: 1, name: 'Штука', unitName: 'шт', interName: 'pcs' },
  { id: 2, name: 'Грамм', unitName: 'г', interName: 'g' },
  { id: 3, name: 'Килограмм', unitName: 'кг', interName: 'kg' },
  { id: 4, name: 'Миллилитр', unitName: 'мл', interName: 'ml' },
  { id: 5, name: 'Литр', unitName: 'л', interName: 'l' },
  { id: 6, name: 'Порция', unitName: 'порц', interName: 'prt' },
  { id: 7, name: 'Минута', unitName: 'мин', interName: 'min' },
]

/**
 * Used by id in the price list: a duration of 30 with unit 1 is half an hour, and a time price
 * with unit 2 is for an hour.
 */
export const durationUnits = [
  { id: 1, name: 'Минута', value: 'minute' },
  { id: 2, name: 'Час', value: 'hour' },
  { id: 3, name: 'День', value: 'day' },
]

/**
 * The type is written out because otherwise "inc" and "exp" would widen to plain strings.
 */
export const budgetItems: { id: number; name: string; type: 'inc' | 'exp' }[] = [
  { id: 1, name: 'Прочие поступления', type: 'inc' },
  { id: 2, name: 'Зарплата', type: 'exp' },
  { id: 3, name: 'Закупка товара', type: 'exp' },
  { id: 4, name: 'Аренда', type: 'exp' },
  { id: 5, name: 'Коммунальные услуги', type: 'exp' },
  { id: 6, name: 'Реклама', type: 'exp' },
  { id: 7, name: 'Взнос владельца', type: 'inc' },
  { id: 8, name: 'Хозяйственные расходы', type: 'exp' },
]

/**
 * Unlike the numbered lists above, these ids are words, so the word itself is what a record would
 * carry.
 */
export const tileTypes = [
  { id: 'table', name: 'Стол' },
  { id: 'employee', name: 'Сотрудник' },
]

export const departmentViews = [
  { id: 'tile', name: 'Плитка' },
  { id: 'list', name: 'Список' },
  { id: 'schema', name: 'Схема зала' },
  { id: 'calendar', name: 'Календарь' },
  { id: 'reception', name: 'Ресепшн' },
]

export const guestStatuses = [
  { name: 'Ожидает', position: 1 },
  { name: 'Обслуживается', position: 2 },
  { name: 'Просит счёт', position: 3 },
]

/**
 * Starts with Monday at index 0, while getDay of a Date counts from Sunday.
 */
export const workDayNames = [
  'Понедельник',
  'Вторник',
  'Среда',
  'Четверг',
  'Пятница',
  'Суббота',
  'Воскресенье',
]

/** Street, house; a name in the third place makes it a settlement outside the town. */
const places: [street: string, house: string | null, settlement?: string][] = [
  ['ул Липовая', '7'],
  ['ул Липовая', '12'],
  ['ул Липовая', null],
  ['пр-кт Садовый', '3'],
  ['ул Речная', '21'],
  ['наб Тихая', '5'],
  ['ул Полевая', '1', 'село Заречье'],
  ['ул Полевая', '9', 'село Заречье'],
]

/**
 * Built once, when the module loads, so searches hand out the same objects each time; a caller
 * that changed one would change later results too.
 */
const addresses = places.map(([street, house, settlement], index) => {
  // A missing house stays null and is dropped when the parts are joined, so the third place ends
  // with its street. A settlement takes the place of the town.
  const parts = [
    'Новоалёшинская обл',
    settlement ?? 'г Новоалёшинск',
    street,
    house && `д ${house}`,
  ]
  const value = parts.filter(Boolean).join(', ')
  // Either the city fields or the settlement is filled, never both. The coordinates are strings
  // with four decimals, moved by 0.003 for each place: index 3 has "55.1090" and "38.9090". The
  // plain street name is what follows the first space, so "ул Липовая" gives "Липовая".
  return {
    value,
    unrestricted_value: `Россия, ${value}`,
    data: {
      geo_lat: (55.1 + index * 0.003).toFixed(4),
      geo_lon: (38.9 + index * 0.003).toFixed(4),
      country: 'Россия',
      postal_code: '100700',
      region_with_type: 'Новоалёшинская обл',
      area: null,
      area_with_type: null,
      city: settlement ? null : 'Новоалёшинск',
      city_with_type: settlement ? null : 'г Новоалёшинск',
      settlement_with_type: settlement ?? null,
      street: street.slice(street.indexOf(' ') + 1),
      street_with_type: street,
      house_type: house && 'д',
      house,
    },
  }
})

/** At most ten addresses that hold every word of the text. */
export function findAddresses(text: string) {
  // Words are split at spaces and commas; match gives null when there are none, hence the empty
  // list.
  const words = text.toLowerCase().match(/[^\s,]+/g) ?? []
  // Needed because every() is true for an empty list, so blank text would bring back all
  // addresses.
  if (!words.length) return []
  // The order of the words does not matter, and a word may match inside another: "липовая 1" finds
  // house 12.
  return addresses
    .filter(({ unrestricted_value: address }) =>
      words.every((word) => address.toLowerCase().includes(word)),
    )
    .slice(0, 10)
}

/**
 * Ten digits mark a company and twelve a sole trader; the length decides below which codes are
 * returned.
 */
const companies: [inn: string, name: string, address?: string, head?: string][] = [
  ['0070000101', 'ООО "Чайный склад"', 'Новоалёшинск, ул Речная, д 21', 'Котов Игорь Львович'],
  ['0070000102', 'ООО "Молоко и сыр"', 'Новоалёшинск, наб Тихая, д 5', 'Лапина Инна Олеговна'],
  ['0070000103', 'ООО "Барснаб-Заречье"'],
  ['007000010401', 'ИП Фёдоров Олег Ильич'],
  ['0070000105', 'ООО "Новый двор"', 'Заречье, ул Полевая, д 9', 'Зуев Глеб Петрович'],
]

/** Companies of the state register, by digits of the tax number or part of the name. */
export function findCompanies(text: string) {
  // The whole text is looked for as one piece, so unlike in the address search the order of words
  // counts: "чайный склад" is found, "склад чайный" is not.
  const wanted = text.trim().toLowerCase()
  // An empty string is contained in any other, so without this the whole list would come back.
  if (!wanted) return []
  // Spreading false or undefined adds nothing, so a company without an address or a head lacks
  // those keys altogether. Months count from 0 in Date.UTC, which makes the date 1 March 2019.
  return companies
    .filter(([inn, name]) => inn.includes(wanted) || name.toLowerCase().includes(wanted))
    .map(([inn, name, address, head]) => ({
      value: name,
      data: {
        inn,
        // Sole traders have twelve digits and no such code.
        ...(inn.length === 10 && { kpp: '007001001' }),
        ogrn: `100${inn}`,
        ogrn_date: Date.UTC(2019, 2, 1),
        name: { full_with_opf: name },
        ...(address && { address: { value: address } }),
        ...(head && { management: { name: head } }),
      },
    }))
}
