/*
 * Drives the settings of the till: departments with their tiles, views and printers, the cash
 * register, and the lines of the receipt. The small helpers at the top find tabs, buttons, rows
 * and options for the tests. The sandbox scripts refusals and lost answers and lists the requests,
 * which shows what was sent and what stayed in the browser. Most tests end by reloading or by
 * going back to the list, so that they see the stored state.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const settings = '/cafe/1/page/settings'
/**
 * The slash at the end matters: "add" and "update" are appended directly.
 */
const saved = '/api/cafe/1/settings/terminal/department/'

const tab = (page: Page, name: string) => page.getByRole('tab', { name }).click()
/**
 * The pattern is anchored at both ends, so "Удалить" doesn't also find "Удалить отдел"; case is
 * ignored. The name goes into the expression as it is and must hold no characters with a special
 * meaning there.
 */
const button = (page: Page, name: string) =>
  page.getByRole('button', { name: new RegExp(`^${name}$`, 'i') })
/**
 * Only list items with a delete button count as rows.
 */
const rows = (page: Page) => page.getByRole('listitem').filter({ has: button(page, 'Удалить') })

/**
 * With several fields of one name, the last is used. The option may be given by a part of its
 * name.
 */
async function choose(page: Page, field: string, option: string) {
  await page.getByRole('combobox', { name: field }).last().click()
  await page.getByRole('option', { name: option }).click()
}

test('a department is made, and the till shows it as it was set; then it goes', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', `${settings}/terminal`)
  await page.getByRole('button', { name: 'Добавить отдел' }).click()
  await page.getByLabel('Название отдела').fill('Терраса')
  await page.getByText('Плитка', { exact: true }).first().click()
  await tab(page, 'Плитки')
  await page.getByRole('button', { name: 'Добавить плитку' }).click()
  await page.getByRole('textbox', { name: 'Название плитки' }).fill('Гамак')
  await tab(page, 'Сотрудники')
  await page.getByText('Марина Орлова').click()
  await tab(page, 'Права отдела')
  await page.getByText('Полный доступ').click()
  // It begins where the legal entity's printers are reached.
  await tab(page, 'Принтеры')
  await expect(page.getByText('Соединение установлено')).toBeVisible()

  await sandbox.tell('next', {
    method: 'POST',
    path: `${saved}add`,
    status: 409,
    message: 'Занято',
  })
  await page.getByRole('button', { name: 'Создать' }).click()
  await expect(page.getByText('Занято')).toBeVisible()
  // The second attempt is carried out but its answer is lost. The page must still report success,
  // and the single link below shows that the department wasn't made twice.
  await sandbox.tell('next', { method: 'POST', path: `${saved}add`, after: true, status: 0 })
  await page.getByRole('button', { name: 'Создать' }).click()
  await expect(page.getByText('Отдел успешно создан')).toBeVisible()
  await expect(page.getByRole('link', { name: 'Терраса' })).toHaveCount(1)

  // The till is opened to see that the new department and its tile have arrived there.
  await page.goto('/#/cafe/1/terminal')
  await page.getByRole('button', { name: 'Терраса' }).click()
  await expect(page.getByText('Гамак')).toBeVisible()

  await page.goto(`/#${settings}/terminal`)
  await page.getByRole('link', { name: 'Терраса' }).click()
  await button(page, 'Удалить отдел').click()
  await page.getByRole('dialog').getByRole('button', { name: 'Удалить' }).click()
  await expect(page.getByText('Отдел успешно удален')).toBeVisible()
  await expect(page).toHaveURL(/settings\/terminal$/)
  await page.reload()
  // Веранда is awaited first, so the list is known to be loaded when Терраса is found missing.
  await expect(page.getByRole('link', { name: 'Веранда' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'Терраса' })).toHaveCount(0)
})

test('an order printer without a device is not switched on: the kitchen would hear nothing', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', '/cafe/1/page/terminal/departament/1')
  await tab(page, 'Принтеры')
  await page.getByText('Отправлять чеки').click()
  // The save is pressed from another tab, where the empty device field is out of sight.
  await tab(page, 'Общее')
  await button(page, 'Сохранить').click()
  await expect(page.getByText('Обязательное поле')).toBeVisible()
  // The form stops the save by itself; the server hears nothing of it.
  expect(await sandbox.sentTo(`${saved}update`)).toEqual([])
  // No tab is clicked before this, so the refused save must have brought the printers back into
  // view.
  await choose(page, 'Устройство', 'Принтер заказов, бар')
  await button(page, 'Сохранить').click()
  await expect(page.getByText('Информация обновлена')).toBeVisible()
  await expect(page).toHaveURL(/settings\/terminal$/)
  await page.reload()
  await page.getByRole('link', { name: 'Зал', exact: true }).first().click()
  // After the reload the device has to come from what was saved.
  await tab(page, 'Принтеры')
  await expect(page.getByRole('combobox', { name: 'Устройство' })).toHaveText(/бар/)
})

test('a table with guests comes back into the list, and all else can still be saved', async ({
  page,
  enter,
}) => {
  await enter('owner', '/cafe/1/page/terminal/departament/1')
  await page.getByLabel('Название отдела').fill('Большой зал')
  await tab(page, 'Плитки')
  // The number is read from the page instead of being fixed here: with 6 rows, 5 must be left
  // after the deletion and 6 again after the refusal.
  const tables = await rows(page).count()
  await button(page, 'Удалить').first().click()
  await expect(rows(page)).toHaveCount(tables - 1)
  await button(page, 'Сохранить').click()
  await expect(page.getByText('За плиткой есть гости')).toBeVisible()
  await expect(rows(page)).toHaveCount(tables)
  // The second save goes out without any repair by hand. The returned table no longer stands in
  // its way, and the new name is stored.
  await button(page, 'Сохранить').click()
  await expect(page.getByRole('link', { name: 'Большой зал' }).first()).toBeVisible()
})

test('a plan that the server’s list of views lacks can be hidden from the till again', async ({
  page,
  enter,
  sandbox,
}) => {
  await enter('owner', '/cafe/1/page/terminal/departament/1')
  await page.getByRole('group').getByText('Схема зала').click()
  await button(page, 'Сохранить').click()
  await expect(page.getByText('Информация обновлена')).toBeVisible()
  const [sent] = await sandbox.sentTo(`${saved}update`)
  // The views are sent as an object with positions for keys, not as an array.
  expect(sent).toMatchObject({ body: { departmentViews: { 0: 'tile', 1: 'calendar' } } })
  // The pattern above would let a further key pass, so the hidden plan is looked for in the whole
  // request.
  expect(JSON.stringify(sent)).not.toContain('schema')
})

test('another department in the address is another page, also for what was typed', async ({
  page,
  enter,
  sandbox,
}) => {
  // The locator is looked up anew each time, so it finds the field of whichever department is
  // open.
  const name = page.getByLabel('Название отдела')
  await enter('owner', '/cafe/1/page/terminal/departament/1')
  await name.fill('Не туда')
  // Enter leads on and sends nothing.
  await name.press('Enter')
  // Changing the hash moves within the running app without loading the page again, so the typed
  // name is still there to be asked about.
  await page.evaluate(() => void (location.hash = '#/cafe/1/page/terminal/departament/2'))
  await page.getByRole('button', { name: 'Уйти' }).click()
  // The field must show the second department's own name, not the text typed for the first.
  await expect(name).toHaveValue('Веранда')
  await name.fill('Веранда у реки')
  await button(page, 'Сохранить').click()
  await expect(page.getByRole('link', { name: 'Веранда у реки' })).toBeVisible()
  await expect(page.getByRole('link', { name: 'Зал', exact: true }).first()).toBeVisible()
  // One request in all: neither Enter nor leaving the first department saved anything.
  expect(await sandbox.sentTo(`${saved}update`)).toHaveLength(1)
})

test('a till keeps a register of its own and finds back to the one of the cafe', async ({
  page,
  enter,
  sandbox,
}) => {
  const update = '/api/cafe/1/settings/kkm/update'
  await enter('owner', `${settings}/cheques`)
  const row = page.getByRole('row', { name: /ООО "Туманика"/ })
  await row.click()
  // The list has such a field, too.
  await expect(page).toHaveURL(/cheques\/printer/)
  await expect(page.getByText('Соединение установлено')).toBeVisible()
  // A changed port is tried at once, before anything is saved.
  await page.getByLabel('Порт').fill('1')
  await expect(page.getByText('Нет соединения')).toBeVisible()
  await page.getByLabel('Кассир', { exact: true }).fill('Касса у входа')
  await page.getByText('Сохранить локально').click()
  await button(page, 'Сохранить').click()
  await expect(page.getByText('Информация обновлена')).toBeVisible()
  // The page reports success although no update was sent: the settings were kept on this device.
  expect(await sandbox.sentTo(update)).toEqual([])
  await expect(page).toHaveURL(/cheques$/)

  await page.reload()
  await row.click()
  // The name survives the reload without the server having been told, so it was read from the
  // browser.
  await expect(page.getByLabel('Кассир', { exact: true })).toHaveValue('Касса у входа')
  // Clearing the box brings back the cafe's cashier and port, and with the port the connection.
  await page.getByText('Сохранить локально').click()
  await expect(page.getByLabel('Кассир', { exact: true })).toHaveValue(/Орлова/)
  await expect(page.getByText('Соединение установлено')).toBeVisible()
  await choose(page, 'Печать гостевых чеков', 'Принтер заказов, бар')
  await button(page, 'Сохранить').click()
  await expect(page.getByText('Информация обновлена')).toBeVisible()
  // This is the first request to the path. It must carry the cafe's cashier; the name kept on the
  // till must not leak into the shared settings.
  expect((await sandbox.sentTo(update))[0]).toMatchObject({
    body: {
      kkmPrecheckName: 'Принтер заказов, бар',
      cashierName: expect.stringContaining('Орлова'),
    },
  })
  await expect(page).toHaveURL(/cheques$/)
  await page.reload()
  await row.click()
  await expect(page.getByRole('combobox', { name: 'Печать гостевых чеков' })).toHaveText(/бар/)
})

test('the lines of the receipt show at once and outlive a refusal', async ({
  page,
  enter,
  sandbox,
}) => {
  const update = '/api/cafe/1/profile/bill/update'
  await enter('owner', `${settings}/cheques`)
  await page.getByRole('button', { name: 'Добавить строку' }).first().click()
  await page.getByLabel('Шапка 2').fill('Ждём вас')
  // The preview follows the typing, before any save.
  await expect(page.getByRole('figure')).toContainText('Ждём вас')
  await sandbox.tell('next', { method: 'POST', path: update, status: 500, message: 'Сбой' })
  await button(page, 'Сохранить').first().click()
  await expect(page.getByText('Сбой')).toBeVisible()
  await expect(page.getByLabel('Шапка 2')).toHaveValue('Ждём вас')
  // Taking a line away saves the rest.
  await button(page, 'Удалить').first().click()
  // The remaining line moves up: what was "Шапка 2" is now "Шапка 1".
  await expect(page.getByLabel('Шапка 1')).toHaveValue('Ждём вас')
  // The log is read at one moment, so it is polled until the second request is there: the refused
  // save and the one caused by the deletion. Reloading earlier could cut that request off.
  await expect.poll(async () => (await sandbox.sentTo(update)).length).toBe(2)
  await page.reload()
  await expect(page.getByLabel('Шапка 1')).toHaveValue('Ждём вас')
})
