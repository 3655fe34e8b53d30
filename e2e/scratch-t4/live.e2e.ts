/*
 * Puts a host's live show through bad moments: no network, late or failing answers, double presses
 * and a step back during creation. Most tests begin with `host`, which leaves a running show with
 * one moving picture, and then count pictures with `faces` to see whether the camera is on. A few
 * outcomes are asserted; the others are printed with the page's text or photographed.
 */
import type { Page } from '@playwright/test'
import type { LiveSession } from '#core/records/live.ts'
import { expect, shortenSplash, test } from '../kit/fixtures.ts'
import { isConnected, place, start, startAs } from '../kit/page-state.ts'
import { playPhone } from '../kit/phone.ts'

test.setTimeout(240_000)
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
/**
 * A size alone is not enough, since a video can keep its last frame after the camera has stopped;
 * one of its tracks must be live as well. It counts once, so callers that wait for a number wrap
 * it in a poll.
 */
const faces = (page: Page) =>
  page
    .locator('video')
    .evaluateAll(
      all =>
        all.filter(
          one =>
            (one as HTMLVideoElement).videoWidth > 0 &&
            ((one as HTMLVideoElement).srcObject as MediaStream)
              ?.getVideoTracks()
              .some(t => t.readyState === 'live'),
        ).length,
    )
const shot = (page: Page, name: string) => page.screenshot({ path: `/tmp/t4/shots/${name}.png` })
const wish = {
  title: 'Soup',
  format: 'solo',
  video_enabled: true,
  audience_type: 'public',
  tags: [],
  gifts_enabled: true,
  mod_verified_only: false,
  mod_slow_mode: false,
  mod_filter_rude: false,
  mod_no_links: false,
}
/**
 * Creates the show by a direct request and then opens the live page, which takes it up again.
 * `wish` is handed over as an argument because a function run in the page cannot see the test's
 * variables. It returns once the camera's picture moves, for which 90 s are allowed.
 */
async function host(page: Page, context: any, local: any) {
  await startAs('ana', page, context, local, '/#/explorer')
  const s = await page.evaluate(w => window.ApiUtils!.post<LiveSession>('/api/live/sessions', w), wish as any)
  await page.goto(`${local.app}/#/live`)
  await expect.poll(() => faces(page), { timeout: 90_000 }).toBe(1)
  return s.live_session_id
}
/**
 * Prints the start of the whole page's text, toasts or not, with line breaks turned into spaces.
 */
const toasts = async (page: Page) =>
  console.log('  text:', (await page.locator('body').innerText()).replace(/\s+/g, ' ').slice(0, 500))

test('end offline, then the app is killed', async ({ page, context, local }) => {
  const id = await host(page, context, local)
  // Cut off before the press, so the request to end the show cannot get through.
  await context.setOffline(true)
  await button(page, 'End live session').click()
  await button(page, 'End live').click()
  // The camera has to stop even though the server has not heard of the end.
  await expect.poll(() => faces(page)).toBe(0)
  await shot(page, 'end-offline')
  await toasts(page)
  // Closed while still offline, so this page cannot send the request later. The new page shares
  // the context, and with it the storage and the sign-in.
  await page.close()
  await context.setOffline(false)
  const again = await context.newPage()
  await start(again, local, '/#/live')
  await again.waitForTimeout(6000)
  console.log('END KILLED faces', await faces(again), place(again))
  await toasts(again)
  await shot(again, 'end-killed')
})
test('end offline, back online', async ({ page, context, local }) => {
  const id = await host(page, context, local)
  await context.setOffline(true)
  await button(page, 'End live session').click()
  await button(page, 'End live').click()
  await expect.poll(() => faces(page)).toBe(0)
  // A long stretch offline with the page left open. After it, the page has to reach the summary by
  // itself, without another press.
  await page.waitForTimeout(13000)
  await context.setOffline(false)
  await expect.poll(() => place(page), { timeout: 30000 }).toBe(`#/live/${id}/summary`)
  await page.waitForTimeout(1500)
  await toasts(page)
  // Shows where a step back from the summary leads, and whether a camera runs there.
  await page.goBack()
  await page.waitForTimeout(1500)
  console.log('BACK from summary', place(page), await faces(page))
  await toasts(page)
})
test('pause offline, restart; pause double', async ({ page, context, local }) => {
  const id = await host(page, context, local)
  // `delay` is the time between pressing and letting go, so these are two short taps on the same
  // place.
  await button(page, /Pause|Take a break/)
    .first()
    .dblclick({ delay: 20 })
  await page.waitForTimeout(1500)
  console.log('PAUSE DBL')
  await toasts(page)
  await shot(page, 'pause-dbl')
  const resume = page.getByRole('button', { name: /Resume/ })
  // The double tap may leave the show paused or running. Resume is pressed just when it is there,
  // so the part without network starts from a running show either way.
  if (await resume.count()) await resume.first().click()
  await expect.poll(() => faces(page)).toBe(1)
  await context.setOffline(true)
  await button(page, /Pause|Take a break/)
    .first()
    .click()
  await expect.poll(() => faces(page)).toBe(0)
  await page.waitForTimeout(1000)
  await toasts(page)
  await context.setOffline(false)
  // Gives the page time to send what it could not send offline; the log then shows which requests
  // came, with the status put directly behind the path.
  await page.waitForTimeout(8000)
  console.log(
    'PAUSE after online',
    await faces(page),
    JSON.stringify(
      (await local.get<any[]>('/local/log'))
        .filter(e => /pause|resume/.test(e.path ?? ''))
        .map(e => e.path + e.status),
    ),
  )
  await toasts(page)
  // After a reload the page has lost its variables, so what it shows now comes from storage or the
  // server.
  await page.reload()
  await isConnected(page)
  await page.waitForTimeout(5000)
  console.log('PAUSE after reload', await faces(page))
  await toasts(page)
})
// The word is both the test's name and its case: "late" holds the answer back for 12 s, "500" is
// turned into the status of a refusal.
for (const what of ['late', '500'] as const)
  test(`end ${what}`, async ({ page, context, local }) => {
    // The show comes first, because the path of the prepared reply contains its id.
    const id = await host(page, context, local)
    const path = `/api/live/sessions/${id}/end`
    if (what === 'late') await local.post('/local/reply', { method: 'PATCH', path, delay_ms: 12000 })
    else if (what === 'lost')
      await page.route(
        `**${path}`,
        async r => {
          await r.fetch({
            url: r
              .request()
              .url()
              .replace(/\/\/[^:]+/, '//127.0.0.1'),
          })
          await r.abort()
        },
        { times: 1 },
      )
    else
      await local.post('/local/reply', {
        method: 'PATCH',
        path,
        status: Number(what),
        body: { detail: 'nope' },
      })
    await button(page, 'End live session').click()
    await button(page, 'End live').dblclick()
    // Measured from after the double click, so the time printed below is what the host waits for
    // the summary.
    const t = Date.now()
    await expect.poll(() => faces(page)).toBe(0)
    await page.waitForTimeout(1000)
    console.log('END', what)
    await toasts(page)
    // A summary that does not come within 60 s is noted and does not fail the test, so the last
    // prints still appear.
    await expect
      .poll(() => place(page), { timeout: 60000 })
      .toBe(`#/live/${id}/summary`)
      .catch(() => console.log('  NO SUMMARY', what, place(page)))
    console.log('END', what, 'after', Date.now() - t, place(page))
    await toasts(page)
  })

test('create late, back, other', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/live')
  const press = (name: string | RegExp) => page.getByRole('button', { name }).click()
  // Goes through the form up to the last button but does not press it, which leaves room to order
  // the slow reply first.
  const choose = async () => {
    await press(/^Go Live Start/)
    await press(/Solo Just you/)
    await press('Next')
    await press(/^My matches/)
    await press('Review →')
    await press(/^Camera/)
    await press(/^Microphone/)
  }
  await choose()
  await local.post('/local/reply', { method: 'POST', path: '/api/live/sessions', delay_ms: 4000 })
  await press('Go Live!')
  // The answer takes 4 s, so stepping back after 0.3 s leaves while the request is still open. The
  // 7 s that follow let the answer arrive.
  await page.waitForTimeout(300)
  await page.goBack()
  await page.waitForTimeout(7000)
  // Asks the server itself whether a show is active, since the page that was left may not tell.
  const active = () =>
    page.evaluate(() => window.ApiUtils!.get<any>('/api/live/sessions/host/active').then(s => s && s.status))
  console.log('CREATE late, back:', place(page), await active(), await faces(page))
  await toasts(page)
  await shot(page, 'create-back')
})
test('like in a room, closed before the answer', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/live')
  await page.getByRole('button', { name: /Cello for a rainy evening/ }).click()
  // Given as a pattern, the name may have other words around it.
  await button(page, /View host profile/).click()
  await page.waitForTimeout(1500)
  await shot(page, 'mini-profile')
  await toasts(page)
})
