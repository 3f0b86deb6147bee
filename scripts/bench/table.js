/*
 * Times a table in the browser in three ways: mounted anew, sorted by a click on a header, and
 * scrolled. The clock starts and stops inside the page, so the way between Node.js and the browser
 * isn't counted. The page must offer a remount function, and the function that waits for a painted
 * frame is put in before it loads.
 */
import { median, painted } from './measuring.js'

/** A table of 1,000 rows that the page holds. */
export async function measureTable(context, url) {
  const page = await context.newPage()
  await page.addInitScript(`window.painted = ${painted}`)
  await page.goto(`${url}/scripts/bench/tablePage.html`)
  await page.locator('tbody tr').first().waitFor()

  const mounts = []
  for (let round = 0; round < 12; round++) {
    mounts.push(
      await page.evaluate(async () => {
        const start = performance.now()
        window.remount()
        return (await window.painted()) - start
      }),
    )
  }
  const sorts = []
  for (let round = 0; round < 12; round++) {
    // The two headers take turns, so each click sorts by another column than the last one.
    const header = page
      .locator('thead')
      .getByText(round % 2 ? 'Сумма' : 'Наименование')
      .first()
    sorts.push(
      await header.evaluate(async (element) => {
        const start = performance.now()
        element.click()
        return (await window.painted()) - start
      }),
    )
  }
  // The longest wait between two frames, wheel step after wheel step to the end.
  const frames = await page.evaluate(async () => {
    // Climbs from the rows to the nearest element whose content is taller than itself, with one
    // pixel of tolerance for rounding.
    let area = document.querySelector('tbody')
    while (area && area.scrollHeight <= area.clientHeight + 1) area = area.parentElement
    const waits = []
    let last = await window.painted()
    // Up to 40,000 pixels, 200 a step. Each wait runs from one painted frame to the next, with the
    // scrolling in between.
    for (let step = 0; step < 200; step++) {
      area.scrollTop += 200
      const now = await window.painted()
      waits.push(now - last)
      last = now
    }
    return waits
  })
  await page.close()
  return [
    { what: '1,000 rows: mounted and painted', value: median(mounts), unit: 'ms', most: 33 },
    { what: '1,000 rows: sorted and painted', value: median(sorts), unit: 'ms', most: 33 },
    { what: '1,000 rows: a scrolled frame', value: median(frames), unit: 'ms', most: 34 },
  ]
}
