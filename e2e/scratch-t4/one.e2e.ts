/*
 * Starts a live session for Ana through the page's own API helper, stays on the live page for 25
 * seconds, then prints the number of video elements and the start of the page's text. What it
 * finds is read from the output.
 */
import { expect, test } from '../kit/fixtures.ts'
import { startAs } from '../kit/page-state.ts'
test('why no media', async ({ page, context, local }) => {
  test.setTimeout(100_000)
  const t = Date.now()
  // Attached before startAs, so messages from the first load are caught too, each with the
  // milliseconds since t.
  page.on('console', m => /Live|media|room/i.test(m.text()) && console.log(Date.now() - t, m.text().slice(0, 400)))
  await startAs('ana', page, context, local, '/#/explorer')
  await page.evaluate(w => window.ApiUtils!.post('/api/live/sessions', w), { title: 'Soup', format: 'solo', video_enabled: true, audience_type: 'public', tags: [], gifts_enabled: true, mod_verified_only: false, mod_slow_mode: false, mod_filter_rude: false, mod_no_links: false })
  await page.goto(`${local.app}/#/live`)
  await page.waitForTimeout(25000)
  console.log(Date.now() - t, await page.locator('video').count(), (await page.locator('body').innerText()).replace(/\s+/g, ' ').slice(0, 300))
})
