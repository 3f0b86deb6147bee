/*
 * Takes one new cafe through its first day and checks that money, stock and pay agree at the end.
 * The steps share one state and later ones build on what earlier ones left, so a changed price or
 * quantity shifts sums asserted further down. The function hand wraps a page in short actions: the
 * owner has one set for his page, the waiter another for a till in a separate browser context.
 * Calls to the sandbox arrange what is not done on the pages, such as the coupon and the passing
 * of time.
 */
import type { Page } from '@playwright/test'
import { expect, now, test } from './fixtures'

/** Presses and choices on one device, at the pace of a hand. */
function hand(page: Page) {
  // A plain string also matches as part of a longer name, so several buttons may fit and the first
  // is taken. Callers that need the whole name pass a RegExp with ^ and $.
  const press = async (
    name: string | RegExp,
    within: Page | ReturnType<Page['locator']> = page,
  ) => {
    await within.getByRole('button', { name }).first().click()
  }
  return {
    press,
    fill: (label: string | RegExp, text: string) => page.getByLabel(label).first().fill(text),
    row: (name: string) => page.getByRole('row', { name: new RegExp(name) }).first(),
    tab: (name: string) => page.getByRole('tab', { name }).click(),
    dialog: page.getByRole('dialog'),
    // The field is sought within the given part, but its options on the whole page, so the list is
    // found even if it is drawn outside a dialog.
    async choose(field: string | RegExp, option: string | RegExp, within = page.locator('body')) {
      await within.getByRole('combobox', { name: field }).first().click()
      await page.getByRole('option', { name: option }).first().click()
    },
    // Between two screens only the part after # changes, which does not load the page anew. The
    // heading is what shows that the new screen has come.
    async open(address: string, heading: string) {
      await page.goto(`/#${address}`)
      await expect(page.getByRole('heading', { name: heading }).first()).toBeVisible()
    },
    // Leaves the form open with just the name filled; the caller sets the rest and then calls
    // saved. The kind also picks the ending of the field's label.
    async add(kind: string, name: string) {
      await press('Добавить')
      await press(kind)
      await page.getByLabel(`Название ${kind === 'Папка' ? 'папки' : 'позиции'}`).fill(name)
    },
    // The row in the list is the sign that saving is over, so the next step may move on.
    async saved(name: string) {
      await press('Сохранить')
      await expect(page.getByRole('row', { name: new RegExp(name) }).first()).toBeVisible()
    },
  }
}

test('a venue’s first day: its figures agree from the first supply to the cash flow', async ({
  page,
  browser,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'Prices by time are set up on wide screens')
  // Five minutes, since all the steps run as one test.
  test.setTimeout(300_000)
  const { press, fill, row, tab, dialog, choose, open, add, saved } = hand(page)

  await test.step('a new owner founds a cafe', async () => {
    await sandbox.tell('owner', { userId: 9 })
    await enter('newcomer', '/cafes')
    await press('Добавить')
    await press('Создать ЮЛ')
    await page.getByPlaceholder('Введите ИНН').fill('0070000105')
    await page.keyboard.press('Enter')
    await page.getByText('ООО "Новый двор"').click()
    await press('Сохранить')
    await choose('Юридическое лицо', /Новый двор/)
    await choose('Страна', 'Россия')
    await press('Далее')
    await fill('Название публичное', 'Первая')
    await fill('Название внутреннее', 'Первая, центр')
    await choose('Категория организации', 'Тайм-кафе')
    await fill('Город, улица, дом', 'липовая 7')
    await page
      .getByRole('option', { name: /Липовая/ })
      .first()
      .click()
    await choose('Часовой пояс', /Москва/)
    await fill('Номер телефона 1', '9005550001')
    await press('Сохранить')
    await page.getByRole('link', { name: 'Первая', exact: true }).click()
    await expect(page.getByText('График работы')).toBeVisible()
  })
  // The number is known only once the cafe exists, so it is read from the address that the link
  // led to. The later paths are built on it.
  const cafeId = Number(/cafe\/(\d+)/.exec(page.url())?.[1])
  const office = `/cafe/${cafeId}/page`

  await test.step('he pays in, and may keep his guests’ deposits in the till', async () => {
    await open(`${office}/finance/budgets`, 'Бюджет')
    const incomes = page
      .locator('form')
      .filter({ has: page.getByRole('heading', { name: 'Доходы' }) })
    await choose('Статья дохода', 'Взнос владельца', incomes)
    await choose('Куда зачисляем', 'Касса', incomes)
    // The till's first money: the supply takes 2 000 of it in the next step.
    await incomes.getByLabel('Сумма').fill('10000')
    await press('Зачислить')
    await expect(page.getByText('10 000,00 ₽').first()).toBeVisible()

    await open(`${office}/settings/finance`, 'Настройки финансов')
    await page.getByRole('link', { name: /^Касса/ }).click()
    // The second guest's deposit is later put into this till and spent from it.
    await page.getByText('Использовать для работы с депозитами').click()
    await press('Сохранить')
    await expect(page.getByText('Информация обновлена')).toBeVisible()
  })

  await test.step('twenty packs of tea are bought', async () => {
    await open(`${office}/stock/list`, 'Склад')
    await add('Папка', 'Бар')
    await choose('Статья расхода', 'Закупка товара')
    await choose('Юридическое лицо', /Новый двор/)
    await saved('Бар')
    // The folder is opened first, so that the position is added inside it.
    await row('Бар').click()
    await add('Позиция', 'Заварка')
    await saved('Заварка')

    await open(`${office}/suppliers`, 'Поставщики')
    await press('Добавить')
    await page.getByPlaceholder('Введите ИНН').fill('0070000101')
    await page.keyboard.press('Enter')
    await page.getByText('ООО "Чайный склад"').click()
    await fill('Наименование (псевдоним)', 'Чайный')
    await saved('Чайный')

    await open(`${office}/supply/new`, 'Новая поставка')
    await choose('Поставщик', 'Чайный')
    await choose('Юридическое лицо', /Новый двор/)
    await choose('Откуда списать', /Касса/)
    await choose('Отдел', 'Зал')
    await press('Далее')
    await row('Бар').click()
    await page.getByText('Заварка').click()
    // The index picks the text box in the row. Twenty packs at 100 make the 2 000,00 checked
    // below.
    for (const [at, text] of ['1', '20', '100'].entries()) {
      await row('Заварка').getByRole('textbox').nth(at).fill(text)
    }
    await press('Далее')
    await press('Завершить')
    await expect(page.getByRole('heading', { name: 'Движение товара' })).toBeVisible()
    await expect(row('Поставка')).toContainText('2 000,00 ₽')
  })

  await test.step('tea, dessert and time get their prices', async () => {
    await open(`${office}/menu/list`, 'Прайс')
    await add('Папка', 'Бар')
    await tab('Дополнительно')
    await press('Добавить отдел')
    await page.getByRole('combobox').last().click()
    await page.getByRole('option', { name: 'Зал' }).click()
    await saved('Бар')
    await row('Бар').click()

    await add('Позиция', 'Чай')
    await tab('Цена')
    await fill('Цена, ₽', '300')
    await tab('Списание со склада')
    await page.getByRole('button', { name: 'Бар' }).last().click()
    await page.getByText('Заварка').click()
    // Each tea sold takes one pack from the stock, which the inventory relies on later.
    await page.getByRole('textbox', { name: 'Кол-во' }).fill('1')
    await page.getByRole('combobox').last().click()
    await page.getByRole('option', { name: 'Зал' }).click()
    await saved('Чай')

    await add('Позиция', 'Десерт')
    await tab('Цена')
    await fill('Цена, ₽', '250')
    await saved('Десерт')

    await add('Позиция', 'Время')
    await tab('Цена')
    await page.getByText('За время').click()
    // Time costs 3 a minute, but no more than 270 in all: the 95 minutes spent later would come to
    // 285 and are billed as 270.
    await page.getByRole('textbox', { name: 'Стоп-чек' }).fill('270')
    await page.getByRole('textbox', { name: 'по', exact: true }).fill('600')
    await page.getByRole('textbox', { name: 'По цене' }).fill('3')
    await page.getByRole('combobox', { name: 'За', exact: true }).click()
    await page.getByRole('option', { name: 'Минуты' }).click()
    await saved('Время')
  })

  await test.step('guests get bonuses, a coupon and a deposit', async () => {
    await open(`${office}/loyalty`, 'Программы лояльности')
    await press('Новая программа')
    await fill('Наименование', 'Бонусы')
    await choose('Тип программы', 'Накопительная')
    await fill('%, начисляемый бонусами', '10')
    // These 100 are what the second guest pays with later. The limit of 50 % leaves room for them,
    // as half of his 695 is 347,50.
    await fill('Бонус за регистрацию', '100')
    await fill('max % оплаты бонусами', '50')
    await saved('Бонусы')

    await open(`${office}/promotions`, 'Акции')
    await press('Добавить')
    await page.getByLabel('Наименование', { exact: true }).fill('Сладкое')
    await page.getByText('Бессрочно').click()
    await tab('Список вхождения')
    // Half of the dessert's 250 is the 125,00 that the coupon's button shows at the till.
    await fill('Размер скидки', '50')
    await page.getByText('Все позиции').click()
    await page.getByRole('button', { name: 'Бар', exact: true }).last().click()
    await press('Десерт')
    await press('Сохранить')
    // The first press brings up a dialog, and this one confirms in it.
    await press('Сохранить', dialog)
    const promotion = page.getByRole('switch', { name: 'Сладкое' })
    // A new promotion starts switched off, so it is turned on here, before a coupon relies on it.
    await promotion.click()
    await expect(promotion).toBeChecked()

    await open(`${office}/clients/read`, 'Клиенты')
    // The programs lead to different sums: 5 % off the first guest's bill, bonuses to spend for
    // the second.
    for (const [name, program] of [
      ['Анна', 'Скидка 5 %'],
      ['Борис', 'Бонусы'],
    ] as const) {
      await press('Добавить клиента')
      await page.getByLabel('Имя', { exact: true }).fill(name)
      await choose('Программа лояльности', program)
      await saved(name)
    }
    await row('Борис').click()
    await press('Изменить')
    await choose('Тип операции', 'Пополнение', dialog)
    await choose('Счет', /Касса/, dialog)
    // The label is matched without its first letter, so a capital or a small one fits.
    await dialog.getByLabel(/умма,/).fill('500')
    await press('Изменить', dialog)
    // The ^ keeps a longer sum, such as 1 500,00, from passing for 500,00.
    await expect(page.getByText(/^500,00\s₽/).first()).toBeVisible()
  })

  // A context of its own keeps the waiter's session apart from the owner's. The origin comes from
  // the open page, so that short addresses work at the till too.
  const tillContext = await browser.newContext({ baseURL: new URL(page.url()).origin })
  // The blank between date and time becomes a T and a Z is added, which makes it a moment in UTC.
  // The clock is installed before the till's first page opens, so its scripts start with that
  // time.
  await tillContext.clock.install({ time: `${now.replace(' ', 'T')}Z` })
  const till = await tillContext.newPage()
  const waiter = hand(till)

  await test.step('a waiter is hired, planned for today, and opens his shift', async () => {
    await page.goto('/#/workers/jobs')
    await row('Администратор').click()
    await press('Редактировать')
    await tab('Зарплата')
    await choose('Вид', 'за смену')
    await page.getByRole('textbox', { name: 'Сумма' }).fill('1000')
    const rewards = page.getByRole('switch', { name: 'Вознаграждения от продаж' })
    // isVisible answers at once, without waiting, so the switch is pressed only if it is already
    // there. Filling the sum just before makes sure that the form has come.
    if (await rewards.isVisible()) await rewards.click()
    await press('Добавить условие вознаграждения')
    // From a sum of 0 upwards a tenth of the sales is added to the 1 000 for a shift.
    await fill('При сумме от', '0')
    await fill('Размер', '10')
    await press('Сохранить')
    await expect(page.getByText('Должность успешно обновлена')).toBeVisible()

    await page.goto('/#/workers/list')
    await press('Пригласить сотрудника')
    await choose('Организация', 'Первая')
    await choose('Должность', 'Администратор')
    await fill('Введите email сотрудника', 'waiter@example.com')
    await press('Отправить приглашение')
    await expect(page.getByText('Приглашение отправлено')).toBeVisible()
    // The third argument signs the waiter in on the till's page and leaves the owner's as it is.
    await enter('waiter', '/infopanel/notifications', till)
    await waiter.press('Принять')
    // Waits until the invitation is taken up, since the schedule below needs him among the staff.
    await expect(till.getByRole('button', { name: 'Принять' })).toHaveCount(0)

    await open(`${office}/schedule`, 'График')
    await page.getByRole('button', { name: 'Новая смена: Белов Илья, 05.03' }).click()
    await dialog.getByRole('textbox').nth(0).fill('10:00')
    await dialog.getByRole('textbox').nth(1).fill('22:00')
    await press('Сохранить', dialog)
    await expect(dialog).toHaveCount(0)

    // The owner opens the venue before the waiter opens his shift; in the evening they close in
    // the opposite order.
    await page.goto(`/#/cafe/${cafeId}/terminal`)
    await press('Открыть заведение')
    await expect(page.getByText(/Заведение открыто/)).toBeVisible()
    await till.goto(`/#/cafe/${cafeId}/terminal`)
    await waiter.press(/^Открыть смену$/)
    await till.getByRole('button', { name: 'Зал', exact: true }).click()
  })

  const sell = async (name: string) => {
    await till.getByRole('button', { name }).last().click()
  }
  // The row is found by a part of its text, the button in it by the whole name.
  const guest = (name: string) =>
    waiter.row(name).getByRole('button', { name, exact: true }).first().click()
  const total = (sum: string) => expect(till.getByText(sum).first()).toBeVisible()

  await test.step('a booked guest drinks two teas for 570', async () => {
    await waiter.press(/^Бронирование$/)
    await waiter.choose('Плитка', 'Стол 1')
    await till.getByText('Бар', { exact: true }).first().click()
    await sell('Чай')
    await sell('Чай')
    await waiter.tab('Клиенты')
    await guest('Анна')
    await waiter.press('сохранить')
    const booking = till.locator('.booking__time')
    // The booking is opened twice, first to confirm it and then to seat the guest.
    await booking.click()
    await waiter.press('Подтвердить')
    await expect(till.getByText('Подтвержденные (1)')).toBeVisible()
    await booking.click()
    await waiter.press('Посадить')
    await waiter.press('Рассчитать')
    // Two teas at 300 make 600, and the guest's 5 % takes off 30.
    await total('570,00 ₽')
    await waiter.press('Завершить оплату')
    await expect(till.getByText('Стол 4')).toBeVisible()
  })

  await test.step('another one stays for hours and pays with all he has: 595', async () => {
    // The cafe's id comes from this run, but the other two are written out and have to match the
    // client and the promotion made earlier.
    const coupon = { cafeId, clientId: 562, promotionId: 4 }
    await sandbox.tell('coupon', coupon)
    await till.getByText('Стол 2').click()
    await waiter.tab('Клиенты')
    await guest('Борис')
    await waiter.tab('Прайс')
    await till.getByText('Бар', { exact: true }).first().click()
    await sell('Чай')
    await sell('Время')
    await waiter.tab('Купоны')
    await waiter.press(/^.*TM709/)
    await waiter.press(/Списать · 125,00/)
    // The clock moves on after the time was sold and before the bill is asked for; otherwise there
    // would be no 95 minutes to charge.
    await sandbox.tell('clock', { minutes: 95 })
    await waiter.press('Рассчитать')
    // Tea for 300, time at its limit of 270 and the dessert for 125 make 695.
    await total('695,00 ₽')
    // Bonuses lower the bill itself, from 695 to 595. The deposit only pays a part of it: 595 −
    // 300 leaves the 295 expected from the till.
    await till.getByLabel(/Списать бонусы/).fill('100')
    await till.getByLabel(/^Депозит, Касса:/).fill('300')
    await total('595,00 ₽')
    await expect(till.getByRole('textbox', { name: 'Касса', exact: true })).toHaveValue('295')
    await waiter.press('Завершить оплату')
    await expect(till.getByText('Стол 4')).toBeVisible()
  })

  await test.step('the day is closed, and its report says 1165', async () => {
    await waiter.press('Назад')
    await waiter.press('Закрыть смену')
    await waiter.press('Закрыть смену', waiter.dialog)
    // The waiter's shift has to be closed before the owner closes the venue.
    await expect(till.getByText('Смена не открыта')).toBeVisible()
    // The owner's page was opened before the sales, so it is loaded anew to show the day as it
    // stands.
    await page.reload()
    await press(/^Закрыть$/)
    await dialog.getByRole('button', { name: 'Закрыть' }).last().click()
    await expect(page.getByRole('button', { name: 'Открыть заведение' })).toBeVisible()
    await open(`${office}/shifts/list`, 'Финансы')
    // The two bills, 570 and 595. The deposit that was spent counts as sales, the bonuses do not.
    await expect(row('05.03.2027')).toContainText('1 165,00 ₽')
  })
  // Nothing built on the till's page, such as waiter or sell, can be used after this.
  await tillContext.close()

  await test.step('one pack of the seventeen left is missing', async () => {
    await open(`${office}/inventory`, 'Инвентаризация')
    await press('Новая инвентаризация')
    await fill('Название инвентаризации', 'После первого дня')
    await choose('Отдел', 'Зал')
    await press('Далее')
    await expect(page.getByRole('treeitem', { name: 'Бар' })).toBeVisible()
    await press('Далее')
    // Twenty packs bought less three teas, two for the first guest and one for the second.
    await expect(row('Заварка')).toContainText('17')
    await page.getByRole('textbox', { name: 'Кол-во факт: Заварка' }).fill('16')
    await press('Завершить')
    await press('Завершить', dialog)
    await expect(page.getByText('Завершена', { exact: true })).toBeVisible()
    await open(`${office}/stock/list`, 'Склад')
    await row('Бар').click()
    // Finishing puts the counted 16 in place of the 17 on the books.
    await expect(row('Заварка')).toContainText('16 шт')
  })

  await test.step('the waiter gets 1000 for his shift and a tenth of his sales', async () => {
    await page.goto('/#/workers/salary')
    // A tenth of the 1 165 sold is 116,50; with 1 000 for the shift it makes the 1 116,50 paid
    // below.
    await expect(row('Белов')).toContainText('116,50 ₽')
    await row('Белов').click()
    await press('Выплата / Штраф')
    await fill('Сумма', '1116,5')
    // Paid from the same till, so the wages show up in its balance too.
    await choose('Источник списания', /^Касса/)
    await page.getByText('Провести операцию').click()
    await expect(page.getByText('Платеж отправлен')).toBeVisible()
  })

  await test.step('what came in and went out is what the till holds now', async () => {
    await open(`${office}/odds`, 'Финансы')
    for (const [name, sum] of [
      ['Продажи', '1 165,00 ₽'],
      ['Взнос владельца', '10 000,00 ₽'],
      ['Поставки товара', '2 000,00 ₽'],
      ['Заработная плата', '1 116,50 ₽'],
    ] as const) {
      await expect(row(name)).toContainText(sum)
    }
    // The label and its sum share a parent, hence the step up. Coming in, 1 165 + 10 000 = 11 165;
    // less 2 000 and 1 116,50 that leaves 8 048,50.
    await expect(page.getByText(/^Сальдо/).locator('..')).toContainText('8 048,50 ₽')
    // The rest of a deposit is the guest's: it lies in the till, but nobody has earned it yet.
    await open(`${office}/clients/read`, 'Клиенты')
    await row('Борис').click()
    // Of the 500 put in, 300 went on the bill.
    await expect(page.getByText(/^200,00\s₽/).first()).toBeVisible()
    await open(`${office}/finance/budgets`, 'Бюджет')
    // The balance of 8 048,50 and the guest's 200 lie in the till together.
    await expect(page.getByText('8 248,50 ₽').first()).toBeVisible()
  })
})
