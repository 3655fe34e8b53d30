/*
 * Plays calls between ana and ben, who has two windows, through nine steps in a single test:
 * answering, reloading, losing the network, cancelling and calling each other at once. The steps
 * share the same three windows and build on each other, so each should leave no call behind for
 * the next. Expectations inside a step decide whether it is printed as OK or FAIL, while toasts,
 * live counts and screenshots are put out for a person to judge. Every window opened is noted in a
 * shared list, from which it is closed after the test.
 */
import type { Browser, Page } from '@playwright/test'
import { accept, live, openCallWindow, placeCall, received } from './call-window.ts'
import { expect as soon, type Local, test, troubles } from './fixtures.ts'

/**
 * Waits up to 30 seconds, where the config allows 10, since several steps wait for a connection or
 * for media to flow.
 */
const expect = soon.configure({ timeout: 30_000 })
const windows: Page[] = []
async function open(browser: Browser, local: Local, ...people: string[]) {
  const opened = await Promise.all(people.map(who => openCallWindow(browser, local, who)))
  windows.push(...opened)
  // A call placed before the socket is connected would be turned down, as the step without a
  // connection shows.
  for (const page of opened) await page.waitForFunction(() => window.GlobalSocketManager?.socket?.connected)
  return opened
}
// Emptying the list while closing keeps a later run in the same worker from closing these pages
// twice. It happens after a failure too.
test.afterEach(() => Promise.all(windows.splice(0).map(page => page.context().close())))
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const ringing = (page: Page) => page.getByRole('alertdialog', { name: /^Incoming/ })
/**
 * Wraps the page's toast functions so that the first argument of each call is kept in window.said,
 * then passes the call on. The wrapping lives in the page, so a reload loses it. Calling this
 * twice without a reload would wrap twice and note each toast twice.
 */
const toasts = (page: Page) => page.evaluate(() => {
  const w = window as never as { said: string[] }
  w.said = []
  const t = window.ToastUtils as never as Record<string, (...a: unknown[]) => unknown>
  for (const n of ['show', 'showOnce']) { const f = t[n]!; t[n] = (...a) => { w.said.push(String(a[0])); return f.apply(t, a) } }
})
const said = (page: Page) => page.evaluate(() => (window as never as { said: string[] }).said)
/**
 * A failure is printed and goes no further, so the later steps still run, from whatever state the
 * failed one left.
 */
const step = async (name: string, run: () => Promise<unknown>) => {
  const t = Date.now()
  try { await run(); console.log('OK  ', name, Date.now() - t) } catch (e) { console.log('FAIL', name, String((e as Error).message).slice(0, 700)) }
}
const shot = (page: Page, name: string) => page.screenshot({ path: `/tmp/shots/au-callsa/${name}.png` })

test('journeys', async ({ browser, local }) => {
  test.setTimeout(580_000)
  // The second and third windows both belong to ben, so one call must ring in two places.
  const [ana, ben, ben2] = (await open(browser, local, 'ana', 'ben', 'ben')) as [Page, Page, Page]
  const wrong = [ana, ben, ben2].map(troubles)
  for (const p of [ana, ben, ben2]) await toasts(p)
  await step('double tap places one call', async () => {
    await ana.getByRole('listitem').filter({ hasText: 'ben' }).getByRole('button', { name: 'Audio call' }).dblclick()
    await expect(ringing(ben)).toBeVisible()
    await expect(ringing(ben2)).toBeVisible()
    const log = await local.get<{ event?: string }[]>('/local/log')
    // The server's log tells how many calls the two clicks really started; the screen alone can't
    // show a second one.
    console.log('initiate', log.filter(e => e.event === 'initiate_call').length, 'live', await live(ana))
    await shot(ana, 'calling'); await shot(ben, 'ringing')
  })
  await step('two windows: one answers', async () => {
    await accept(ben)
    // Answering in one window must silence the other.
    await expect(ringing(ben2)).toHaveCount(0)
    // Counting packets shows that media arrives, which an open call screen alone would not prove.
    await expect.poll(async () => (await received(ben)).packets).toBeGreaterThan(50)
    console.log(await said(ben2), 'ben2 live', await live(ben2))
  })
  await step('browser back and forth during the call', async () => {
    await shot(ana, 'audio')
    // Changing the hash adds a history entry without loading the page anew, so going back is a
    // move inside the running app and the call can live on.
    await ana.evaluate(() => { location.hash = '/inbox' })
    await ana.waitForTimeout(500)
    await ana.goBack()
    await ana.waitForTimeout(500)
    await shot(ana, 'after-back')
    console.log(await ana.evaluate(() => location.hash), 'live', await live(ana))
  })
  await step('keyboard: mute and end', async () => {
    for (let i = 0; i < 12; i++) {
      await ana.keyboard.press('Tab')
      console.log(await ana.evaluate(() => document.activeElement?.getAttribute('aria-label') ?? document.activeElement?.textContent?.slice(0, 30)))
    }
    await ana.setViewportSize({ width: 844, height: 390 })
    await shot(ana, 'audio-wide')
    await ana.setViewportSize({ width: 390, height: 844 })
    // Focus and Enter in place of a click show that the call can be ended without a pointer.
    await button(ana, 'End').focus()
    await ana.keyboard.press('Enter')
    for (const p of [ana, ben]) await expect.poll(() => live(p)).toBe(0)
    console.log(await said(ana), await said(ben))
  })
  await step('reload while it rings', async () => {
    await placeCall(ana, 'ben', 'Video')
    await expect(ringing(ben)).toBeVisible()
    // The caller's page goes away without hanging up, and ben's ringing has to stop all the same.
    await ana.reload()
    await expect(ringing(ben)).toHaveCount(0)
    console.log(await said(ben))
    await ana.waitForFunction(() => window.GlobalSocketManager?.socket?.connected)
    // The reload threw away the wrapped toast functions, and later steps read them again.
    await toasts(ana)
  })
  await step('callee loses the network while it rings, comes back, answers', async () => {
    await placeCall(ana, 'ben', 'Audio')
    await expect(ringing(ben)).toBeVisible()
    await local.post('/local/connection', { of: 'ben', up: false })
    await ben.waitForTimeout(1000)
    // Accepts while ben is offline. Packets are expected only after the connection is back, so the
    // answer has to survive the gap.
    await accept(ben)
    await ben.waitForTimeout(1000)
    await shot(ben, 'answered-offline')
    await local.post('/local/connection', { of: 'ben', up: true })
    await expect.poll(async () => (await received(ben)).packets).toBeGreaterThan(50)
    console.log(await said(ana), await said(ben))
    await button(ben, 'End').click()
    for (const p of [ana, ben]) await expect.poll(() => live(p)).toBe(0)
  })
  await step('no connection: no call', async () => {
    await local.post('/local/connection', { of: 'ana', up: false })
    // Waits until the page itself has noticed the loss, or the call might still go out.
    await ana.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
    await placeCall(ana, 'ben', 'Audio')
    await expect.poll(() => said(ana)).toContain('Not connected. Please wait...')
    console.log('live', await live(ana))
    await local.post('/local/connection', { of: 'ana', up: true })
    await ana.waitForFunction(() => window.GlobalSocketManager?.socket?.connected)
    // A count of zero is met at once, so this pause gives a call that was wrongly kept for later
    // the time to ring.
    await ana.waitForTimeout(1500)
    await expect(ringing(ben)).toHaveCount(0)
  })
  await step('cancel at once, call again', async () => {
    await placeCall(ana, 'ben', 'Audio')
    await button(ana, 'Cancel call').click()
    await placeCall(ana, 'ben', 'Video')
    // The first call was audio, so a name with "video" proves that it is the second one ringing.
    await expect(ringing(ben)).toHaveAccessibleName(/video/i)
    await button(ana, 'Cancel call').click()
    await expect(ringing(ben)).toHaveCount(0)
    // Leaves time for a late ring from either cancelled call before looking again.
    await ben.waitForTimeout(1500)
    await expect(ringing(ben)).toHaveCount(0)
    console.log(await said(ben), 'live', await live(ana))
  })
  await step('both call each other at once', async () => {
    // Neither call waits for the other, so the two may cross on their way. The outcome is printed
    // and photographed, not expected.
    await Promise.all([placeCall(ana, 'ben', 'Audio'), placeCall(ben, 'ana', 'Audio')])
    await ana.waitForTimeout(4000)
    await shot(ana, 'glare-ana'); await shot(ben, 'glare-ben')
    console.log('said', await said(ana), await said(ben), await live(ana), await live(ben))
  })
  console.log(JSON.stringify(wrong, null, 1))
})
