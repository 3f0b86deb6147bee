/*
 * Opens the site without signing in, gathers the script responses until the sign-in button shows,
 * and adds up their sizes, each compressed on its own.
 */
import { gzipSync } from 'node:zlib'

/** What a stranger's browser loads until he can sign in. */
export async function measureStart(context, url) {
  const page = await context.newPage()
  const scripts = []
  // Listens before the page is opened, or the first scripts would be missed.
  page.on('response', (answer) => {
    if (answer.request().resourceType() === 'script') scripts.push(answer)
  })
  await page.goto(url)
  await page.getByRole('button', { name: 'Вход' }).waitFor()
  const codes = await Promise.all(scripts.map((answer) => answer.body()))
  // In bytes; the result below is in KB of 1,024 with one decimal: 150,000 bytes give 146.5.
  const bytes = codes.reduce((sum, code) => sum + gzipSync(code).length, 0)
  await page.close()
  return [
    {
      what: 'JavaScript up to the sign-in page, compressed',
      value: Math.round(bytes / 102.4) / 10,
      unit: 'KB',
      most: 150,
    },
  ]
}
