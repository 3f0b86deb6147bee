/*
 * Drives the campaign and guest analysis pages as the owner, against a sandbox server that can be
 * told how to behave. `sandbox.tell('next', …)` settles the fate of one coming request to a path,
 * so it has to stand before the click that sends it. `sandbox.sentTo` then gives the requests that
 * reached a path, which shows what the screen alone can't. The expected dates take March 2027 for
 * the current month.
 */
import { expect, test } from './fixtures'

test('a campaign is kept through a refusal, compared with the others and offered for clients', async ({
  page,
  enter,
  sandbox,
}) => {
  const create = '/api/cafe/1/analysis/conversion/created'
  await enter('owner', '/cafe/1/page/analysis/cohort')
  await expect(page.getByRole('row', { name: /Листовки у парка/ })).toBeVisible()
  await page.getByRole('button', { name: 'Добавить' }).click()
  await page.getByLabel('Название кампании').fill('Радио')
  await page.getByLabel('Дата начала').fill('2027-03-01')
  await page.getByLabel('Бюджет (₽)').fill('15 000')

  // The order holds for one request: the first save gets 409, the second goes through with 200.
  await sandbox.tell('next', { method: 'POST', path: create, status: 409, message: 'Занято' })
  // Nobody can change it later: the question says how it was read.
  const question = page.getByRole('dialog')
  // The form and its question both have a button «Сохранить», so the second press is looked for
  // inside the dialog. Waiting until the dialog is gone matters as well: it shows «15 000,00 ₽»
  // too, and a later search for that sum could find it there instead of on the campaign's page.
  async function save() {
    await page.getByRole('button', { name: 'Сохранить' }).click()
    await expect(question).toContainText('15 000,00 ₽')
    await question.getByRole('button', { name: 'Сохранить' }).click()
    await expect(question).toHaveCount(0)
  }
  await save()
  await expect(page.getByText('Занято')).toBeVisible()
  await expect(page.getByLabel('Название кампании')).toHaveValue('Радио')
  await save()
  await expect(page.getByText('15 000,00 ₽')).toBeVisible()
  // «15 000» is typed with a space and must go out as the number 15000. The array has to match in
  // length, so a third request would fail the test.
  const body = { date_start: '2027-03-01', duration: 0, budget: 15_000 }
  expect(await sandbox.sentTo(create)).toMatchObject([{ status: 409 }, { body, status: 200 }])

  // The form is done with: a step back leads to the list, a reload stays with the campaign.
  await page.reload()
  await expect(page.getByText('01.03.2027')).toBeVisible()
  await page.goBack()
  await expect(page.getByRole('row', { name: /Радио\s*03\.2027/ })).toBeVisible()

  await page.goto('/#/cafe/1/page/clients/edit/')
  await page.getByRole('combobox', { name: 'Рекламная кампания' }).click()
  await expect(page.getByRole('option', { name: 'Радио' })).toBeVisible()
})

test('campaigns are compared by the days of a period; a refused one leaves the former', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'phones compare all time')
  const cohort = '/api/cafe/1/analysis/cohort'
  await enter('owner', '/cafe/1/page/analysis/cohort')
  // February has a column only while all time is compared, so its presence tells whether a period
  // is in force.
  const all = page.getByRole('columnheader', { name: '02.2027' })
  await expect(all).toBeVisible()

  const period = page.getByRole('textbox', { name: 'Период' })
  const choose = async (mode: string) => {
    await period.click()
    await page.getByRole('button', { name: mode }).click()
    await page.getByRole('button', { name: 'Применить' }).click()
  }
  await choose('за этот месяц')
  await expect(page.getByRole('columnheader', { name: '03.2027' })).toBeVisible()
  await expect(all).toHaveCount(0)
  await page.getByRole('row', { name: /Листовки у парка/ }).click()
  await page.getByRole('main').getByRole('link', { name: 'Когортный анализ' }).click()
  // The way into a campaign and back by the link must not lose the period.
  await expect(period).toHaveValue('01.03.2027 - 31.03.2027')
  await expect(all).toHaveCount(0)

  await sandbox.tell('next', { method: 'POST', path: cohort, status: 500, message: 'Сбой' })
  await choose('за эту неделю')
  await expect(page.getByText('Сбой')).toBeVisible()
  await expect(period).toHaveValue('01.03.2027 - 31.03.2027')
  // In order: all time with empty bounds, the month, the month again on the return from the
  // campaign, and the refused week. 1 March 2027 is a Monday, so that week runs to the 7th.
  expect((await sandbox.sentTo(cohort)).map(({ body }) => body)).toEqual([
    { from: '', to: '' },
    { from: '2027-03-01', to: '2027-03-31' },
    { from: '2027-03-01', to: '2027-03-31' },
    { from: '2027-03-01', to: '2027-03-07' },
  ])
})

test('the best client is found and opened from the RFM analysis', async ({ page, enter }) => {
  await enter('owner', '/cafe/1/page/analysis/rfm')
  await page.getByRole('link', { name: 'Егоров Максим Сергеевич' }).click()
  await expect(page).toHaveURL(/clients\/read\?extend=502/)
})

test('whoever steps back before the answer stays in the list, which gets the campaign', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', '/cafe/1/page/analysis/cohort')
  await page.getByRole('button', { name: 'Добавить' }).click()
  await page.getByLabel('Название кампании').fill('Радио')
  // The list is still being read when the new campaign has it read, too.
  const slow = { method: 'POST', path: '/api/cafe/1/analysis/conversion/created', delay: 700 }
  await sandbox.tell('next', slow)
  // Saving is answered after 0.7 seconds and the list after 1.5, so the campaign is finished while
  // the list is still on its way.
  await sandbox.tell('next', { ...slow, path: '/api/cafe/1/analysis/cohort', delay: 1500 })
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Сохранить' }).click()
  await page.goBack()
  await expect(page.getByRole('row', { name: /Радио/ })).toBeVisible()
  // The late answer must not pull the user away to the new campaign's page.
  await expect(page).toHaveURL(/analysis\/cohort$/)
})

test('a window that narrows to a phone, which offers no period, shows all time', async ({
  page,
  enter,
  isPhone,
}) => {
  test.skip(isPhone, 'begins with a wide window')
  await enter('owner', '/cafe/1/page/analysis/cohort')
  await page.getByRole('textbox', { name: 'Период' }).click()
  await page.getByRole('button', { name: 'за этот месяц' }).click()
  await page.getByRole('button', { name: 'Применить' }).click()
  const former = page.getByRole('columnheader', { name: '02.2027' })
  // The period has to be in force before the window narrows, or February's return would prove
  // nothing.
  await expect(former).toHaveCount(0)
  await page.setViewportSize({ width: 390, height: 844 })
  await expect(former).toBeVisible()
})
