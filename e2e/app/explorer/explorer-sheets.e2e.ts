/*
 * Tests what opens over the deck of the explorer: filters, saved searches, profiles, matches,
 * contact, gifts, invitations, reports and banners. Where a test needs certain people, find puts
 * cards made by person in place of the search result before the page is opened; the others use the
 * ordinary search. The page is then operated like a user would, and the requests that the backend
 * has recorded show what was really sent. Signing in comes first, as the explorer is opened by its
 * address.
 */
import type { Page } from '@playwright/test'
import type { DiscoverySearchRequest, DiscoveryUserCard } from '#core/records/discovery.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { isConnected, place } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

/**
 * Gives undefined before the first search, so a poll on it can start at once and wait.
 */
const lastSearch = async (local: Local) =>
  (await local.asked('/api/search/')).at(-1)?.body as DiscoverySearchRequest | undefined

/**
 * Names match as substrings here, unlike in an exact search: "Open filters" also finds "Open
 * filters (1 active)". Where that gives several matches, a caller has to pick one.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const press = (page: Page, name: string | RegExp) => button(page, name).click()

/** Puts these people into the deck in place of those whom the search finds. */
const find = (local: Local, users: DiscoveryUserCard[]) =>
  local.post('/local/reply', {
    method: 'POST',
    path: '/api/search/',
    status: 200,
    body: { users, total_count: users.length },
    times: 9,
  })
/**
 * The id belongs to a person whom the backend knows, so that a like or a gift for the card has a
 * real receiver. Fields in more come last and can replace the defaults.
 */
const person = async (local: Local, nickname: string, more: DiscoveryUserCard = {}) => {
  const { profile_secure_id } = await local.person(nickname)
  return { profile_secure_id, nickname, age: 30, ...more } satisfies DiscoveryUserCard
}

test('filters change the deck, outlive a restart, and stay with their person', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/explorer`)
  await press(page, 'Open filters')
  await press(page, 'Non-binary')
  await press(page, 'Min Any')
  // 95 lies above the range and is brought down to 80. The upper end stands at 80 as well, which
  // is why the text says "Exactly".
  await page.getByRole('spinbutton').fill('95')
  await page.keyboard.press('Enter')
  await expect(page.getByText('Exactly 80 years old')).toBeVisible()
  await page.getByRole('slider', { name: 'Minimum age' }).fill('30')
  // The upper end takes the lower one along; from one place, each way moves its own end.
  const distance = (await page.getByRole('slider', { name: 'Maximum distance' }).boundingBox())!
  const drag = async (from: number, to: number) => {
    // Turns a share of the track into a point on the screen. With x 100 and width 200, 0.25 gives
    // 150, and -0.5 gives 0, which lies left of the track.
    const at = (part: number) =>
      [distance.x + part * distance.width, distance.y + distance.height / 2] as const
    await page.mouse.move(...at(from))
    await page.mouse.down()
    await page.mouse.move(...at(to), { steps: 5 })
    await page.mouse.up()
  }
  // Pulls well past the left edge, so the value has to stop at 0 instead of following the pointer.
  await drag(1, -0.5)
  await expect(page.getByText('Exactly 0 miles away')).toBeVisible()
  await drag(0, 0.25)
  await expect(page.getByText('Within 50 miles')).toBeVisible()
  await press(page, 'Apply Filters')
  // Four fields make three active filters, since both ages count as one.
  const wanted = { min_age: 30, max_age: 80, max_distance: 50, genders: ['Non-binary'] }
  await expect.poll(() => lastSearch(local)).toEqual(wanted)
  await expect(button(page, 'Open filters (3 active)')).toBeVisible()

  // The search after the reload has the same body as the one before. Only the greater number
  // proves that a new one was made.
  const before = (await local.asked('/api/search/')).length
  await page.reload()
  await expect(button(page, 'Open filters (3 active)')).toBeVisible()
  await expect.poll(async () => (await local.asked('/api/search/')).length).toBeGreaterThan(before)
  expect(await lastSearch(local)).toEqual(wanted)

  const { access_token, refresh_token } = await local.post<Record<string, string>>('/local/session', {
    of: 'ben',
  })
  // Changes the person without signing out: ben's tokens replace ana's in the storage, where
  // everything else stays. The next search must then go out with the plain age range and none of
  // her filters.
  await page.evaluate(
    tokens => {
      for (const [key, value] of Object.entries(tokens)) localStorage.setItem(key, value!)
    },
    { jwt: access_token, refresh_token },
  )
  await page.reload()
  await expect.poll(() => lastSearch(local)).toEqual({ min_age: 18, max_age: 80 })
  await expect(button(page, 'Open filters')).toBeVisible()
})

test('a saved search brings its filters back', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.app}/#/explorer`)
  await press(page, 'Open filters')
  await press(page, 'Female')
  await press(page, '+ Save current')
  await page.getByLabel('Name this search…').fill(' Weekend ')
  await page.keyboard.press('Enter')
  await expect(button(page, 'Delete Weekend')).toBeVisible()
  // A second press takes the choice back, so the search below goes out without a gender. When
  // "Female" returns after the reload, it can come from nowhere but the saved search.
  await press(page, 'Female')
  await press(page, 'Apply Filters')
  await expect.poll(() => lastSearch(local)).toEqual({ min_age: 18, max_age: 80 })

  await page.reload()
  await press(page, 'Open filters')
  // "Delete Weekend" matches this name too, hence the first one. Choosing a saved search starts it
  // without "Apply Filters".
  await button(page, 'Weekend').first().click()
  await expect.poll(() => lastSearch(local)).toEqual({ min_age: 18, max_age: 80, genders: ['Female'] })

  await press(page, 'Open filters (1 active)')
  await press(page, 'Delete Weekend')
  await expect(page.getByText('No saved searches yet')).toBeVisible()
})

test('a like from the profile is sent once, and its match celebrated once', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  const cleo = await person(local, 'cleo')
  await find(local, [cleo, await person(local, 'mia')])
  await page.goto(`${local.app}/#/explorer`)
  await press(page, 'View full profile of cleo')
  // The open sheets are spread into an array, which can be passed from the page to the test.
  await expect.poll(() => page.evaluate(() => [...(window.__openSheets ?? [])])).toEqual(['explorer-detail'])
  await page.getByRole('dialog', { name: 'Profile of cleo' }).getByRole('button', { name: 'Like' }).click()
  const match = page.getByRole('dialog', { name: "It's a Match!" })
  await expect(match).toContainText('You and cleo liked each other')
  await expect(match.getByRole('img', { name: 'You' })).toBeVisible()

  await isConnected(page)
  // Listens in on the toasts before the event is sent. Each text is noted and then shown as usual,
  // and the list hangs on window so that a later evaluate can read it.
  await page.evaluate(() => {
    const said: string[] = []
    const { show } = window.ToastUtils!
    Object.assign(window, { said })
    window.ToastUtils!.show = (...toast) => {
      said.push(toast[0])
      show.apply(window.ToastUtils, toast)
    }
  })
  const payload = { matched_user_secure_id: cleo.profile_secure_id, matched_user_name: 'cleo' }
  // Reports the same match a second time, by event, after the like has already opened the
  // celebration. There must still be one dialog.
  await local.post('/local/emit', { to: 'ana', event: 'mutual_match', payload })
  await expect(match).toHaveCount(1)
  await match.getByRole('button', { name: 'Keep Browsing' }).click()
  await expect(match).toHaveCount(0)
  // Nothing was said over the celebration, or waits behind it.
  await local.post('/local/emit', { to: 'ana', event: 'user_liked_you', payload: {} })
  await expect(page.getByText('Someone liked your profile!')).toBeVisible()
  // The toast about the new like comes last and serves as a mark: anything said or kept back for
  // the match would stand in the list beside it.
  expect(await page.evaluate(() => Reflect.get(window, 'said'))).toEqual(['💕 Someone liked your profile!'])
  await expect(button(page, 'Call mia')).toBeVisible()
  expect((await local.asked('/api/search/interaction')).map(({ body }) => body)).toEqual([
    { target_profile_secure_id: cleo.profile_secure_id, interaction_type: 'like' },
  ])
})

test('everybody can be reached in the ways that they allow', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  const closed = { allow_direct_call: false, allow_direct_message: false }
  // Each row holds what differs from the defaults and the buttons expected, in their order. Closed
  // calls move the message to the front, as with mia; a minimum gift opens a way to call even
  // where calls are closed, as with otto.
  const kinds: [nickname: string, fields: DiscoveryUserCard, buttons: string[]][] = [
    ['ben', {}, ['Call ben', 'Send a gift and message to ben']],
    ['cleo', { allow_direct_message: false }, ['Call cleo', 'Send a gift and message to cleo']],
    ['mia', { allow_direct_call: false }, ['Message mia', 'Send a gift to mia']],
    ['nina', closed, ['Send a gift and message to nina']],
    ['otto', { ...closed, call_gift_min_cents: 1000 }, ['Send a gift to call otto', 'Message otto']],
  ]
  // Promise.all keeps the order of the rows, so the deck brings the people in the order in which
  // the loop expects them.
  await find(local, await Promise.all(kinds.map(([nickname, fields]) => person(local, nickname, fields))))
  await page.goto(`${local.app}/#/explorer`)
  for (const [nickname, , buttons] of kinds) {
    const bar = page.getByRole('group', { name: 'Contact' }).getByRole('button')
    // Waits for the new card, whose name is in the label. The line after it reads all labels once,
    // without trying again, and could otherwise still see the card before.
    await expect(bar.first()).toHaveAccessibleName(buttons[0]!)
    expect(await bar.evaluateAll(all => all.map(one => one.ariaLabel))).toEqual(buttons)
    // Otto comes last and must stay on top, because the steps after the loop use his buttons.
    if (nickname !== 'otto') await page.getByRole('article').first().press('ArrowLeft')
  }

  await press(page, 'Message otto')
  const first = page.getByRole('dialog', { name: 'Match first to message' })
  await expect(first).toContainText('otto prefers to receive messages only from matches.')
  await first.getByRole('button', { name: 'Close', exact: true }).click()

  await press(page, 'Send a gift to call otto')
  const gift = page.getByRole('dialog', { name: 'otto requires a gift to receive calls' })
  // 1000 cents are $10. A gift for $5 would not be enough and so is not offered.
  await expect(gift).toContainText('$10')
  await expect(button(page, 'Sparkle, $5')).toHaveCount(0)
  await gift.getByRole('button', { name: /Gift & Call/ }).click()
  const { profile_secure_id: otto } = await person(local, 'otto')
  // The conversation opens by itself where there is one.
  await expect.poll(() => place(page)).toContain(otto)
  expect(await local.asked('/api/gifts/send')).toMatchObject([{ body: { receiver_profile_secure_id: otto } }])
})

test('somebody is asked out from the deck, then reported; no second tap falls through', async ({
  page,
  context,
  local,
}) => {
  // Gives the app something to minimise, and the call would be recorded in phone.calls. The end of
  // the test relies on that.
  const phone = await playPhone(context, 'android', { App: { minimizeApp: () => {} } })
  await local.signIn(context, 'ana')
  const cleo = await person(local, 'cleo')
  await find(local, [cleo])
  await page.goto(`${local.app}/#/explorer`)
  const profile = page.getByRole('dialog', { name: 'Profile of cleo' })
  // Returns the entry without clicking it, so that a caller can also check that it is disabled.
  const menu = async (entry: string) => {
    await press(page, 'View full profile of cleo')
    await profile.getByRole('button', { name: 'More actions' }).click()
    return profile.getByRole('menuitem', { name: entry })
  }
  await menu('')
  await page.keyboard.press('Escape')
  await expect(profile.getByRole('menu')).toHaveCount(0)
  // Runs inside the page in one go, since a round trip for each step could take longer than the
  // sheet needs to leave. The place of the button is measured first; one frame after closing, the
  // sheet must still lie there and catch a second tap.
  const isCovered = await profile.getByRole('button', { name: 'Send Message' }).evaluate(async message => {
    const { x, y } = message.getBoundingClientRect()
    document.querySelector<HTMLElement>('[role=dialog] [aria-label=Close]')!.click()
    await new Promise(requestAnimationFrame)
    return !!document.elementFromPoint(x + 20, y + 20)?.closest('.bottom-sheet')
  })
  expect(isCovered).toBe(true)
  await expect(profile).toHaveCount(0)

  await (await menu('Schedule Date')).click()
  const date = page.getByRole('dialog', { name: 'Schedule a Date' })
  await date.getByRole('button', { name: 'Find Mutual Times' }).click()
  // Takes the first button that ends like a time: in "7:30 PM" the pattern finds "0 PM". Which
  // times are offered doesn't matter.
  await date
    .getByRole('button', { name: /\d [AP]M$/ })
    .first()
    .click()
  await date.getByLabel('Where').fill('The Green Kettle')
  await date.getByRole('button', { name: 'Send Invite' }).click()
  await expect(page.getByRole('article')).toContainText('Invited')
  // The entry has changed its name and can't be used again. The menu stays open, and the next step
  // takes "Report" from it.
  await expect(await menu('Already invited')).toBeDisabled()

  await profile.getByRole('menuitem', { name: 'Report' }).click()
  const report = page.getByRole('dialog', { name: 'Report User' })
  await expect(report).toContainText('Report cleo for inappropriate behavior')
  await expect(profile).toHaveCount(0)
  // Back on the phone has to close the report and go no further: were it to pass the sheet by, the
  // app would be minimised.
  await phone.emit(page, 'App', 'backButton', { canGoBack: true })
  await expect(report).toHaveCount(0)
  expect(phone.calls.filter(({ name }) => name === 'App.minimizeApp')).toEqual([])
})

test('a gift goes out with its note, as far as the coins reach', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  // 400 cents and the missing $1.00 make $5.00, the price of the chocolate. The rose can be paid
  // for.
  await local.patch('/local/people/ana', { wallet: { balance_cents: 400 } })
  const cleo = await person(local, 'cleo', { gifts_received_count: 6 })
  await find(local, [cleo])
  await page.goto(`${local.app}/#/explorer`)
  await press(page, 'Send a gift and message to cleo')
  const sheet = page.getByRole('dialog', { name: 'Send a Gift' })
  await sheet.getByRole('button', { name: 'Chocolate' }).click()
  await expect(sheet).toContainText('You need $1.00 more for Chocolate')
  await sheet.getByRole('button', { name: 'Rose' }).click()
  await sheet.getByLabel('Add a message (optional)').fill(' For you ')
  await sheet.getByRole('button', { name: /^Send/ }).click()
  await expect(sheet).toHaveCount(0)
  // The card started with 6 gifts and counts the new one itself, though the search result still
  // says 6.
  await expect(page.getByText('7 flowers')).toBeVisible()
  // The note arrives without the spaces around it, and a list with one entry also means that one
  // gift was sent.
  expect(await local.asked('/api/gifts/send')).toMatchObject([
    { body: { receiver_profile_secure_id: cleo.profile_secure_id, message: 'For you' } },
  ])
})

test('one banner a visit, the most useful first; a refused location is asked for once', async ({
  page,
  context,
  local,
}) => {
  // Opening an address writes it into the title instead, where the test can read it. As an init
  // script it is in place again after each reload.
  await context.addInitScript(() => {
    window.open = address => {
      document.title = String(address)
      return null
    }
  })
  await playPhone(context, 'ios', { Geolocation: { checkPermissions: () => ({ location: 'denied' }) } })
  await local.patch('/local/people/nina', {
    tips: ['safety_primer'],
    profile: { onboarding_completed: true },
  })
  await local.signIn(context, 'nina')
  await page.goto(`${local.app}/#/explorer`)
  // Banners are regions, so a count of 0 over all regions means that no banner is shown at all.
  const banner = (name: string) => page.getByRole('region', { name })
  await expect(banner("See who's near you")).toBeVisible()
  await expect(banner('Add a photo to get seen')).toHaveCount(0)
  await press(page, 'Enable')
  await expect(page).toHaveTitle('app-settings:')
  // No other banner moves up within the same visit. A reload begins the next visit and brings the
  // next in line: photo, profile, then the tip.
  await expect(page.getByRole('region')).toHaveCount(0)

  await page.reload()
  await expect(banner('Add a photo to get seen')).toBeVisible()
  await press(page, 'Dismiss photo reminder')
  await page.reload()
  await press(page, /Complete your profile/)
  await expect(page.getByRole('dialog', { name: /^Unlock/ })).toBeVisible()
  // The profile banner was opened and not dismissed, and that is enough for it to make way on the
  // next visit.
  await page.reload()
  await expect(banner('Trust Shields Explained')).toBeVisible()
  await press(page, 'Close tip')
  await expect(page.getByRole('region')).toHaveCount(0)
})
