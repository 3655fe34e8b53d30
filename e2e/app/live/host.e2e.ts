/*
 * Runs a whole stream with two people in two browser contexts, ana as the host and ben as a viewer
 * who becomes her guest. What one of them does is mostly checked on the other's page: the
 * invitation, the moving pictures, the thanks, the break and the end. The steps build on each
 * other, since Ben has to raise his hand before he can be added and has to be on stage before he
 * can be removed. Along the way the screens are checked for barriers.
 */
import type { Page } from '@playwright/test'
import type { LiveSession } from '#core/records/live.ts'
import { barriers } from '../../kit/barriers.ts'
import { expect, shortenSplash, test } from '../../kit/fixtures.ts'
import { isConnected, place, startAs } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'
import { tapAtOnce } from '../../kit/tap-at-once.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
/** How many people are seen moving. */
const faces = (page: Page) =>
  expect.poll(() =>
    page
      .locator('video')
      .evaluateAll(all => all.filter(one => (one as HTMLVideoElement).videoWidth > 0).length),
  )

const isOpenToAll = async (page: Page) => expect(await barriers(page)).toEqual([])

test('somebody hosts a stream, has a guest on the stage, and is given something', async ({
  page,
  context,
  local,
  browser,
}) => {
  // Has to be in place before the app starts, as the test later plays the phone's app state
  // through it.
  const phone = await playPhone(context)
  await startAs('ana', page, context, local, '/#/explorer')
  // Creates the session through the app's own client instead of the forms. Its id is needed at the
  // end for the addresses of both summaries.
  const { live_session_id: id } = await page.evaluate(() =>
    window.ApiUtils!.post<LiveSession>('/api/live/sessions', {
      title: 'Soup',
      format: 'multi',
      video_enabled: true,
      audience_type: 'public',
      tags: [],
      gifts_enabled: true,
      mod_verified_only: false,
      mod_slow_mode: false,
      mod_filter_rude: false,
      mod_no_links: false,
    }),
  )
  // Whoever was hosting finds themselves on air again.
  await page.goto(`${local.app}/#/live`)
  await faces(page).toBe(1)

  // A context of its own keeps Ben's sign-in apart from Ana's, in the size of a phone and with
  // touch.
  const others = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  await shortenSplash(others)
  const guest = await others.newPage()
  await startAs('ben', guest, others, local, '/#/live')
  await guest
    .getByRole('button', { name: /Join Live|Soup/ })
    .first()
    .click()
  await button(guest, 'Raise hand to join stage').click()

  await button(page, 'Invite').click()
  await isOpenToAll(page)
  // Whoever taps in the room just then isn't on air by it.
  await tapAtOnce(guest, '[role=dialog]', 'STAGE INVITE', 'Join & go live')
  await button(page, 'Add Ben').click()
  // It runs out after 24 s: only what has come is looked at.
  await expect(button(guest, 'Join & go live')).toBeVisible()
  expect(await barriers(guest, '[role=dialog]')).toEqual([])
  await button(guest, 'Join & go live').click()
  // Both pages have to show both people. A video counts once it has a width, which it lacks until
  // its stream delivers something.
  await faces(page).toBe(2)
  await faces(guest).toBe(2)
  // Also by somebody who holds the phone sideways.
  const upright = guest.viewportSize()!
  // Width and height are swapped, from 390 by 844 to 844 by 390.
  await guest.setViewportSize({ width: upright.height, height: upright.width })
  const heights = () => guest.locator('video').evaluateAll(all => all.map(one => one.clientHeight))
  // Measures the smallest video, so neither person may shrink to a strip in the 390 pixels of
  // height.
  expect(Math.min(...(await heights()))).toBeGreaterThan(150)
  await guest.setViewportSize(upright)

  // An impatient finger pays once.
  const coins = () =>
    guest.evaluate(
      async () => (await window.ApiUtils!.get<{ balance_cents: number }>('/api/gifts/wallet')).balance_cents,
    )
  const before = await coins()
  await button(guest, 'Send a gift').click()
  await guest.getByRole('button', { name: /^Crown/ }).click()
  await isOpenToAll(guest)
  await isOpenToAll(page)
  await button(guest, 'Send Crown · $50.00').dblclick()
  await expect(guest.getByRole('heading', { name: 'Crown sent!' })).toBeVisible()
  // The crown costs $50.00, which is 5000 cents. Had both clicks paid, 10000 would be gone.
  expect(await coins()).toBe(before - 5000)
  await button(guest, 'Done').click()
  await button(page, 'Thank Ben').click()
  await expect(guest.getByText('❤️ Ana sent you a heart!')).toBeVisible()

  // Nobody is filmed by a locked phone.
  await phone.emit(page, 'App', 'appStateChange', { isActive: false })
  await expect(guest.getByRole('heading', { name: 'Host took a break' })).toBeVisible()
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  // Coming back to the front has to restore the connection first; then the guest sees the break
  // end and both pictures move again.
  await isConnected(page)
  await expect(guest.getByRole('heading', { name: 'Host took a break' })).toBeHidden()
  await faces(guest).toBe(2)

  await button(page, 'Remove Ben').click()
  await faces(page).toBe(1)
  await button(page, 'End live session').click()
  await button(page, 'End live').click()
  await expect.poll(() => place(page)).toBe(`#/live/${id}/summary`)
  // The end reaches the guest without any action of his own, and his summary is marked as a
  // viewer's.
  await expect.poll(() => place(guest)).toContain(`#/live/${id}/summary?role=viewer`)
  // This context was made by hand, so the test closes it itself.
  await others.close()
})
