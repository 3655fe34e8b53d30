/*
 * Drives the admin console as Olga through awkward moments: an answer that comes late while
 * another person is open, and refusals with several statuses. The reply wanted from the server is
 * ordered through `/local/reply` before the click that is to meet it. Apart from the dialog that
 * asks for proof of identity, the outcome is printed and photographed, not asserted.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../kit/fixtures.ts'
test.setTimeout(240_000)
const text = async (page: Page, n = 700) => (await page.locator('body').innerText()).replace(/\s+/g, ' ').slice(0, n)
const shot = (page: Page, name: string) => page.screenshot({ path: `/tmp/t4/shots/${name}.png` })
/**
 * Leaves out reads, so the line shows what was sent to change something, as method, path and
 * status.
 */
const log = async (local: any, re: RegExp) => JSON.stringify((await local.get('/local/log')).filter((e: any) => re.test(e.path ?? '') && e.method !== 'GET').map((e: any) => `${e.method} ${e.path} ${e.status}`))
test('console: suspend late, other open; refused with 403/409/500; report decided twice', async ({ page, context, local }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'olga')
  await page.goto(`${local.site}/admin/users/`)
  const ben = await local.person('ben')
  const cleo = await local.person('cleo')
  const open = async (who: string, Name: string) => {
    await page.getByLabel('Name, email or id').fill(who)
    await page.getByRole('button', { name: new RegExp(`^${Name}`) }).first().click()
  }
  const suspend = async (Name: string) => {
    await page.getByRole('article', { name: Name }).getByRole('button', { name: 'Suspend…' }).click()
    const d = page.getByRole('dialog', { name: `Suspend ${Name}?` })
    await d.getByLabel('Reason').fill(`Reason ${Name}`)
    // Two presses in a row: a second request would show up in the log printed further down.
    await d.getByRole('button', { name: 'Suspend', exact: true }).dblclick()
  }
  await open('ben@', 'Ben')
  await local.post('/local/reply', { method: 'POST', path: `/api/admin/users/${ben.user_id}/suspend`, delay_ms: 6000 })
  await suspend('Ben')
  const proof = page.getByRole('dialog', { name: /Confirm that it's you/ })
  await proof.getByLabel('Password', { exact: true }).fill('lumora-demo')
  await page.keyboard.press('Enter')
  // `keyboard.type` writes to whatever has the focus, so the code must not be typed before the
  // field has it.
  await expect(proof.getByLabel('Code of your authenticator')).toBeFocused()
  await page.keyboard.type('123456')
  await page.keyboard.press('Enter')
  await expect(proof).toHaveCount(0)
  await shot(page, 'console-late')
  await page.keyboard.press('Escape')
  await open('cleo@', 'Cleo')
  await page.getByRole('article', { name: 'Cleo' }).getByRole('button', { name: 'Suspend…' }).click()
  await page.getByRole('dialog').getByLabel('Reason').fill('Half a rea')
  // Outlasts the 6 s for which Ben's answer is held back, so it arrives while Cleo's reason is
  // half written. The next line shows whether her dialog and the text survived.
  await page.waitForTimeout(7000)
  console.log('CONSOLE late: dialog', await page.getByRole('dialog').allInnerTexts(), await page.getByRole('dialog').getByLabel('Reason').inputValue().catch(() => 'gone'))
  await shot(page, 'console-late-2')
  // The dialog has to stay open from one turn to the next. The status is part of the message, so
  // `No: 409` in the page's text tells which refusal is shown; 5000 characters are searched
  // instead of the usual 700.
  for (const status of [409, 403, 500, 429]) {
    await local.post('/local/reply', { method: 'POST', path: `/api/admin/users/${cleo.user_id}/suspend`, status, body: { detail: `No: ${status}` } })
    await page.getByRole('dialog').getByRole('button', { name: 'Suspend', exact: true }).click()
    await page.waitForTimeout(1500)
    console.log('CONSOLE', status, await page.getByRole('dialog').allInnerTexts(), (await text(page, 5000)).match(/No: \d+/g))
  }
  console.log(await log(local, /suspend/))
  // a report decided elsewhere
  await page.goto(`${local.site}/admin/`)
  await page.getByRole('button', { name: /^Jonas/ }).first().click()
  await shot(page, 'console-report')
  console.log('REPORT buttons', await page.getByRole('article').getByRole('button').allInnerTexts())
})
