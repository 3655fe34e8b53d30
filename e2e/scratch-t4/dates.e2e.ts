import type { Page } from '@playwright/test'
import { atTheOtherEnd } from '../kit/at-the-other-end.ts'
import { expect, test } from '../kit/fixtures.ts'
import { isConnected, place, start, startAs } from '../kit/page-state.ts'

test.setTimeout(120_000)
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const text = async (page: Page, n = 700) =>
  (await page.locator('body').innerText()).replace(/\s+/g, ' ').slice(0, n)
const shot = (page: Page, name: string) => page.screenshot({ path: `/tmp/t4/shots/${name}.png` })
const log = async (local: any, re: RegExp) =>
  JSON.stringify(
    (await local.get('/local/log'))
      .filter((e: any) => re.test(e.path ?? '') && e.method !== 'GET')
      .map((e: any) => `${e.method} ${e.path} ${e.status}`),
  )
async function as(local: any, who: string, method: string, path: string, data?: any) {
  const { access_token } = await local.post('/local/session', { of: who })
  const r = await fetch(local.app.replace(/\/\/[^:]+/, '//127.0.0.1') + path, {
    method,
    headers: { authorization: `Bearer ${access_token}`, 'content-type': 'application/json' },
    body: data && JSON.stringify(data),
  })
  return r.json().catch(() => null)
}

test('app: accept late, others open; refused; withdrawn meanwhile', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/inbox?tab=dates')
  const cards = page.getByRole('article')
  await expect(cards.first()).toBeVisible()
  console.log('CARDS', JSON.stringify(await cards.allInnerTexts()))
  const inv = await as(local, 'ana', 'GET', '/api/schedule/invitations/received')
  console.log('INV', JSON.stringify(inv.map((i: any) => [i.invitation_id, i.sender_nickname, i.status])))
  const cleo = inv.find((i: any) => i.sender_nickname === 'Cleo')
  const path = `/api/schedule/invitations/${cleo.invitation_id}/accept`
  await local.post('/local/reply', { method: 'POST', path, delay_ms: 12_000 })
  const openCleo = async () => {
    await cards.filter({ hasText: 'Cleo' }).getByRole('button', { name: 'Review & Accept' }).click()
    const sheet = page.getByRole('dialog', { name: 'Date Invitation' })
    await sheet.getByRole('button', { name: '8:00 PM' }).click()
    await sheet.getByRole('button', { name: 'Two Left Feet' }).click()
    await sheet.getByRole('button', { name: 'Accept Invitation' }).dblclick()
  }
  await openCleo()
  await page.waitForTimeout(1000)
  console.log('ACCEPT underway', JSON.stringify(await cards.allInnerTexts()))
  await shot(page, 'accept-underway')
  await button(page, /^Upcoming/).click()
  await page.waitForTimeout(14000)
  console.log('ACCEPT late after', await text(page), await log(local, /invitations/))
  await shot(page, 'accept-late')
})
for (const status of [403, 409, 429, 500])
  test(`app: accept ${status}, cancel ${status}`, async ({ page, context, local }) => {
    await startAs('ana', page, context, local, '/#/inbox?tab=dates')
    const cards = page.getByRole('article')
    const inv = await as(local, 'ana', 'GET', '/api/schedule/invitations/received')
    const cleo = inv.find((i: any) => i.sender_nickname === 'Cleo')
    await local.post('/local/reply', {
      method: 'POST',
      path: `/api/schedule/invitations/${cleo.invitation_id}/accept`,
      status,
      body: { detail: 'Their words' },
    })
    await cards.filter({ hasText: 'Cleo' }).getByRole('button', { name: 'Review & Accept' }).click()
    const sheet = page.getByRole('dialog', { name: 'Date Invitation' })
    await sheet.getByRole('button', { name: '8:00 PM' }).click()
    await sheet.getByRole('button', { name: 'Two Left Feet' }).click()
    await sheet.getByRole('button', { name: 'Accept Invitation' }).click()
    await page.waitForTimeout(1200)
    console.log('ACCEPT', status, await text(page, 500))
    await button(page, /^Upcoming/).click()
    await local.post('/local/reply', {
      method: 'POST',
      path: `/api/schedule/scheduled/3/cancel`,
      status,
      body: { detail: 'Their words' },
    })
    const ben = cards.filter({ hasText: 'Ben' }).first()
    await ben.getByRole('button', { name: 'Cancel Date' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'Cancel Date' }).click()
    await page.waitForTimeout(1200)
    console.log('CANCEL', status, await text(page, 500))
    await shot(page, `cancel-${status}`)
  })
test('app: cancel late with another question open; other cancels while open', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/inbox?tab=dates')
  const cards = page.getByRole('article')
  await button(page, /^Upcoming/).click()
  const ben = cards.filter({ hasText: 'Ben' }).first()
  await ben.getByRole('button', { name: 'Cancel Date' }).click()
  await local.post('/local/reply', {
    method: 'POST',
    path: `/api/schedule/scheduled/3/cancel`,
    delay_ms: 3000,
  })
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel Date' }).click()
  await page.keyboard.press('Escape')
  await page.waitForTimeout(500)
  const others = cards
    .filter({ hasNotText: 'Ben' })
    .filter({ has: page.getByRole('button', { name: 'Cancel Date' }) })
    .first()
  console.log('OTHER', await others.innerText())
  await others.getByRole('button', { name: 'Cancel Date' }).click()
  await page.waitForTimeout(4000)
  console.log(
    'cancel late, other open:',
    await page.getByRole('dialog').allInnerTexts(),
    await cards.allInnerTexts(),
  )
  await shot(page, 'cancel-other')
})
test('app: detail, cancelled by the other while the question is open', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/schedule/3')
  await button(page, /Cancel Date/)
    .first()
    .click()
  await as(local, 'ben', 'POST', '/api/schedule/scheduled/3/cancel', {})
  await page.waitForTimeout(1500)
  await shot(page, 'detail-cancelled-meanwhile')
  console.log('DETAIL meanwhile', await text(page, 900))
  await page
    .getByRole('dialog')
    .getByRole('button', { name: 'Cancel Date' })
    .click({ timeout: 3000 })
    .catch(() => console.log('no question'))
  await page.waitForTimeout(1500)
  console.log('DETAIL after', await text(page, 900), await log(local, /cancel/))
})
test('app: ask on a date lost, then again; meeting details late', async ({ page, context, local }) => {
  const theo = await local.person('theo')
  await startAs('ana', page, context, local, `/#/explorer/${theo.profile_secure_id}`)
  await button(page, 'Ask on a date').click()
  await page.getByLabel('Date and time').fill('2035-06-02T19:30')
  await page.getByLabel('Place').fill('Bench')
  await local.post('/local/reply', {
    method: 'POST',
    path: '/api/schedule/invitations',
    status: 500,
    body: {},
  })
  await button(page, 'Send Invitation').dblclick()
  await page.waitForTimeout(1500)
  console.log('ASK 500', await text(page, 400))
  await local.post('/local/reply', { method: 'POST', path: '/api/schedule/invitations', delay_ms: 2000 })
  await button(page, 'Send Invitation').click()
  await page.keyboard.press('Escape')
  await page.waitForTimeout(500)
  console.log('ASK escape', await page.getByRole('dialog').count(), await text(page, 300))
  await page.waitForTimeout(3000)
  console.log('ASK late', await text(page, 400), await log(local, /invitations/))
  // details
  await page.goto(`${local.app}/#/schedule/3`)
  await page
    .getByRole('button', { name: /Add|Edit/ })
    .first()
    .click()
  const fields = page.getByRole('dialog').getByRole('textbox')
  await fields.first().fill('By the pier')
  await shot(page, 'details')
  await local.post('/local/reply', {
    method: 'PATCH',
    path: '/api/schedule/scheduled/3/meeting-details',
    delay_ms: 2000,
  })
  await local.post('/local/reply', {
    method: 'PUT',
    path: '/api/schedule/scheduled/3/meeting-details',
    delay_ms: 2000,
  })
  await page.getByRole('dialog').getByRole('button', { name: /Save/ }).click()
  await page.keyboard.press('Escape')
  await page.waitForTimeout(300)
  console.log('DETAILS escape', await page.getByRole('dialog').allInnerTexts())
  await page.waitForTimeout(3000)
  console.log('DETAILS', await text(page, 900), await log(local, /details/))
})
test('app: feedback late, lost, second', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/inbox?tab=dates')
  await button(page, /^History/).click()
  const cards = page.getByRole('article')
  await cards.filter({ hasText: 'Theo' }).getByRole('button', { name: 'Rate This Date' }).click()
  await button(page, 'Rate 4 stars').click()
  const box = page.getByRole('dialog').getByRole('textbox')
  if (await box.count()) await box.first().fill('A nice evening')
  await page.keyboard.press('Escape')
  await page.waitForTimeout(500)
  console.log('FEEDBACK escape', await page.getByRole('dialog').allInnerTexts())
  await shot(page, 'feedback')
  if (!(await page.getByRole('dialog').count())) {
    await cards.filter({ hasText: 'Theo' }).getByRole('button', { name: 'Rate This Date' }).click()
    console.log(
      'FEEDBACK reopened',
      await box
        .first()
        .inputValue()
        .catch(() => 'none'),
    )
    await button(page, 'Rate 4 stars').click()
  }
  await page.route('**/feedback', async r => {
    if (r.request().method() !== 'POST') return r.fallback()
    await r.fetch({
      url: r
        .request()
        .url()
        .replace(/\/\/[^:]+/, '//127.0.0.1'),
    })
    await r.abort()
  })
  await button(page, 'Submit').dblclick()
  await page.waitForTimeout(2500)
  console.log('FEEDBACK lost', await text(page, 900), await log(local, /feedback/))
})
test('site: accept late, another open, double, Enter', async ({ page, context, local }) => {
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/schedule/`)
  const dialog = page.getByRole('dialog')
  await page.getByRole('button', { name: /^Invitation from Cleo/ }).click()
  await dialog.getByRole('radio', { name: /08:00/ }).check()
  await dialog.getByRole('radio', { name: /Two Left Feet/ }).check()
  const inv = await as(local, 'ana', 'GET', '/api/schedule/invitations/received')
  const cleo = inv.find((i: any) => i.sender_nickname === 'Cleo')
  await local.post('/local/reply', {
    method: 'POST',
    path: `/api/schedule/invitations/${cleo.invitation_id}/accept`,
    delay_ms: 12000,
  })
  await dialog.getByRole('button', { name: 'Accept' }).dblclick()
  await page.keyboard.press('Escape')
  await page.waitForTimeout(500)
  const others = page.getByRole('button', { name: /^Invitation from/ })
  console.log('SITE others', await others.allInnerTexts())
  await others
    .filter({ hasNotText: 'Cleo' })
    .first()
    .click()
    .catch(() => {})
  await page.waitForTimeout(14000)
  console.log(
    'SITE accept late',
    await dialog.allInnerTexts(),
    await text(page, 900),
    await log(local, /invitations/),
  )
  await shot(page, 'site-accept-late')
  await page.keyboard.press('Escape')
  // decline & accept crossing
  await page.getByRole('tab', { name: 'Upcoming' }).click()
  await page.getByRole('button', { name: /^Date with Ben/ }).click()
  await dialog.getByRole('button', { name: 'Cancel Date' }).click()
  await as(local, 'ben', 'POST', '/api/schedule/scheduled/3/cancel', {})
  await page.waitForTimeout(1500)
  console.log('SITE cancelled meanwhile', await dialog.allInnerTexts())
  await page
    .getByRole('dialog', { name: 'Cancel date' })
    .getByRole('button', { name: 'Cancel date' })
    .click({ timeout: 3000 })
    .catch(() => console.log('no question'))
  await page.waitForTimeout(1500)
  console.log('SITE after', await text(page, 900), await log(local, /cancel/))
  await shot(page, 'site-cancel-meanwhile')
})
