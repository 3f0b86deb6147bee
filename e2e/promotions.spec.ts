/*
 * Follows promotions and their coupons between the owner's pages and the terminal. `promotions` is
 * the address of the page and `api` the path of the requests behind it. The sandbox loses or
 * refuses single answers, hands out coupons and keeps the requests it was sent, so a test can
 * compare what the page shows with what it really asked for. Some tests are for phones alone or
 * for wide screens alone, because the two lists are chosen differently there.
 */
import { expect, test } from './fixtures'

const promotions = '/cafe/1/page/promotions'
const api = '/api/cafe/1/promotion'

test('a promotion is made for one dish and all coffee, and the till takes its coupon for these', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', promotions)
  if (isPhone) await page.getByRole('button', { name: 'Акции' }).click()
  await page.getByRole('button', { name: 'Добавить' }).click()
  await page.getByLabel('Наименование', { exact: true }).fill('Завтрак')
  await page.getByText('Бессрочно').click()
  await page.getByRole('tab', { name: 'Список вхождения' }).click()
  await page.getByLabel('Размер скидки').fill('25')
  await page.getByText('Все позиции').click()
  await page.getByRole('button', { name: 'Напитки' }).click()
  // The label ticks the folder as a whole, while the buttons only open folders on the way down.
  // Coffee is thus chosen as a folder, and the cheese plate below as a single dish.
  await page.getByRole('treeitem', { name: 'Кофе' }).locator('label').click()
  await page.getByRole('button', { name: 'Кухня' }).click()
  await page.getByRole('button', { name: 'Закуски' }).click()
  await page.getByRole('button', { name: 'Сырная тарелка' }).click()

  // The answer is lost, though the promotion was made: it is looked for, and no second one follows.
  await sandbox.tell('next', { method: 'POST', path: `${api}/add`, after: true, status: 0 })
  await page.getByRole('button', { name: 'Сохранить' }).click()
  const question = page.getByRole('dialog')
  // The discount is repeated in a question before anything is sent, so the lost answer arranged
  // above meets the press inside the dialog.
  await expect(question).toContainText('25 %')
  await question.getByRole('button', { name: 'Сохранить' }).click()
  await expect(question).toHaveCount(0)
  // `toMatchObject` wants arrays of equal length, so this also proves that exactly one request was
  // sent. The dish goes by its price id, the coffee by the id of its folder.
  expect(await sandbox.sentTo(`${api}/add`)).toMatchObject([
    { body: { promotionPriceIds: { 5: '114' }, promotionFolderIds: { 0: '4' } } },
  ])

  await expect(page.getByRole('switch', { name: 'Завтрак', exact: true })).toHaveCount(1)
  await page.getByRole('switch', { name: 'Завтрак', exact: true }).click()
  // The request leaves some time after the click, so it is polled for.
  await expect.poll(() => sandbox.sentTo(`${api}/activate`)).toHaveLength(1)

  // Promotion 4 is the one made above. Adding another before it in this test would shift the
  // coupon to the wrong one.
  await sandbox.tell('coupon', { cafeId: 1, clientId: 502, promotionId: 4 })
  await page.goto('/#/cafe/1/terminal/departament/1/tile/2?tab=coupons')
  await page.getByRole('button', { name: /TM709/ }).click()
  // One choice is the cheese plate, the others are what lies in the coffee folder: the folder is
  // spread out into its dishes here.
  await expect(page.getByRole('radio')).toHaveCount(6)
  await page.getByText('Сырная тарелка').click()
  // 490 less a quarter.
  await page.getByRole('button', { name: 'Списать · 367,50 ₽' }).click()
  // A coupon that has been used leaves the table's list. Its own page still opens and shows the
  // dish with both prices.
  await expect(page.getByRole('button', { name: /TM709/ })).toHaveCount(0)

  await page.goto(`/#${promotions}/details/TM709`)
  await expect(page.getByText('#1254')).toBeVisible()
  await expect(page.getByText('Сырная тарелка · 490,00 ₽ · 367,50 ₽')).toBeVisible()
})

test('what the server refuses leaves switch, promotion and coupon as they were', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  // Arranges one refusal for a path below `api`. It has to be called right before the action it is
  // meant for, as the answer after it is an ordinary one again.
  const refuse = (path: string) =>
    sandbox.tell('next', { method: 'POST', path: api + path, status: 409, message: 'Отказ' })
  await enter('owner', promotions)
  if (isPhone) await page.getByRole('button', { name: 'Акции' }).click()
  const dessert = page.getByRole('switch', { name: 'Десерт со скидкой' })

  await dessert.click()
  await page.getByRole('dialog').getByRole('button', { name: 'Отмена' }).click()
  // Cancelling has to leave the switch on and send nothing. The refusal is arranged only after
  // this, so it can't be spent here.
  await expect(dessert).toBeChecked()
  expect(await sandbox.sentTo(`${api}/activate`)).toHaveLength(0)

  await refuse('/activate')
  await dessert.click()
  await page.getByRole('dialog').getByRole('button', { name: 'Деактивировать' }).click()
  await expect(page.getByText('Отказ')).toBeVisible()
  // The switch may not run ahead of the server: after the refusal it still shows the promotion as
  // active.
  await expect(dessert).toBeChecked()

  // Clients hold coupons of it.
  await page.getByText('Десерт со скидкой').click()
  await page.getByRole('button', { name: 'Удалить акцию' }).click()
  // Unlike for the switch, no refusal is arranged for this one.
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  await expect(page.getByText('есть несписанные купоны')).toBeVisible()
  await page.getByRole('dialog').getByRole('button', { name: 'Отмена' }).click()
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByLabel('Описание').fill('К любому кофе')
  // Ticked by mistake: the last day is still there.
  await page.getByText('Бессрочно').click()
  await page.getByText('Бессрочно').click()
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // The end of the pattern matters: the address of a single promotion or coupon goes on after
  // `promotions` and wouldn't match.
  await expect(page).toHaveURL(/promotions$/)
  await page.reload()
  if (isPhone) await page.getByRole('button', { name: 'Акции' }).click()
  await page.getByText('Десерт со скидкой').click()
  await expect(page.getByText('К любому кофе')).toBeVisible()

  await page.goto(`/#${promotions}/details/TM702`)
  await page.getByText('Мороженое').click()
  await page.getByRole('button', { name: 'Списать' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Списать' }).click()
  await expect(page.getByText('Купон списан')).toBeVisible()
  // 190 less 30 % is 133: the discount takes off 57.
  await expect(page.getByText('Мороженое · 190,00 ₽ · 133,00 ₽')).toBeVisible()
  // With the button gone, the same coupon can't be written off a second time from this page.
  await expect(page.getByRole('button', { name: 'Списать' })).toHaveCount(0)
})

test('a new promotion is asked for before it is given up, and read without being sent', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', promotions)
  if (isPhone) await page.getByRole('button', { name: 'Акции' }).click()
  await page.getByRole('button', { name: 'Добавить' }).click()
  await page.getByRole('tab', { name: 'Список вхождения' }).click()
  await page.getByText('Все позиции').click()
  // The new promotion has been changed, so the way back first opens a question, and only its
  // answer leaves the form.
  await page.goBack()
  await page.getByRole('dialog').getByRole('button', { name: 'Уйти' }).click()

  await page.getByText('Завтраки').click()
  await page.getByRole('tab', { name: 'Список вхождения' }).click()
  await expect(page.getByText('Размер скидки')).toBeVisible()
  // Here nothing was changed, only another tab was looked at. The way back leads straight to the
  // list, without a question and without an update.
  await page.goBack()
  await expect(page.getByText('Завтраки')).toBeVisible()
  expect(await sandbox.sentTo(`${api}/update`)).toHaveLength(0)
})

test('a turned phone keeps showing the coupons, also after a look at one', async ({
  page,
  enter,
  isPhone,
}) => {
  test.skip(!isPhone)
  await enter('owner', promotions)
  await page.getByRole('button', { name: 'Купоны' }).click()
  const coupon = page.getByRole('row', { name: /TM702/ })
  await coupon.click()
  await expect(page).toHaveURL(/details\/TM702$/)
  await page.goBack()
  await expect(coupon).toBeVisible()
  const { width, height } = page.viewportSize()!
  // Exchanging width and height stands for turning the phone. Lying, it shows both lists as tabs,
  // and the coupons have to be the selected one; upright again, there are no tabs at all.
  await page.setViewportSize({ width: height, height: width })
  await expect(page.getByRole('tab', { name: 'Купоны', selected: true })).toBeVisible()
  await expect(coupon).toBeVisible()
  await page.setViewportSize({ width, height })
  await expect(page.getByRole('tab')).toHaveCount(0)
  await expect(coupon).toBeVisible()
})

test('from the coupons the menu leads back to the promotions', async ({ page, enter, isPhone }) => {
  test.skip(isPhone, 'a phone begins with the choice of the lists')
  await enter('owner', `${promotions}?activeTab=1`)
  await expect(page.getByRole('row', { name: /TM702/ })).toBeVisible()
  // Both lists live on one page and differ by the query, so the link has to change the list
  // without leaving the page.
  await page.getByRole('link', { name: 'Акции', exact: true }).click()
  await expect(page.getByRole('row', { name: /Завтраки/ })).toBeVisible()
})

test('a coupon for one tea is good for that tea alone, and on its last day', async ({
  page,
  enter,
  request,
  sandbox,
}) => {
  const data = { email: 'owner@example.com', password: 'sandbox1' }
  const { accessToken } = await (await request.post('/api/auth/login', { data })).json()
  // Other clients name the folders that lead there as well.
  const multipart = {
    name: 'Чай за полцены',
    dateStart: '2027-03-01',
    dateEnd: '2027-03-05',
    discountAmount: '50',
    isActive: 'true',
    'promotionPriceIds[0]': '101',
    'promotionFolderIds[0]': '2',
    'promotionFolderIds[1]': '3',
  }
  const headers = { Authorization: `Bearer ${accessToken}` }
  // The tea is named together with folders 2 and 3. If these counted as chosen whole, the green
  // tea would be listed on the coupon's page and the terminal would offer more than one choice.
  expect(await request.post(`${api}/add`, { headers, multipart })).toBeOK()
  await sandbox.tell('coupon', { cafeId: 1, clientId: 502, promotionId: 4 })

  await enter('owner', `${promotions}/details/TM709`)
  await expect(page.getByText('Чай чёрный')).toBeVisible()
  await expect(page.getByText('Чай зелёный')).toHaveCount(0)
  await page.goto('/#/cafe/1/terminal/departament/1/tile/2?tab=coupons')
  await page.getByRole('button', { name: /TM709/ }).click()
  await expect(page.getByRole('radio')).toHaveCount(1)
  // Half of 320 is taken off, which leaves 160.
  await page.getByRole('button', { name: 'Списать · 160,00 ₽' }).click()
  await expect(page.getByRole('button', { name: /TM709/ })).toHaveCount(0)
})
