/*
 * Buys things in a browser against a local server and counts what was charged: a rose, a gift that
 * opens a call, a repriced flower and a double-tapped crown, with an unpaid date invitation among
 * them. The tests sign in as ana and compare what the page says with what the server holds, either
 * the wallet balance or the number of POSTs it was asked. The first four install the page's clock
 * before loading the app, so that its waits can be skipped. Late answers, a lost connection and a
 * changed price are staged through the local server or a route.
 */
import type { Page } from '@playwright/test'
import type { GiftCatalogItem, GiftWallet } from '#core/records/gifts.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'
import { tapAtOnce } from '../../kit/tap-at-once.ts'

/**
 * A string matches here as a case-insensitive part of the name, so a short name may find a longer
 * label.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
/**
 * Reads the balance through the page's own signed-in client, so it needs a loaded app and doesn't
 * depend on what the screen shows.
 */
const coins = (page: Page) =>
  page.evaluate(async () => (await window.ApiUtils!.get<GiftWallet>('/api/gifts/wallet')).balance_cents)
/**
 * The order matters: the sign-in has to be in the context and the clock in place before the app
 * loads. Timers that the app had started on the real clock would not follow a later fastForward.
 */
async function open(page: Page, local: Local, nickname: string) {
  await local.signIn(page.context(), 'ana')
  await page.clock.install()
  await page.goto(`${local.app}/#/explorer/${(await local.person(nickname)).profile_secure_id}`)
}
/**
 * Counts the requests that reached the server, not the money, so a repeated POST shows up even
 * where the balance would not tell.
 */
const paid = async (local: Local, path: string) => (await local.asked(path, 'POST')).length
/** The answer comes after the app has stopped waiting for it; nobody has to sit through that. */
async function late(page: Page, local: Local, path: string, send: () => Promise<void>) {
  // Two clocks are played against each other. The server holds its answer for 2 real seconds,
  // while the page's clock jumps 10.5 seconds at once, so the app's wait runs out with the answer
  // still under way.
  await local.post('/local/reply', { method: 'POST', path, delay_ms: 2000 })
  // The listener is set up before sending, as a quick request would otherwise be missed. The clock
  // may jump only once the request is out, or the app's wait might not have begun.
  const asked = page.waitForRequest(request => request.url().endsWith(path) && request.method() === 'POST')
  await send()
  await asked
  await page.clock.fastForward(10_500)
}

test('a rose is paid once, though its answer comes too late', async ({ page, local }) => {
  await open(page, local, 'cleo')
  const before = await coins(page)
  await button(page, /Send a Rose/).click()
  await late(page, local, '/api/roses', () => button(page, 'Send Rose (10 coins)').click())
  await expect(page.getByText('This takes longer than usual.')).toBeVisible()
  await expect(page.getByRole('dialog', { name: 'Send a Rose' })).toHaveCount(0)
  // The delayed answer still arrives after the dialog has closed, and its success is told then.
  await expect(page.getByText('Rose sent!')).toBeVisible()
  // One rose takes 10 from the balance; a second payment after the timeout would make the
  // difference 20.
  expect(before - (await coins(page))).toBe(10)
})

test('a date whose answer comes too late is not told as failed', async ({ page, local }) => {
  await open(page, local, 'cleo')
  await button(page, 'Ask on a date').click()
  await page.getByLabel('Date and time').fill('2035-06-02T19:30')
  await page.getByLabel('Place').fill('The Green Kettle')
  await late(page, local, '/api/schedule/invitations', () => button(page, 'Send Invitation').click())
  await expect(page.getByText('No answer yet, so it may have gone through.')).toBeVisible()
  // The form stays open with its contents, so nothing has to be typed again when the outcome is
  // unknown.
  await expect(page.getByLabel('Place')).toHaveValue('The Green Kettle')
})

test('a gift for a call is asked for when the call can follow, and paid once for it', async ({
  page,
  local,
}) => {
  const settings = { explorer_call_policy: 'gift_required', call_gift_min_cents: 500 }
  // Set before the profile is opened, so that the page loads with the gift already required.
  await local.patch('/local/people/otto', { settings })
  await open(page, local, 'otto')
  const call = button(page, /Audio call/)
  const gift = page.getByRole('dialog', { name: /requires a gift/ })
  await local.post('/local/connection', { of: 'ana', up: false })
  await call.click()
  await expect(page.getByText('Not connected. Please wait...')).toBeVisible()
  // Without a connection no gift is asked for, since the call it pays for could not follow.
  await expect(gift).toHaveCount(0)

  await local.post('/local/connection', { of: 'ana', up: true })
  // Reconnecting waits on the page's timers. Each round moves the clock by 5 seconds and looks at
  // the socket again, until it is connected.
  await expect(async () => {
    await page.clock.fastForward(5000)
    expect(await page.evaluate(() => window.GlobalSocketManager?.socket?.connected)).toBe(true)
  }).toPass()
  await call.click()
  await gift.getByRole('button', { name: /Gift & Call/ }).click()
  await expect(gift).toHaveCount(0)
  const nobody = page.getByText("They can't be reached right now.")
  await expect(nobody).toBeVisible()
  // The second call ends in the same message as the first. Clearing it and waiting until it is
  // gone keeps the later check from passing on the old one.
  await page.evaluate(() => window.ToastUtils!.clear())
  await expect(nobody).toHaveCount(0)
  // The gift still opens the next call.
  await call.click()
  await expect(nobody).toBeVisible()
  await expect(gift).toHaveCount(0)
  // Two calls were tried after the gift, and a single payment covers both.
  expect(await paid(local, '/api/gifts/send')).toBe(1)
})

test('nobody pays another price than their button names', async ({ page, local }) => {
  await local.signIn(page.context(), 'ana')
  await page.clock.install()
  const ben = await local.person('ben')
  // The route handler reads this at each catalog request, so flipping it changes the price from
  // the next fetch on, while a sheet that is already open keeps the old one.
  let isRaised = false
  await page.route('**/api/gifts/catalog', async route => {
    // Node knows no names of our own.
    const reply = await route.fetch({
      url: route
        .request()
        .url()
        .replace(/\/\/[^:]+/, '//127.0.0.1'),
    })
    const items: GiftCatalogItem[] = await reply.json()
    // Each item costs 50 cents at first. Once raised, the catalog's own prices pass through, which
    // makes the flower go from $0.50 to $1.00.
    const prices = items.map(item => ({ ...item, price_cents: isRaised ? item.price_cents : 50 }))
    await route.fulfill({ json: prices })
  })
  await page.goto(`${local.app}/#/gifts?to=${ben.profile_secure_id}`)
  await button(page, 'Send Flower now').click()
  isRaised = true
  await button(page, 'Send Flower · $0.50').click()
  await expect(page.getByText('Flower costs $1.00 now, so nothing was sent or paid.')).toBeVisible()
  // The tap on the outdated price must not have reached the paying endpoint at all.
  expect(await paid(local, '/api/gifts/send')).toBe(0)
  // Nobody reads a new price sooner.
  await page.clock.fastForward(500)
  await button(page, 'Send Flower · $1.00').click()
  await expect(page.getByText('sent to Ben!')).toBeVisible()
})

test('a double tap on a gift chooses it, and pays for nothing', async ({ page, local }) => {
  await local.signIn(page.context(), 'ana')
  const { user_id, profile_secure_id } = await local.person('ben')
  await page.goto(`${local.app}/#/chat/${user_id}/${profile_secure_id}?existing=1`)
  await isConnected(page)
  await button(page, 'Open actions').click()
  await button(page, 'Send gift').click()
  // What pays comes where the gift was.
  await tapAtOnce(page, '[role=dialog]', 'Send Crown', 'Send Crown')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Crown/ })
    .click()
  const pay = button(page, 'Send Crown · $50.00')
  await expect(pay).toBeEnabled()
  // Counted after the button has become enabled, when a stray second tap could have paid. The
  // deliberate click below then has to raise the count to exactly one.
  expect(await paid(local, '/api/gifts/send')).toBe(0)
  await pay.click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await paid(local, '/api/gifts/send')).toBe(1)
})
