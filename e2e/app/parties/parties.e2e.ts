/*
 * Looks for parties the way a guest with a touch screen does, first in the list and then on the
 * map. The requests to the nearby search are the second witness: after a filter or a move of the
 * map, the newest one shows what the app really asked for. The list test uses the backend's own
 * parties, while the map test replaces the answer with a single party at a known spot.
 */
import type { Page } from '@playwright/test'
import type { NearbyRequest } from '#core/records/parties.ts'
import { barriers } from '../../kit/barriers.ts'
import { newFinger } from '../../kit/finger.ts'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { atRest } from '../../kit/page-state.ts'

const HERE = { latitude: 40.7228, longitude: -74.016 }
test.use({ hasTouch: true, geolocation: HERE, permissions: ['geolocation'] })

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
/**
 * Gives the bodies of the searches so far. The tests take the last one as the newest, and poll
 * where the request may still be on its way.
 */
const searches = async (local: Local) =>
  (await local.asked<NearbyRequest>('/api/party/nearby')).map(({ body }) => body)

test('an evening is found in the list: joined, looked at, filtered', async ({ page, context, local }) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/parties`)
  await expect(page.getByText('within 50 miles')).toBeVisible()
  await expect.poll(async () => (await searches(local)).at(-1)).toMatchObject({ ...HERE, radius_miles: 50 })

  // The tray follows the finger; its list can be changed while it is up.
  const tray = button(page, /parties nearby swipe up/)
  // The tray is measured first, because the finger works in page coordinates. It goes from 30
  // pixels below the top edge to 200 above it, a way of 230 pixels.
  const { x, y } = (await tray.boundingBox())!
  const finger = await newFinger(page)
  await finger.drag([x + 80, y + 30], [x + 80, y - 200])
  await finger.lift()
  await expect(button(page, /swipe down to collapse/)).toBeVisible()
  // The tray may still be sliding after the finger has left, and a tap on a moving tab could miss.
  await atRest(page)
  await page.getByRole('tab', { name: 'My Parties' }).tap()
  await expect(page.getByText('Host', { exact: true }).first()).toBeVisible()
  await page.getByRole('tab', { name: 'Nearby' }).tap()

  const card = page
    .getByRole('article')
    .filter({ has: button(page, 'Join this party') })
    .first()
  // The name has to be read before joining. `card` is looked up anew at each use and asks for a
  // join button, so after the tap it would mean another party. `same` goes by the name and keeps
  // to this one.
  const name = (await card.locator('strong').textContent())!
  const same = page.getByRole('article').filter({ hasText: name })
  await card.getByRole('button', { name: 'Join this party' }).tap()
  await expect(same.getByText('Pending')).toBeVisible()
  await expect(page.getByText('Join request sent!')).toBeVisible()
  expect(await local.asked('/api/party/join-request')).toHaveLength(1)

  await same.getByRole('button').tap()
  await expect(page).toHaveURL(/#\/party\/\d+/)
  await page.goBack()
  // The state must survive leaving the list and coming back.
  await expect(same.getByText('Pending')).toBeVisible()

  await button(page, 'Open filters').tap()
  await page.getByRole('switch', { name: 'Search everywhere, ignore radius' }).tap()
  await expect(page.getByText('All locations')).toBeVisible()
  expect(await barriers(page, '[role=dialog]')).toEqual([])
  await button(page, 'Apply filters').tap()
  await expect(page.getByText('1 filter active')).toBeVisible()
  const everywhere = (await searches(local)).at(-1)!
  // Searching everywhere leaves the position out of the request. The radius of 50 is still sent,
  // so the missing latitude is what marks such a search.
  expect([everywhere.latitude, everywhere.radius_miles]).toEqual([undefined, 50])
  expect(wrong).toEqual([])
})

test('a pin tells of its party and leads there; the map offers to look elsewhere', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  // The title holds markup on purpose. It must be shown letter for letter: the pin is sought by
  // the full text, tags included, and wouldn't be found if they were rendered. The pin lies 0.004
  // degrees east of the user.
  const party = {
    party_id: 1,
    party_title: '<b>Quiet</b> Disco',
    party_type: 'karaoke',
    latitude: HERE.latitude,
    longitude: HERE.longitude + 0.004,
    attendee_count: 9,
    distance_miles: 0.21,
  }
  // The same answer is kept for up to nine searches, since coming back and moving the map may each
  // ask again.
  await local.post('/local/reply', {
    method: 'POST',
    path: '/api/party/nearby',
    status: 200,
    body: { parties: [party] },
    times: 9,
  })
  await page.goto(`${local.app}/#/parties`)
  // The party's entry in the list could bear the same name, so the marker's class narrows the
  // search to the map.
  const pin = button(page, party.party_title).and(page.locator('.leaflet-marker-icon'))
  await pin.tap()
  // The distance is rounded to one decimal: 0.21 becomes 0.2.
  await expect(page.getByText('9 going · 0.2 miles')).toBeVisible()
  expect(await barriers(page, '.leaflet-popup')).toEqual([])
  await button(page, 'View Party →').tap()
  await expect(page).toHaveURL(/#\/party\/1$/)
  await page.goBack()

  const ground = page.locator('.leaflet-container')
  const { x, y, width, height } = (await ground.boundingBox())!
  // Each round drags the map from near its right edge to near its left, so the east comes into
  // view. The steps in between make it a movement that the map can follow.
  for (let n = 0; n < 2; n++) {
    await page.mouse.move(x + width - 20, y + height / 2)
    await page.mouse.down()
    await page.mouse.move(x + 20, y + height / 2 + 20, { steps: 4 })
    await page.mouse.up()
  }
  await button(page, 'Search this area').tap()
  await expect(button(page, 'Search this area')).toBeHidden()
  // The new centre must lie more than 0.02 degrees east of the user, past -73.996 when starting
  // from -74.016. A search at the old place can't pass.
  await expect
    .poll(async () => (await searches(local)).at(-1)!.longitude)
    .toBeGreaterThan(HERE.longitude + 0.02)
})
