/*
 * Makes sure that a rose is paid once when its answer is late or lost, when a page is closed too
 * early, and when another person signs in meanwhile. Each case steers two clocks: the page's own,
 * which the test can jump ahead, and real time, in which the backend delays its answers. The
 * outcome is measured at the backend, by Ana's balance and by the number of requests that arrived.
 * In the first test the steps build on each other, so the sums add up from one to the next.
 */
import type { Page } from '@playwright/test'
import { expect, type Local, test } from '../../kit/fixtures.ts'

/**
 * An empty patch changes nothing and returns the person, so it serves to read the balance.
 */
const coins = async (local: Local) =>
  (await local.patch<{ wallet: { balance_cents: number } }>('/local/people/ana', {})).wallet.balance_cents
/**
 * Counts what reached the backend. A request that is aborted in the browser isn't among them.
 */
const asked = async (local: Local) => (await local.asked('/api/roses', 'POST')).length
const unclear = (page: Page) => page.getByText('No answer yet, so it may have gone through.')

test('roses whose answer is missing are paid once, and never when nobody could tell', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  // The clock has to be in place before the page loads, so that its timers and times follow the
  // jumps below.
  await page.clock.install()
  await page.goto(`${local.site}/profile/${(await local.person('cleo')).profile_secure_id}`)
  const before = await coins(local)
  const dialog = page.getByRole('dialog', { name: 'Send a Rose' })
  const send = dialog.getByRole('button', { name: 'Send (10 coins)' })
  const open = () => page.getByRole('button', { name: /Send a rose/i }).click()

  await test.step('the balance can’t be read: nothing goes out', async () => {
    // Waiting starts before the press, or a quick answer could be over before anybody listens.
    const read = page.waitForResponse('**/api/gifts/wallet')
    await open()
    await read
    // By now that is too old.
    await page.clock.fastForward(20_000)
    // Send needs a fresh balance before it pays, and this makes that read fail.
    await local.post('/local/reply', { method: 'GET', path: '/api/gifts/wallet', status: 500 })
    await send.click()
    await expect(page.getByText(/nothing was sent or paid/)).toBeVisible()
    expect(await asked(local)).toBe(0)
  })

  await test.step('paid after the page has stopped waiting', async () => {
    await local.post('/local/reply', { method: 'POST', path: '/api/roses', delay_ms: 2000 })
    const request = page.waitForRequest(each => each.url().endsWith('/api/roses'))
    await send.click()
    await request
    // The request is on its way and answered after two real seconds, while the page's clock jumps
    // past its limit at once. So the page stops waiting first, and the payment still comes
    // through.
    await page.clock.fastForward(10_500)
    await expect(page.getByText('This takes longer than usual.')).toBeVisible()
    await expect(page.getByText('Rose sent!')).toBeVisible()
    expect(before - (await coins(local))).toBe(10)
  })

  await test.step('lost on its way: the next one goes out when the first can’t be paid any more', async () => {
    await open()
    // Just one request is lost, and it never leaves the browser. The one after it gets through.
    await page.route('**/api/roses', route => route.abort(), { times: 1 })
    await send.click()
    // One jump may not be enough to reach the message, so the clock moves on by 8 seconds at a
    // time until it shows.
    await expect(async () => {
      await page.clock.fastForward(8000)
      await expect(unclear(page)).toBeVisible({ timeout: 500 })
    }).toPass()
    // Whoever loads the page anew doesn't pay sooner.
    await page.reload()
    await open()
    await send.click()
    await expect(unclear(page)).toBeVisible()
    // Still the one request of the step before: neither the lost rose nor the press after the
    // reload has arrived.
    expect(await asked(local)).toBe(1)
    await page.clock.fastForward(60_000)
    await send.click()
    await expect(dialog).toHaveCount(0)
    // After a minute the lost one can't be paid any more and a new one may go out: two requests,
    // twice 10 coins.
    expect([await asked(local), before - (await coins(local))]).toEqual([2, 20])
  })

  await test.step('the session is over: the way leads to the sign-in', async () => {
    await open()
    await context.clearCookies()
    await page.evaluate(() => localStorage.removeItem('refresh_token'))
    // Cookies and refresh token are gone, and the backend's clock runs 16 minutes ahead, so what
    // the page still holds no longer counts.
    await local.post('/local/clock', { ahead_ms: 16 * 60_000 })
    // The balance that is read while they choose may be refused first.
    await Promise.all([page.waitForURL('**/auth/login/**'), send.click({ timeout: 5000 }).catch(() => {})])
    expect(before - (await coins(local))).toBe(20)
  })
})

test('whoever closes a page before the answer and tries again in another one pays once', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  const address = `${local.site}/profile/${(await local.person('cleo')).profile_secure_id}`
  const before = await coins(local)
  const send = (where: Page) => where.getByRole('button', { name: 'Send (10 coins)' })
  const first = await context.newPage()
  // Both pages have the dialog open before anything is paid, so the second can't have learned of
  // the payment while loading.
  for (const each of [page, first]) {
    await each.goto(address)
    await each.getByRole('button', { name: /Send a rose/i }).click()
    await expect(send(each)).toBeVisible()
  }
  const paid = async () => before - (await coins(local))
  // Half a second leaves time to close the page between the request and its answer.
  await local.post('/local/reply', { method: 'POST', path: '/api/roses', delay_ms: 500 })
  const request = first.waitForRequest('**/api/roses')
  await send(first).click()
  await request
  await first.close()
  await expect.poll(paid).toBe(10)

  await send(page).click()
  await expect(page.getByText('Rose sent!')).toBeVisible()
  await expect(page.getByText('Your earlier try had gone through')).toBeVisible()
  // The second page found the earlier payment and sent no request of its own: one request, 10
  // coins.
  expect([await asked(local), await paid()]).toEqual([1, 10])

  // The next one is meant as another.
  await page.getByRole('button', { name: /Send a rose/i }).click()
  await send(page).click()
  await expect.poll(paid).toBe(20)
})

test('nobody pays for whoever was signed in before them', async ({ page, context, local }) => {
  const signIn = async (where: Page, nickname: string) => {
    const { email, password } = await local.person(nickname)
    // Signs in through the page's own code. Both pages share a context, so this changes who is
    // signed in for the other one, too.
    await where.evaluate(who => window.AuthUtils!.login(...who), [email, password] as const)
  }
  const other = await context.newPage()
  await other.goto(local.site)
  await signIn(other, 'ana')
  const address = `${local.site}/profile/${(await local.person('cleo')).profile_secure_id}`
  await page.goto(address)

  // The page is still there while the next person's is on its way.
  let arrive = () => {}
  // The function given to a promise runs at once, so `arrive` is the real one before anything can
  // call it.
  const late = new Promise<void>(resolve => {
    arrive = resolve
  })
  // The page has been loaded already. This holds back the next load of the same address, so the
  // old page stays alive.
  await page.route(address, async route => {
    await late
    await route.continue()
  })
  // The balance takes 1.5 seconds, long enough for Ben to sign in between Ana's press and the
  // moment when the page could pay.
  await local.post('/local/reply', { method: 'GET', path: '/api/gifts/wallet', delay_ms: 1500 })
  const read = page.waitForResponse('**/api/gifts/wallet')
  await page.getByRole('button', { name: /Send a rose/i }).click()
  await page.getByRole('button', { name: 'Send (10 coins)' }).click()
  await signIn(other, 'ben')
  await read
  // A second without a request counts as none. The timeout becomes false instead of failing the
  // test.
  const isSent = page.waitForRequest('**/api/roses', { timeout: 1000 }).then(
    () => true,
    () => false,
  )
  expect(await isSent).toBe(false)
  // Lets go of the held load, so that its handler can finish.
  arrive()
})
