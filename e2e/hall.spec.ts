/*
 * Draws halls in the plan editor and checks what is shown, what is sent on saving, and what
 * survives a refusal or somebody else's changes. `drag` moves the pointer by metres, `thing` finds
 * a table on the plan and `row` finds it in the list. Edits stay in the page until they are saved,
 * so the tests go from editing to saving or leaving, then read the screen or the `schema` requests
 * that `sandbox.sentTo` lists. On phones the editor tests stop early or are skipped.
 */
import type { Locator, Page } from '@playwright/test'
import { comeBack, expect, test } from './fixtures'

const schemaOf = (department: number) =>
  `/api/cafe/1/settings/terminal/department/${department}/schema`

/** By the pointer, from the middle of something to a place of the hall in metres at zoom 0. */
async function drag(page: Page, from: Locator, to: { x: number; y: number }) {
  const start = (await from.boundingBox())!
  const floor = (await page.locator('.hall__floor').boundingBox())!
  await page.mouse.move(start.x + start.width / 2, start.y + start.height / 2)
  await page.mouse.down()
  // Eight moves instead of one jump, so the page gets a run of pointer events as from a hand.
  await page.mouse.move(floor.x + to.x * 180, floor.y + to.y * 180, { steps: 8 })
  await page.mouse.up()
}

interface SentPlan {
  schema: { entities: { tileId: number; position: { x: number } }[] }
}

/**
 * Clicks at once and returns the promise, so it has to be awaited, while `thing` and `row` only
 * give a locator.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name }).click()
const thing = (page: Page, name: string) => page.locator('.thing', { hasText: name })
const row = (page: Page, name: string) => page.getByRole('listitem').filter({ hasText: name })

test('a hall is drawn, kept through a refusal and opens again to the centimetre', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  await enter('owner', '/cafe/1/editor/2')
  if (isPhone) {
    await expect(page.getByText('отсутствует возможность редактирования')).toBeVisible()
    return
  }
  await drag(page, row(page, 'Терраса 1'), { x: 1.5, y: 1.5 })
  await expect(thing(page, 'Терраса 1')).toBeVisible()
  // Dropped on the first one, the second stands beside it and is selected.
  await drag(page, row(page, 'Терраса 2'), { x: 1.6, y: 1.5 })
  await expect(page.getByText('Редактировать плитку')).toBeVisible()
  // One length is typed with a comma and the next with a point; both have to be understood.
  await page.getByLabel('X').fill('3,25')
  await page.getByLabel('Y').fill('0.5')
  await page.keyboard.press('Enter')
  await page.getByLabel('Ширина').fill('2')
  await page.keyboard.press('Enter')
  // There is no room for that, and the field says so.
  await page.getByLabel('Высота').fill('30')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Для плитки здесь нет места')).toBeVisible()
  await expect(page.getByLabel('Высота')).toHaveValue('1')

  // By its lower right corner the table gets narrower and longer.
  await drag(page, page.locator('.selection__handle').nth(4), { x: 4.25, y: 2.5 })
  await expect(page.getByLabel('Ширина')).toHaveValue('1')
  await expect(page.getByLabel('Высота')).toHaveValue('2')
  await page.getByTitle('Настройки').click()
  // The hall's width goes up to a whole metre: 6.2 becomes 7, which the saved plan below has too.
  await page.getByLabel('Ширина').first().fill('6.2')
  await page.keyboard.press('Enter')
  await expect(page.getByLabel('Ширина').first()).toHaveValue('7')
  await page.getByText('Номер').click()
  await drag(page, thing(page, 'Терраса 1'), { x: 1.5, y: 3.5 })

  // Only the next save is refused. The drawing has to outlive it, as the second press sends it
  // without anything being entered again.
  await sandbox.tell('next', { method: 'POST', path: schemaOf(2), status: 500, message: 'Сбой' })
  const save = page.getByRole('button', { name: 'Сохранить' })
  await save.click()
  await expect(page.getByText('Сбой')).toBeVisible()
  await save.click()
  // The department's card doesn't have the plan ticked yet.
  await page.getByRole('button', { name: 'Показывать' }).click()
  await expect(page).toHaveURL(/page\/editor-view\/2$/)
  const cards = await sandbox.sentTo('/api/cafe/1/settings/terminal/department/update')
  const withPlan = { departmentViews: { 0: 'tile', 1: 'calendar', 2: 'schema' } }
  expect(cards).toMatchObject([{ status: 200, body: withPlan }])

  // The refused save is the first POST in the list, so the second is the plan that was kept.
  const [, sent] = (await sandbox.sentTo(schemaOf(2))).filter(({ method }) => method === 'POST')
  // The fields left out here are not compared, but the plan must hold exactly two entities, in
  // this order.
  expect(sent!.body).toMatchObject({
    departmentId: 2,
    schema: {
      version: 1,
      settings: { size: { height: 10, width: 7 } },
      displayOptions: { tile: { showNumber: false, showTitle: true } },
      entities: [
        { entityType: 1, resizingType: 2, size: { height: 1, width: 1 } },
        { position: { x: 3.25, y: 0.5 } },
      ],
    },
  })

  await page.getByRole('button', { name: 'Редактировать' }).click()
  await row(page, 'Терраса 2').getByRole('button').click()
  await expect(page.getByLabel('X')).toHaveValue('3,25')
  await expect(page.getByLabel('Y')).toHaveValue('0,5')
})

test('a tile is taken off the plan, and nothing changes without saving', async ({
  page,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'Phones have no editor')
  await enter('owner', '/cafe/1/page/editor-view/1')
  await page.getByRole('button', { name: 'Редактировать' }).click()
  // The second click of a double one meets the tile's panel, where its shape is chosen.
  await row(page, 'Стол 4')
    .getByRole('button')
    .dblclick({ position: { x: 120, y: 10 } })
  await expect(page.getByRole('button', { name: 'Круг' })).toHaveAttribute('aria-pressed', 'true')
  await thing(page, 'Стол 1').click()
  await page.getByRole('button', { name: 'Убрать плитку со схемы' }).click()
  await expect(thing(page, 'Стол 1')).toHaveCount(0)
  const question = page.getByText('Уйти без сохранения?')
  // Kept as functions so that each way of leaving is tried in its turn; staying has to preserve
  // the change for the next one.
  for (const leave of [() => page.goBack(), () => button(page, 'Отмена')]) {
    await leave()
    await expect(question).toBeVisible()
    await button(page, 'Остаться')
    await expect(question).toBeHidden()
  }
  await button(page, 'Отмена')
  await button(page, 'Уйти')
  await expect(thing(page, 'Стол 1')).toBeVisible()

  // A length that is still being typed counts, unless it is the one that was there.
  for (const [x, isAsked] of [
    ['9.4', false],
    ['10', true],
  ] as const) {
    await button(page, 'Редактировать')
    await row(page, 'Стол 4').getByRole('button').click()
    // Enter is not pressed. The table already stands at 9.4, so leaving asks nothing; 10 is a
    // change, and leaving asks although it was never confirmed.
    await page.getByLabel('X').fill(x)
    await page.goBack()
    if (isAsked) await expect(question).toBeVisible()
    else await expect(page).toHaveURL(/editor-view\/1$/)
  }
  // The plan was read but never posted, in spite of all the edits.
  const sent = await sandbox.sentTo(schemaOf(1))
  expect(new Set(sent.map(({ method }) => method))).toEqual(new Set(['GET']))
})

test('two people draw one hall: nothing is undone, and what clashes is told', async ({
  page,
  context,
  enter,
  sandbox,
  isPhone,
}) => {
  test.skip(isPhone, 'Phones have no editor')
  async function move(on: Page, name: string, x: string) {
    await row(on, name).getByRole('button').click()
    await on.getByLabel('X').fill(x)
    await on.keyboard.press('Enter')
    await on.getByRole('complementary').getByTitle('Закрыть').click()
  }
  await enter('owner', '/cafe/1/editor/1')
  const other = await context.newPage()
  await other.goto('/#/cafe/1/editor/1')
  await expect(row(page, 'Стол 5')).toBeVisible()
  await comeBack(page)
  // Both windows move table 5, only this one moves table 8 and only the first moves table 4, so
  // the later save meets a clash as well as changes to bring together.
  await move(other, 'Стол 5', '1.5')
  await move(other, 'Стол 8', '10')
  await move(page, 'Стол 5', '1.2')
  await move(page, 'Стол 4', '10')
  await button(other, 'Сохранить')
  await expect(other).toHaveURL(/editor-view/)

  await button(page, 'Сохранить')
  await expect(page.getByText('«Стол 5»: кто-то уже поставил «X 1,5')).toBeVisible()
  await expect(page).toHaveURL(/editor\/1$/)
  // Having been told, the first window can insist: its 1.2 replaces 1.5 for table 5, while the
  // other's 10 for table 8 is kept.
  await button(page, 'Сохранить')
  await expect(page).toHaveURL(/editor-view/)
  const last = (await sandbox.sentTo(schemaOf(1))).filter(({ method }) => method === 'POST').at(-1)
  const { entities } = (last!.body as SentPlan).schema
  expect(Object.fromEntries(entities.map((one) => [one.tileId, one.position.x]))).toMatchObject({
    5: 1.2,
    4: 10,
    8: 10,
  })
  await page.reload()
  await button(page, 'Редактировать')
  await row(page, 'Стол 5').getByRole('button').click()
  await expect(page.getByLabel('X')).toHaveValue('1,2')
})

test('a large hall is seen whole, and zooming keeps what one looks at', async ({
  page,
  enter,
  isPhone,
}) => {
  const floor = page.getByRole('region', { name: 'План зала' })
  async function isInSight(name: string) {
    // Both boxes are measured from the viewport, so they can be compared directly. A missing box
    // counts as out of sight, which lets `expect.poll` try again.
    const [table, frame] = await Promise.all([thing(page, name).boundingBox(), floor.boundingBox()])
    if (!table || !frame) return false
    const isWithin = (start: number, length: number, from: number, room: number) =>
      start >= from && start + length <= from + room
    return (
      isWithin(table.x, table.width, frame.x, frame.width) &&
      isWithin(table.y, table.height, frame.y, frame.height)
    )
  }
  await enter('owner', '/cafe/1/terminal/departament/1/schema')
  for (const name of ['1', '4', '5', '8'])
    await expect.poll(() => isInSight(`Стол ${name}`)).toBe(true)
  if (isPhone) return

  await page.goto('/#/cafe/1/editor/1')
  await row(page, 'Стол 8').getByRole('button').click()
  await expect.poll(() => isInSight('Стол 8')).toBe(true)
  for (let press = 0; press < 3; press++) await button(page, 'Увеличить масштаб')
  // Asked once, without polling: the table has to be in sight as soon as the third press is done.
  expect(await isInSight('Стол 8')).toBe(true)
})

test.describe('a finger', () => {
  // `tap` throws in a context that has no touch.
  test.use({ hasTouch: true })

  test('leaves a typed size with the table that it was typed for', async ({
    page,
    enter,
    isPhone,
  }) => {
    test.skip(isPhone, 'Phones have no editor')
    await enter('owner', '/cafe/1/editor/1')
    const width = page.getByLabel('Ширина')
    await thing(page, 'Стол 1').tap()
    await width.fill('1.2')
    // Without Enter, the tap on another table has to settle 1.2 for table 1 and show table 2's own
    // 1,5.
    await thing(page, 'Стол 2').tap()
    await expect(width).toHaveValue('1,5')
    await width.fill('1.3')
    await page.locator('.editor__ground').tap({ position: { x: 20, y: 20 } })
    await row(page, 'Стол 1').getByRole('button').click()
    await expect(width).toHaveValue('1,2')
    await thing(page, 'Стол 2').tap()
    await expect(width).toHaveValue('1,3')

    // The address of another department opens that one's hall.
    await page.goto('/#/cafe/1/editor/2')
    // Only the part after the # has changed, so the page is not loaded anew and its unsaved widths
    // make it ask first.
    await button(page, 'Уйти')
    await expect(row(page, 'Терраса 1')).toBeVisible()
  })
})
