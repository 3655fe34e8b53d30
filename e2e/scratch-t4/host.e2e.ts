/*
 * Follows one live show in two browsers: Ana hosts, Ben comes on the stage, sends a gift and is
 * removed, and Ana ends the show. What one of them does is mostly checked on the other's page. The
 * steps depend on each other, so none can be left out or moved alone. The numbered prints between
 * them carry a clock, which shows how long the steps take.
 */
import type { Page } from '@playwright/test'
import type { LiveSession } from '#core/records/live.ts'
import { barriers } from '../kit/barriers.ts'
import { expect, shortenSplash, test } from '../kit/fixtures.ts'
import { isConnected, place, startAs } from '../kit/page-state.ts'
import { playPhone } from '../kit/phone.ts'

/**
 * `exact` holds for names given as text; for a pattern it is ignored.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
/** How many people are seen moving. */
const faces = (page: Page) =>
  expect.poll(() =>
    page
      .locator('video')
      .evaluateAll(all => all.filter(one => (one as HTMLVideoElement).videoWidth > 0).length),
  )

/**
 * Comparing with an empty list, not a count, makes a failure print the barriers that were found.
 */
const isOpenToAll = async (page: Page) => expect(await barriers(page)).toEqual([])

test('somebody hosts a stream, has a guest on the stage, and is given something', async ({
  page,
  context,
  local,
  browser,
}) => {
  // 200 s are for the whole test; the 25 s below are for one action on this page, and the guest's
  // page needs its own setting.
  test.setTimeout(200_000)
  page.setDefaultTimeout(25_000)
  const phone = await playPhone(context)
  // The last six digits of the clock in milliseconds. 123456 followed by 125956 means 2.5 s for
  // the step between; the count starts again at zero after 1000 s.
  console.log('1', Date.now() % 1e6)
  await startAs('ana', page, context, local, '/#/explorer')
  // The show is created by a direct request, which skips the form. Its id is kept for the
  // addresses at the end.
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
  console.log('2', Date.now() % 1e6)
  await page.goto(`${local.app}/#/live`)
  console.log('3', Date.now() % 1e6)
  await faces(page).toBe(1)

  // A second context has its own storage, so Ben can be signed in beside Ana.
  const others = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true })
  console.log('4', Date.now() % 1e6)
  await shortenSplash(others)
  const guest = await others.newPage()
  guest.setDefaultTimeout(25_000)
  console.log('5', Date.now() % 1e6)
  await startAs('ben', guest, others, local, '/#/live')
  console.log('6', Date.now() % 1e6)
  await guest
    .getByRole('button', { name: /Join Live|Soup/ })
    .first()
    .click()
  console.log('7', Date.now() % 1e6)
  await button(guest, 'Raise hand to join stage').click()

  console.log('8', Date.now() % 1e6)
  await button(page, 'Invite').click()
  console.log('9', Date.now() % 1e6)
  await isOpenToAll(page)
  console.log('10', Date.now() % 1e6)
  await button(page, 'Add Ben').click()
  // It runs out after 24 s: only what has come is looked at.
  console.log('11', Date.now() % 1e6)
  await expect(button(guest, 'Join & go live')).toBeVisible()
  // Looks within the dialog alone, not at the page behind it.
  expect(await barriers(guest, '[role=dialog]')).toEqual([])
  console.log('12', Date.now() % 1e6)
  await button(guest, 'Join & go live').click()
  console.log('13', Date.now() % 1e6)
  await faces(page).toBe(2)
  console.log('14', Date.now() % 1e6)
  await faces(guest).toBe(2)

  // An impatient finger pays once.
  const coins = () =>
    guest.evaluate(
      async () => (await window.ApiUtils!.get<{ balance_cents: number }>('/api/gifts/wallet')).balance_cents,
    )
  // Must be read before the gift is sent, as the check afterwards compares with it.
  const before = await coins()
  console.log('15', Date.now() % 1e6)
  await button(guest, 'Send a gift').click()
  console.log('16', Date.now() % 1e6)
  await guest.getByRole('button', { name: /^Crown/ }).click()
  console.log('17', Date.now() % 1e6)
  await isOpenToAll(guest)
  console.log('18', Date.now() % 1e6)
  await isOpenToAll(page)
  console.log('19', Date.now() % 1e6)
  await button(guest, 'Send Crown · $50.00').dblclick()
  console.log('20', Date.now() % 1e6)
  await expect(guest.getByRole('heading', { name: 'Crown sent!' })).toBeVisible()
  // The balance is in cents, so $50.00 is 5000. Had both presses of the double click paid, it
  // would be lower by 10000.
  expect(await coins()).toBe(before - 5000)
  console.log('21', Date.now() % 1e6)
  await button(guest, 'Done').click()
  console.log('22', Date.now() % 1e6)
  await button(page, 'Thank Ben').click()
  console.log('23', Date.now() % 1e6)
  await expect(guest.getByText('❤️ Ana sent you a heart!')).toBeVisible()

  // Nobody is filmed by a locked phone.
  console.log('24', Date.now() % 1e6)
  // Tells the app that it is no longer in front, as happens when the phone is locked. Ben's page
  // has to show the break without Ana pressing anything.
  await phone.emit(page, 'App', 'appStateChange', { isActive: false })
  console.log('25', Date.now() % 1e6)
  await expect(guest.getByRole('heading', { name: 'Host took a break' })).toBeVisible()
  console.log('26', Date.now() % 1e6)
  await phone.emit(page, 'App', 'appStateChange', { isActive: true })
  console.log('27', Date.now() % 1e6)
  await isConnected(page)
  console.log('28', Date.now() % 1e6)
  await expect(guest.getByRole('heading', { name: 'Host took a break' })).toBeHidden()
  console.log('29', Date.now() % 1e6)
  // Both pictures have to be back: the break must not cost Ben his place on the stage.
  await faces(guest).toBe(2)

  console.log('30', Date.now() % 1e6)
  await button(page, 'Remove Ben').click()
  console.log('31', Date.now() % 1e6)
  // Ana's own picture is the one left.
  await faces(page).toBe(1)
  console.log('32', Date.now() % 1e6)
  await button(page, 'End live session').click()
  console.log('33', Date.now() % 1e6)
  await button(page, 'End live').click()
  console.log('34', Date.now() % 1e6)
  await expect.poll(() => place(page)).toBe(`#/live/${id}/summary`)
  console.log('35', Date.now() % 1e6)
  // Ben lands on the summary of the same show, but in the role of a viewer.
  await expect.poll(() => place(guest)).toContain(`#/live/${id}/summary?role=viewer`)
  console.log('36', Date.now() % 1e6)
  // This context was opened by hand through `browser`, so the test closes it itself.
  await others.close()
})
