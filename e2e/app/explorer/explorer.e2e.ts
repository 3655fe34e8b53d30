/*
 * Tests the deck of the explorer itself: swiping by finger, key and button, undo, photos, and what
 * happens when searches or requests fail. Before each test ana is signed in; openDeck then waits
 * until the deck can be touched, and people asks the backend for the same search to learn who
 * should come in which order. Actions go to the card on top, and decisions reads from the recorded
 * requests whom ana liked or passed. A pass reaches the backend later than the swipe, since it can
 * still be undone.
 */
import type { Locator, Page } from '@playwright/test'
import type { DiscoverySearchResult } from '#core/records/discovery.ts'
import { newFinger } from '../../kit/finger.ts'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { started } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

test.use({ hasTouch: true })

/** The card on top: those beneath it can't be reached. */
const card = (page: Page) => page.getByRole('article')
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const nameOn = async (top: Locator) => (await top.getAttribute('aria-label'))!

const decisions = async (local: Local) =>
  (await local.asked<Record<string, string>>('/api/search/interaction')).map(({ body }) => [
    body.target_profile_secure_id,
    body.interaction_type,
  ])

/** Drags the top card so far; the returned finger still holds it. */
async function drag(page: Page, far: number) {
  // The finger comes down in the middle of the width and a third of the way down, then moves
  // sideways without any change in height. A negative distance goes left.
  const finger = await newFinger(page)
  const box = (await card(page).boundingBox())!
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 3]
  await finger.drag([x, y], [x + far, y])
  return finger
}

/** Who comes, in the deck's order. */
const people = (page: Page) =>
  page.evaluate(async () => {
    // Asks with the deck's default ages, so both get the same order. It runs in the page because
    // it needs the token from the storage there, so the app has to be open and signed in.
    const reply = await fetch('/api/search/?offset=0&limit=60', {
      method: 'POST',
      body: '{"min_age":18,"max_age":80}',
      headers: { authorization: `Bearer ${localStorage.getItem('jwt')}`, 'content-type': 'application/json' },
    })
    return ((await reply.json()) as DiscoverySearchResult).users!
  })

async function openDeck(page: Page, local: Local) {
  await page.goto(`${local.app}/#/explorer`)
  await expect(card(page)).toBeVisible()
  // The card is there before the splash has gone, which would take the finger.
  await started(page)
}

test.beforeEach(async ({ context, local }) => {
  await local.signIn(context, 'ana')
  // Runs before the page's own scripts in each new document, so the explorer finds the mark from
  // the start.
  await context.addInitScript(() => sessionStorage.setItem('explorer_location_asked', '1'))
})

test('a card follows the finger: it springs back, or flies to a like or a pass, which can be undone', async ({
  page,
  context,
  local,
}) => {
  const phone = await playPhone(context, 'ios', { Haptics: { impact: () => {}, notification: () => {} } })
  await openDeck(page, local)
  const [first, second, third, fourth] = await people(page)
  const called = (user = first) => `${user!.nickname}, ${user!.age}`
  await expect(card(page)).toHaveAccessibleName(called())

  const finger = await drag(page, 90)
  // m41 is the horizontal shift in the matrix: 90 pixels of finger have to move the card by just
  // 90.
  const shift = () => card(page).evaluate(element => new DOMMatrix(getComputedStyle(element).transform).m41)
  await expect.poll(shift).toBe(90)
  // A fast finger can throw a card over a short way, so it rests before it lets go. What is tested
  // here is the distance alone, which is too small to decide anything.
  await finger.rest()
  await finger.lift()
  await expect(card(page)).toHaveCSS('transform', 'none')
  await expect(card(page)).toHaveAccessibleName(called())
  expect(await decisions(local)).toEqual([])
  // The finger came down on the middle of the card, but it didn't tap.
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await (await drag(page, 190)).lift()
  await expect(card(page)).toHaveAccessibleName(called(second))
  await (await drag(page, -190)).lift()
  await expect(card(page)).toHaveAccessibleName(called(third))
  // The like is sent at once. The pass on the second person is missing because it is held back for
  // "Undo".
  await expect.poll(() => decisions(local)).toEqual([[first!.profile_secure_id, 'like']])
  // An impact and a notification keep their kind under different option names, so the first value
  // is taken, whatever it is called.
  const felt = () =>
    phone.calls
      .filter(({ name }) => name.startsWith('Haptics'))
      .map(({ options }) => Object.values(options)[0])
  await expect.poll(() => felt().slice(0, 4)).toEqual(['MEDIUM', 'SUCCESS', 'MEDIUM', 'MEDIUM'])

  await expect(page.getByText(`Passed on ${second!.nickname}`)).toBeVisible()
  await button(page, 'Undo').click()
  await expect(card(page)).toHaveAccessibleName(called(second))
  // There is one step back, and it has been used.
  await expect(button(page, 'Undo')).toHaveCount(0)
  await card(page).press('ArrowRight')
  await expect(card(page)).toHaveAccessibleName(called(third))

  // A key held down decides about one person only.
  for (const _ of 'held') await page.keyboard.down('ArrowLeft')
  await expect(card(page)).toHaveAccessibleName(called(fourth))
  // What was undone was never told.
  await expect
    .poll(() => decisions(local))
    .toEqual([
      [first!.profile_secure_id, 'like'],
      [second!.profile_secure_id, 'like'],
      [third!.profile_secure_id, 'dislike'],
    ])
})

test('a screen reader on a phone passes and likes by buttons, and has time to undo', async ({
  page,
  context,
  local,
}) => {
  await playPhone(context, 'android', { ScreenReader: { isEnabled: () => ({ value: true }) } })
  // The clock is replaced before the page loads, so that the timers of the deck run on it and ten
  // seconds can pass in a moment.
  await page.clock.install()
  await openDeck(page, local)
  const [first, second, third] = await people(page)
  // Matches by the start of the label, so the same locator goes on working when the name of the
  // next person takes its place.
  const pass = page.getByRole('button', { name: 'Pass on' })
  await expect(pass).toHaveText(`Pass on ${first!.nickname}`)
  await pass.press('Enter')
  await expect(pass).toHaveText(`Pass on ${second!.nickname}`)
  // The button keeps the focus while its text changes, so a person who can't see the deck needn't
  // look for it again.
  await expect(pass).toBeFocused()
  // Lets ten seconds go by. An "Undo" that went away by time would be gone when the next line
  // wants it.
  await page.clock.runFor(10_000)
  await button(page, 'Undo').click()
  await expect(pass).toHaveText(`Pass on ${first!.nickname}`)

  await pass.press('Enter')
  await expect(pass).toHaveText(`Pass on ${second!.nickname}`)
  await button(page, `Like ${second!.nickname}`).press('Enter')
  await expect(card(page)).toHaveAccessibleName(`${third!.nickname}, ${third!.age}`)
  await expect
    .poll(() => decisions(local))
    .toEqual([
      [first!.profile_secure_id, 'dislike'],
      [second!.profile_secure_id, 'like'],
    ])
  // It would lead back over somebody who came later.
  await expect(button(page, 'Undo')).toHaveCount(0)
})

test('after a like from the profile, the keyboard goes on with the next card', async ({ page, local }) => {
  await openDeck(page, local)
  const [first, second] = await people(page)
  await button(page, `View full profile of ${first!.nickname}`).press('Enter')
  await page.getByRole('dialog').getByRole('button', { name: 'Like' }).press('Enter')
  await expect(card(page)).toHaveAccessibleName(`${second!.nickname}, ${second!.age}`)
  // The button that had the focus went away with the profile. Without a new place for the focus,
  // the next key would reach no card.
  await expect(card(page)).toBeFocused()
})

test('a card caught on its way back flies to where the finger flicks it', async ({ page, local }) => {
  await openDeck(page, local)
  const [first] = await people(page)
  // All events come from one script, so the second touch falls into the spring back. The card is
  // pulled 100 to the right and let go, then pulled 60 to the left. Even if it still lies to the
  // right of its place, the direction of the flick decides: a dislike.
  await card(page).evaluate(async element => {
    const point = (type: string, clientX: number) =>
      element.dispatchEvent(new PointerEvent(type, { pointerId: 7, clientX, clientY: 300, bubbles: true }))
    point('pointerdown', 100)
    point('pointermove', 200)
    // Slowly: it is not thrown.
    await new Promise(resolve => setTimeout(resolve, 300))
    point('pointerup', 200)
    point('pointerdown', 200)
    point('pointermove', 140)
    point('pointerup', 140)
  })
  await expect.poll(() => decisions(local)).toEqual([[first!.profile_secure_id, 'dislike']])
})

test('whoever swipes fast through several pages meets everybody once', async ({ page, local }) => {
  // Starts to collect before the page is opened, so that trouble while loading is noticed as well.
  const wrong = troubles(page)
  await openDeck(page, local)
  const expected = (await people(page)).slice(0, 25).map(user => `${user.nickname}, ${user.age}`)
  const met: string[] = []
  for (const _ of expected) {
    // The name is read before the key sends the card away. Somebody shown twice or left out would
    // make this list differ from the expected one.
    met.push(await nameOn(card(page)))
    // The next card can be thrown while this one still flies.
    await card(page).press('ArrowLeft')
  }
  expect(met).toEqual(expected)
  // The last pass may still be waiting for its "Undo", so the number is polled.
  await expect.poll(async () => (await decisions(local)).length).toBe(25)
  expect(wrong).toEqual([])
})

test('a search that changes in mid-flight loses no like and skips nobody', async ({ page, local }) => {
  await openDeck(page, local)
  const [first, second] = await people(page)
  await button(page, 'Open filters').click()
  await expect(button(page, 'Apply Filters')).toBeVisible()
  // Decides and applies the filters in one script, with no pause in which the card could land. The
  // card lies under the filter sheet, so the key event is sent to it directly; cards further down
  // are inert and thus not matched.
  await page.evaluate(() => {
    const top = document.querySelector('[data-key]:not([inert]) article')!
    top.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', bubbles: true }))
    const buttons = [...document.querySelectorAll('button')]
    buttons.find(({ textContent }) => textContent?.trim() === 'Apply Filters')!.click()
  })
  await expect.poll(() => decisions(local)).toEqual([[first!.profile_secure_id, 'like']])
  // The second person must be on top: the first is not shown again, and the new search doesn't
  // swallow the next.
  await expect(card(page)).toHaveAccessibleName(`${second!.nickname}, ${second!.age}`)
})

test('a backend that stumbles costs neither a like nor the deck', async ({ page, context, local }) => {
  await openDeck(page, local)
  const [first, second] = await people(page)
  // The backend records the request even though it answers with an error, so the failed like
  // appears in the decisions.
  await local.post('/local/reply', { method: 'POST', path: '/api/search/interaction', status: 500 })
  await card(page).press('ArrowRight')
  const like = [first!.profile_secure_id, 'like']
  await expect.poll(() => decisions(local)).toEqual([like])
  // Closing the page leaves the repeat to the next one, so the like has to be kept somewhere that
  // outlives it.
  await page.close()

  await local.post('/local/reply', { method: 'POST', path: '/api/search/', status: 500 })
  const next = await context.newPage()
  // It tries again in a moment, on a busy machine before all of the page has loaded.
  await next.goto(`${local.app}/#/explorer`, { waitUntil: 'commit' })
  await expect(next.getByRole('heading', { name: "Couldn't load profiles" })).toBeVisible()
  await expect(card(next)).toHaveAccessibleName(`${second!.nickname}, ${second!.age}`, { timeout: 10_000 })
  // The same like twice: the attempt that failed and its repeat. The first person is not offered
  // again in the meantime.
  await expect.poll(() => decisions(local)).toEqual([like, like])
})

test('without a network there is a way to try again, and an empty search says so', async ({
  page,
  local,
}) => {
  // Asks for a question mark after the path, which leaves the requests for likes and passes alone.
  const search = /\/api\/search\/\?/
  await page.route(search, route => route.abort())
  await page.goto(`${local.app}/#/explorer`)
  await expect(page.getByRole('heading', { name: "Couldn't load profiles" })).toBeVisible()
  const nobody = { users: [], total_count: 0 }
  // The empty result is prepared before the way is opened again. The other way round, a repeat in
  // between could fetch real people.
  await local.post('/local/reply', { method: 'POST', path: '/api/search/', status: 200, body: nobody })
  await page.unroute(search)
  // The connection may have come back meanwhile: that tries again by itself.
  const retry = button(page, 'Retry')
  await expect(async () => {
    if (await retry.isVisible()) await retry.click({ timeout: 1000 })
    await expect(page.getByRole('heading', { name: "You've seen everyone nearby" })).toBeVisible()
  }).toPass()
  // The empty result has been used up by now, so this search finds people again.
  await button(page, 'Refresh').click()
  await expect(card(page)).toBeVisible()
})

test('taps beside the face page through the photos', async ({ page, local }) => {
  await openDeck(page, local)
  const photo = page.getByRole('progressbar', { name: /^Photo/ })
  const photos = Number(await photo.getAttribute('aria-valuemax'))
  // With a single photo, the taps below could prove nothing.
  expect(photos).toBeGreaterThan(1)
  await button(page, 'Previous photo').tap()
  await expect(photo).toHaveAccessibleName(`Photo 1 of ${photos}`)
  // Goes one tap past the end. With 3 photos the taps give 2, 3 and 3 again: the last one stays,
  // as the first did before.
  for (let shown = 2; shown <= photos + 1; shown++) {
    await button(page, 'Next photo').tap()
    await expect(photo).toHaveAccessibleName(`Photo ${Math.min(shown, photos)} of ${photos}`)
  }
  await page.getByRole('button', { name: 'View full profile of' }).tap()
  await expect(page.getByRole('dialog')).toBeVisible()
})

test('the deck waits while other screens lie over it, and takes up what was changed there', async ({
  page,
  local,
}) => {
  await openDeck(page, local)
  const [, second] = await people(page)
  await card(page).press('ArrowLeft')
  await expect(card(page)).toHaveAccessibleName(`${second!.nickname}, ${second!.age}`)
  await button(page, 'View matches').click()
  await expect(page).toHaveURL(/matches/)
  await page.goBack()
  // The deck goes on where it was. Had it started over, the person passed on could be back on top.
  await expect(card(page)).toHaveAccessibleName(`${second!.nickname}, ${second!.age}`)

  await button(page, 'View matches').click()
  await expect(page).toHaveURL(/matches/)
  // Leaves new filters in the storage, with the mark that they have changed, the way another
  // screen would. The deck has to take them up on the return without a reload.
  await page.evaluate(() => {
    localStorage.setItem('explorer_filters', '{"genders":["Non-binary"]}')
    localStorage.setItem('explorer_filters_dirty', '1')
  })
  await page.goBack()
  await expect(button(page, 'Open filters (1 active)')).toBeVisible()

  // Back from a step of verification.
  await button(page, 'View matches').click()
  await expect(page).toHaveURL(/matches/)
  await page.evaluate(() => {
    location.hash = '#/explorer?resumeAction=accept_date'
  })
  await expect(page.getByText('Step complete! Keep going to unlock this feature.')).toHaveCount(1)
  // The action is taken out of the address once it is dealt with, so that a reload or Back doesn't
  // bring the message again.
  await expect(page).toHaveURL(/#\/explorer$/)
  // One step of several opens nothing yet.
  await local.patch('/local/people/ana', { gates: { can_message: false } })
  await button(page, 'View matches').click()
  await expect(page).toHaveURL(/matches/)
  await page.evaluate(() => {
    location.hash = '#/explorer?resumeAction=message'
  })
  await expect(page.getByText('Some steps are still missing to unlock this feature.')).toBeVisible()
})

test('a profile that cannot be read at the start is no empty deck, and "Retry" makes up for it', async ({
  page,
  local,
}) => {
  // 99 times is more than the test can use up, so the profile keeps failing through the reload as
  // well.
  const failure = { method: 'GET', path: '/api/profile/me', status: 500, body: {}, times: 99 }
  await local.post('/local/reply', failure)
  await page.goto(`${local.app}/#/explorer`)
  // The search needs no profile, unless somebody has left filters here: they may be another person's.
  await expect(card(page)).toBeVisible()
  await expect(page.getByRole('button', { name: /boost/i })).toBeVisible()
  await page.evaluate(() => localStorage.setItem('explorer_filters', '{"genders":["Female"]}'))
  await page.reload()
  await expect(page.getByText("Couldn't load profiles")).toBeVisible()
  // The backend would go on failing, so the browser's request is answered here. A patch without
  // changes returns the person as they are, which gives a real profile.
  await page.route('**/api/profile/me', async route =>
    route.fulfill({ json: (await local.patch<{ profile: object }>('/local/people/ana')).profile }),
  )
  // One press has to read the profile again as well as search: the stored filters can't be used
  // before it is known whose they are.
  await button(page, 'Retry').click()
  await expect(card(page)).toBeVisible()
  // Comes last of what the explorer prepares.
  await expect(page.getByRole('button', { name: /boost/i })).toBeVisible()
})
