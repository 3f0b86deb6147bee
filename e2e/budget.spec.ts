/*
 * Moves money between the cafe's accounts and follows each sum from the form to the balance, the
 * request and the history. `block` finds one of the page's forms by its heading and works its
 * fields, while `held` reads an account's sum from the balance block. The sums build on one
 * another within a test, so a booking that is made twice or not at all shows up in the next
 * balance.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const budget = '/api/cafe/1/budget'

/** The form of a block, by its heading. */
function block(page: Page, heading: string) {
  // Several forms share labels such as «Сумма», so every field is looked for inside the form with
  // this heading.
  const form = page
    .locator('form')
    .filter({ has: page.getByRole('heading', { name: heading, exact: true }) })
  return {
    form,
    amount: form.getByLabel('Сумма'),
    choose: async (field: string, option: string) => {
      await form.getByRole('combobox', { name: field }).click()
      // The option is sought in the whole page, not in the form: an opened list needn't lie within
      // the form it belongs to.
      await page.getByRole('option', { name: option, exact: true }).click()
    },
    press: (button: string) => form.getByRole('button', { name: button }).click(),
  }
}

/** What the balance block shows for an account, or for all of them. */
const held = (page: Page, name: string) =>
  page.locator('dl > div').filter({ hasText: name }).locator('dd').first()

test('money moves once though its answer is lost, and a refusal keeps what was typed', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/finance/budgets')
  await expect(held(page, 'Текущий баланс')).toHaveText(/^238\s676,00/)
  const { form, amount, choose, press } = block(page, 'Переместить денежные средства')
  await choose('Со счета', 'Сейф')
  await form.getByRole('combobox', { name: 'На счет' }).click()
  // The account the money comes from is not offered as its destination.
  await expect(page.getByRole('option', { name: 'Сейф' })).toHaveCount(0)
  await page.getByRole('option', { name: 'Касса', exact: true }).click()
  // One kopeck more than the 60 000 the safe holds: the smallest sum that has to be refused.
  await amount.fill('60000,01')
  await press('Переместить')
  await expect(page.getByText('На счёте недостаточно средств')).toBeVisible()
  await expect(amount).toHaveValue('60000,01')

  // The English thousand would be cut down to 1,23.
  await amount.fill('1,234')
  await press('Переместить')
  await expect(amount).toHaveAttribute('aria-invalid', 'true')

  await amount.fill('573,5')
  const lost = { method: 'POST', path: `${budget}/transfer/add`, after: true, status: 0 }
  // The transfer is carried out and only its answer is lost. The page has to learn of the success
  // by itself and report it without a word about the connection.
  await sandbox.tell('next', lost)
  await press('Переместить')
  await expect(page.getByText('Операция прошла успешно')).toBeVisible()
  await expect(page.getByText('Нет соединения')).toHaveCount(0)
  await expect(amount).toHaveValue('')
  // 60 000 - 573.50 = 59 426.50; a transfer sent twice would leave 58 853.
  await expect(held(page, 'Сейф')).toHaveText(/^59\s426,50/)
  // Two requests in all: the refused one and the one whose answer was lost. «1,234» was stopped in
  // the form and never left the page.
  expect(await sandbox.sentTo(`${budget}/transfer/add`)).toMatchObject([
    { status: 422 },
    { body: { fromFinanceId: 3, toFinanceId: 1, amount: 573.5 }, status: 0 },
  ])

  // What is deleted again holds nobody back.
  await amount.fill('5')
  // An emptied field counts as untouched, so the way to the history must open without a question
  // about unsaved input.
  await amount.fill('')
  if (isPhone) await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'История перемещений' }).click()
  await expect(page.getByRole('row', { name: /573,50/ })).toHaveCount(1)
})

test('a salary and an income under a new item are booked, found and taken back', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/page/finance/budgets')
  const expense = block(page, 'Расходы')
  await expense.choose('Статья расхода', 'Зарплата')
  await expense.choose('Выберите сотрудника', 'Белов И. А.')
  await expense.choose('Откуда списать', 'Сейф')
  await expense.amount.fill('100')
  // Its history names the account first, and nobody has heard of it.
  const add = { method: 'POST', path: `${budget}/payment/add`, after: true, status: 0 }
  await sandbox.tell('next', add)
  await expense.press('Списать')
  // 60 000 - 100 = 59 900, although the answer to the payment was lost.
  await expect(held(page, 'Сейф')).toHaveText(/^59\s900,00/)
  await expect(expense.amount).toHaveValue('')

  const income = block(page, 'Доходы')
  // This option asks for a new item and brings up a text field with the same label, in which the
  // item is named.
  await income.choose('Статья дохода', 'Новая статья дохода')
  await income.choose('Куда зачисляем', 'Сейф')
  await income.amount.fill('250')
  await income.press('Зачислить')
  // Without a name nothing goes out.
  await income.form.getByLabel('Новая статья дохода').fill('Аренда веранды')
  await income.press('Зачислить')
  // 59 900 + 250 = 60 150: only the second press has booked anything.
  await expect(held(page, 'Сейф')).toHaveText(/^60\s150,00/)
  // Exactly two payments, so the press without a name sent none. The salary carries its worker and
  // no item name; the income names its new item, whose id goes out as `new` on phones and as 0
  // elsewhere.
  expect(await sandbox.sentTo(`${budget}/payment/add`)).toMatchObject([
    { body: { payment: { type: 'exp', budgetNameId: 2, worker: 2, budgetName: '' } } },
    {
      body: {
        payment: {
          type: 'inc',
          budgetNameId: isPhone ? 'new' : 0,
          worker: 0,
          budgetName: 'Аренда веранды',
        },
      },
    },
  ])
  // The new item can be chosen at once, without a reload. The choice is left standing on purpose:
  // it makes the form unfinished, which brings up the question on the way out.
  await income.form.getByRole('combobox', { name: 'Статья дохода' }).click()
  await page.getByRole('option', { name: 'Аренда веранды' }).click()

  if (isPhone) await page.getByRole('button', { name: 'Ещё' }).click()
  await page.getByRole('button', { name: 'История списаний, зачислений' }).click()
  // Something is chosen that isn't booked.
  await page.getByRole('dialog').getByRole('button', { name: 'Уйти' }).click()
  await expect(page.getByRole('row', { name: /Аренда веранды/ })).toBeVisible()
  const salary = page.getByRole('row', { name: /-100,00/ })
  await expect(salary).toContainText(/Зарплата: Белов/)
  await salary.getByRole('button', { name: 'удалить' }).click()
  const dialog = page.getByRole('dialog')
  const order = { method: 'POST', path: `${budget}/payment/delete`, status: 409, message: 'Занято' }
  // The refusal must leave the dialog open, so that the same button can be pressed again.
  await sandbox.tell('next', order)
  await dialog.getByRole('button', { name: 'Да' }).click()
  await expect(page.getByText('Занято')).toBeVisible()
  await dialog.getByRole('button', { name: 'Да' }).click()
  // A payment taken back stays in the history as deleted and loses its button, so it can't be
  // taken back a second time.
  await expect(salary).toContainText('Удалена')
  await expect(salary.getByRole('button')).toHaveCount(0)

  if (isPhone) await page.getByRole('button', { name: 'Назад' }).click()
  else await page.getByRole('main').getByRole('link', { name: 'Бюджет' }).click()
  // 60 150 + 100 = 60 250: the salary has returned to the safe and the income has stayed.
  await expect(held(page, 'Сейф')).toHaveText(/^60\s250,00/)
})
