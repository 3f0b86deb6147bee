/*
 * Edits the loyalty programs of cafe 1 in a browser and checks what the page shows, often together
 * with the bodies that reached the server. Creating and changing a program go through the same
 * path, `add`, so a test tells them apart by the body. `sandbox.tell('next', …)` prescribes the
 * answer to one coming request and has to be called before the press that sends it. What
 * `sandbox.sentTo` returns is in the order of sending and includes refused attempts.
 */
import { expect, test } from './fixtures'

const add = '/api/cafe/1/loyalty/add'

test('a step typed last is kept through a refusal, and the till goes by its sum', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/loyalty')
  await page.getByRole('row', { name: /Скидка по сумме/ }).click()
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByLabel('Наименование').fill('Другая')
  // Leaving the form by either button drops the draft, so the new name must be nowhere on the card
  // afterwards.
  await page.getByRole('button', { name: isPhone ? 'Назад' : 'Отмена' }).click()
  await expect(page.getByText('Другая')).toHaveCount(0)

  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('button', { name: 'Добавить условие перехода' }).click()
  // Two steps are there already, so the added row has index 2. It gets the lowest sum although it
  // is typed last, which makes the order in the sent body worth checking.
  await page.getByLabel('При сумме от').nth(2).fill('0')
  const save = page.getByRole('button', { name: 'Сохранить' })
  // A sum without a percent is not a finished step, so saving stays off until the percent is typed
  // as well.
  await expect(save).toBeDisabled()
  await page.getByLabel('Размер скидки, %').nth(2).fill('100,01')
  await expect(page.getByText('Макс. значение: 100')).toBeVisible()
  await page.getByLabel('Размер скидки, %').nth(2).fill('3')
  await page.getByLabel('Размер скидки, %').nth(1).fill('12')
  // Only the first save meets this 409. The second press goes through, which is why the body
  // looked at below is `sent[1]`.
  await sandbox.tell('next', { method: 'POST', path: add, status: 409, message: 'Занято' })
  await save.click()
  await expect(page.getByText('Занято')).toBeVisible()
  await expect(page.getByLabel('При сумме от')).toHaveCount(3)
  await save.click()
  await expect(page.getByText('Программа лояльности успешно обновлена')).toBeVisible()
  const sent = (await sandbox.sentTo(add)) as { body: { discountConditions: object[] } }[]
  // The steps go out sorted by sum: the row typed third (0) comes first, and the 12 typed into row
  // 1 belongs to 6000. `toMatchObject` also compares the length of an array, so a fourth step
  // would fail here.
  expect(sent[1]?.body.discountConditions).toMatchObject([
    { purschaseAt: 0, percent: 3 },
    { purschaseAt: 3000, percent: 5 },
    { purschaseAt: 6000, percent: 12 },
  ])

  // The guest there has bought for more than 6000.
  await page.goto('/#/cafe/1/terminal/departament/1/tile/2')
  if (isPhone) await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'Рассчитать' }).click()
  // More than 6000 bought reaches the highest step, the one just raised to 12, so the till already
  // reckons with the saved program.
  await expect(page.getByText('12 % от чека')).toBeVisible()
})

test('the default changes with the answer; it can not be removed, others can', async ({
  page,
  enter,
  sandbox,
}) => {
  const path = '/api/cafe/1/loyalty/default'
  await enter('owner', '/cafe/1/page/loyalty')
  const choice = (name: string) => page.getByRole('radio', { name: `По умолчанию: ${name}` })
  await sandbox.tell('next', { method: 'POST', path, status: 409, message: 'Занято' })
  // `force` skips Playwright's check that the radio itself would receive the click, so something
  // drawn over it doesn't stop the test.
  await choice('Скидка 10 %').click({ force: true })
  await expect(page.getByText('Занято')).toBeVisible()
  // After the refusal the former default has to be the checked one again, or the page would show a
  // choice the server doesn't have.
  await expect(choice('Бонусы 5 %')).toBeChecked()
  await expect(choice('Скидка 10 %')).not.toBeChecked()
  await choice('Скидка 10 %').click({ force: true })
  await expect(choice('Скидка 10 %')).toBeChecked()
  await expect(choice('Бонусы 5 %')).not.toBeChecked()

  const remove = page.getByRole('button', { name: 'Удалить программу' })
  await page.getByRole('row', { name: /Скидка 10 %/ }).click()
  // Waiting for the card's text comes first, because a count of 0 would also hold on a page that
  // isn't drawn yet.
  await expect(page.getByText('Фиксированная')).toBeVisible()
  await expect(remove).toHaveCount(0)
  await page.goBack()
  await page.getByRole('row', { name: /Бонусы 5 %/ }).click()
  await remove.click()
  // The search is kept to the dialog: names match by part, so «Удалить» would also find «Удалить
  // программу» on the card behind it.
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  await expect(page.getByRole('row', { name: /Скидка 10 %/ })).toBeVisible()
  await expect(page.getByRole('row', { name: /Бонусы 5 %/ })).toHaveCount(0)
})

test('a program is made once while the line is down; what was typed since is for its card', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', '/cafe/1/page/loyalty')
  await page.getByRole('button', { name: 'Новая программа' }).click()
  await page.getByLabel('Наименование').fill('Соседи')
  await page.getByLabel('Размер скидки, %').fill('7')
  // The program is stored and only then the answer is dropped, so the page can't tell this from a
  // request that never arrived.
  await sandbox.tell('next', { method: 'POST', path: add, after: true, status: 0 })
  // From the lost answer on nobody can look, either.
  const list = '**/api/cafe/1/loyalty'
  let looks = 0
  // `looks++` gives 0 for the first request, which passes, and 1 or more for later ones, which are
  // cut off. The pattern ends with `loyalty`, so posts to `add` aren't caught.
  await page.route(list, (road) => (looks++ ? road.abort() : road.continue()))
  const save = page.getByRole('button', { name: 'Сохранить' })
  await save.click()
  await expect(page.getByText('Нет соединения')).toBeVisible()
  await page.unroute(list)
  await page.getByLabel('Размер скидки, %').fill('7,5')
  await save.click()
  // With the line back, the second press finds the program that was made and opens its card
  // instead of making another. The 7,5 isn't stored by that; it waits in the field for the third
  // press.
  await expect(page.getByText('Прошлый раз всё же получилось: Соседи')).toBeVisible()
  await expect(page).toHaveURL(/loyalty\/detail\/\d+$/)
  await expect(page.getByLabel('Размер скидки, %')).toHaveValue('7,5')
  await save.click()
  await expect(page.getByText('7,5%')).toBeVisible()
  await page.reload()
  await expect(page.getByText('7,5%')).toBeVisible()
  // Three presses make two posts: the creation with id 0 and 7, then the change to 7.5. The press
  // between them posted nothing.
  expect(await sandbox.sentTo(add)).toMatchObject([
    { body: { id: 0, discount: 7 } },
    { body: { discount: 7.5 } },
  ])
  await page.goBack()
  await expect(page.getByRole('row', { name: /Соседи/ })).toHaveCount(1)
})

test('two steps from one sum, typed in two windows, are not both stored', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', '/cafe/1/page/loyalty/detail/3')
  const other = await page.context().newPage()
  // Both windows load the program before either saves, so the second one works on a state that is
  // outdated by the time it is saved.
  await enter('owner', '/cafe/1/page/loyalty/detail/3', other)
  for (const [window, percent] of [
    [page, '15'],
    [other, '25'],
  ] as const) {
    await window.getByRole('button', { name: 'Редактировать' }).click()
    await window.getByRole('button', { name: 'Добавить условие перехода' }).click()
    await window.getByLabel('При сумме от').last().fill('9000')
    await window.getByLabel('Размер скидки, %').last().fill(percent)
  }
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Программа лояльности успешно обновлена')).toBeVisible()
  await other.getByRole('button', { name: 'Сохранить' }).click()
  await expect(other.getByText('С тем, что изменил кто-то ещё')).toBeVisible()
  // Two stored steps, the own 9000 and the other window's 9000 make 4 rows. The clash is found
  // before anything is posted, hence the single request below.
  await expect(other.getByLabel('При сумме от')).toHaveCount(4)
  expect(await sandbox.sentTo(add)).toHaveLength(1)
})

test('a double press leaves out or removes one thing, not the next one too', async ({
  page,
  enter,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/loyalty/detail/3')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  // When the first row goes, the next one moves up under the pointer. If the second click counted,
  // 0 of the 2 steps would be left instead of 1.
  await page.locator('form').getByRole('button', { name: 'Удалить' }).first().dblclick()
  await expect(page.getByLabel('При сумме от')).toHaveCount(1)
  if (isPhone) return

  await page.getByRole('tab', { name: 'Список исключений' }).click()
  await page.getByText('Кухня').dblclick()
  await page.getByRole('button', { name: 'Добавить: Горячее' }).dblclick()
  await page.getByText('Закуски').dblclick()
  await page.getByText('Сырная тарелка').dblclick()
  await expect(page.getByRole('listitem').filter({ hasText: 'Горячее' })).toBeVisible()
  await expect(page.getByRole('listitem').filter({ hasText: 'Сырная тарелка' })).toBeVisible()
})

test('a step typed out of order stays where it is while a button is pressed, also in Safari', async ({
  page,
  enter,
  sandbox,
}) => {
  // There a press takes the focus from a field, and gives it to no button.
  await page.addInitScript(() =>
    document.addEventListener('mousedown', (event) => {
      // Other presses keep their usual effect on the focus. The script is registered before
      // `enter`, since it runs only in documents created after that.
      if (!(event.target as Element).closest('button')) return
      event.preventDefault()
      ;(document.activeElement as HTMLElement).blur()
    }),
  )
  await enter('owner', '/cafe/1/page/loyalty/detail/3')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  await page.getByRole('button', { name: 'Добавить условие перехода' }).click()
  await page.getByLabel('Размер скидки, %').last().fill('3')
  // Sorted by sum, this row would jump from the end to the top as soon as the field loses the
  // focus.
  await page.getByLabel('При сумме от').last().fill('100')
  // The second row is 6000 as long as the order is 3000, 6000, 100. Had the rows been sorted by
  // the press, it would be 3000, and the body below would hold 100 and 6000.
  await page.locator('form').getByRole('button', { name: 'Удалить' }).nth(1).click()
  await expect(page.getByLabel('При сумме от')).toHaveCount(2)
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await expect(page.getByText('Программа лояльности успешно обновлена')).toBeVisible()
  expect(await sandbox.sentTo(add)).toMatchObject([
    { body: { discountConditions: [{ purschaseAt: 100 }, { purschaseAt: 3000 }] } },
  ])
})
