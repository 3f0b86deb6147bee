/*
 * The tests plan, remove and drag shifts on a café's schedule, and check that who may only read it
 * gets no means to change it. A refusal is put into the sandbox just before the save or the drag
 * that should meet it, and the same action is then repeated and accepted. Sent requests are
 * counted to tell a move that the page itself turned down from one that the server refused.
 */
import { expect, test } from './fixtures'

const path = '/api/cafe/1/schedule'

test('a shift is planned past midnight, kept through a refusal, and removed', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', '/cafe/1/page/schedule')
  // Friday the fifth is no working day of the administrator.
  const row = page.locator('.employee', { hasText: 'Крылов Денис' })
  await row.getByRole('button', { name: 'Новая смена: Крылов Денис, 05.03' }).click()
  const form = page.getByRole('dialog', { name: 'Новая смена' })
  await expect(form.getByText('05.03')).toBeVisible()
  // A single letter would be found inside many other labels, so the match has to be exact.
  await form.getByLabel('с', { exact: true }).fill('22:00')
  await form.getByLabel('по', { exact: true }).fill('06:00')

  const refusal = { method: 'POST', path: `${path}/update`, status: 409, message: 'Занято' }
  await sandbox.tell('next', refusal)
  const save = form.getByRole('button', { name: 'Сохранить' })
  await save.click()
  await expect(page.getByText('Занято')).toBeVisible()
  await save.click()
  await expect(form).toBeHidden()
  const bar = row.getByRole('button', { name: '22:00 - 06:00' })
  await expect(bar).toBeVisible()
  const sent = await sandbox.sentTo(`${path}/update`)
  expect(sent).toHaveLength(2)
  // The second request is the accepted one. Both times are sent three hours behind what was typed,
  // 22:00 as 19:00 and 06:00 as 03:00, and the end falls on the next date because it is earlier in
  // the day than the start.
  expect(sent[1]).toMatchObject({
    body: { startShift: '2027-03-05 19:00:00', endShift: '2027-03-06 03:00:00', departmentId: 1 },
    status: 200,
  })

  await bar.click()
  await page.getByRole('button', { name: 'Удалить' }).click()
  const question = page.getByRole('dialog', { name: 'Удалить смену?' })
  await question.getByRole('button', { name: 'Удалить' }).click()
  await expect(bar).toHaveCount(0)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await sandbox.sentTo(`${path}/delete`)).toHaveLength(1)
  await page.reload()
  // The row is awaited first, since a page that is still loading has no bars either and would pass
  // the next check for nothing.
  await expect(row).toBeVisible()
  await expect(bar).toHaveCount(0)
})

test('who may only read the plan can change nothing', async ({ page, enter, isPhone }) => {
  await enter('waiter', '/cafe/1/page/schedule')
  const bar = page.locator('.shift-bar').first()
  await expect(bar).toBeVisible()
  await expect(page.getByRole('button', { name: /Новая смена/ })).toHaveCount(0)
  if (!isPhone) {
    await expect(bar).toBeDisabled()
    // Who can't see the plan hears it: whose shift, on which day.
    await page.getByRole('group', { name: 'График' }).press('ArrowRight')
    // The bar has to be disabled and still take the focus, which a button with the plain disabled
    // attribute can't do.
    await expect(bar).toBeFocused()
    return expect(bar).toHaveAccessibleName(
      /^[А-Я]\S+ [А-Я]\S+, \d\d\.\d\d, \d\d:\d\d - \d\d:\d\d$/,
    )
  }
  await bar.click()
  await expect(page.getByRole('dialog')).toContainText('Время смены')
  await expect(page.getByRole('button', { name: 'Удалить' })).toHaveCount(0)
})

test('a dragged shift goes to a free day of its row, and back when it is refused', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'Phones have no room for it')
  await enter('owner', '/cafe/1/page/schedule')
  const row = page.locator('.employee', { hasText: 'Зимина Ольга' })
  const onDay = (date: string) => row.locator(`.shift-bar[data-date="${date}"]`)
  const bar = onDay('2027-03-05')
  const start = (await bar.boundingBox())!

  // One day is 90 pixels wide, so dragBy(3) moves the pointer 270 to the right, from the fifth to
  // the eighth. The place is measured anew on each call, and the eight steps give the page moves
  // in between instead of one jump.
  async function dragBy(days: number) {
    const { x, y, width, height } = (await bar.boundingBox())!
    await page.mouse.move(x + width / 2, y + height / 2)
    await page.mouse.down()
    await page.mouse.move(x + width / 2 + days * 90, y + height / 2, { steps: 8 })
    await page.mouse.up()
  }

  // The eighth has a shift already: nothing is sent.
  await dragBy(3)
  // The bar may still be on its way back, so its place is polled until it equals the one measured
  // before the first drag.
  await expect.poll(async () => (await bar.boundingBox())!.x).toBe(start.x)
  expect(await sandbox.sentTo(`${path}/update`)).toHaveLength(0)

  const refusal = { method: 'POST', path: `${path}/update`, status: 409, message: 'Занято' }
  await sandbox.tell('next', refusal)
  await dragBy(1)
  await expect(page.getByText('Занято')).toBeVisible()
  await expect.poll(async () => (await bar.boundingBox())!.x).toBe(start.x)

  await dragBy(1)
  await expect(onDay('2027-03-06')).toBeVisible()
  // The locator is bound to the fifth, so it finds nothing once the shift has moved to the sixth.
  await expect(bar).toHaveCount(0)
  // No press, though the button was let go over the bar.
  await expect(page.getByRole('dialog')).toHaveCount(0)
})
