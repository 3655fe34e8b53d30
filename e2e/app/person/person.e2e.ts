/*
 * Drives the profile page of somebody else, and one's own, in a browser with touch, signed in as
 * Ana before each test. The tests act through roles and visible names, and several then compare
 * what reached the local service with what was tapped or typed. People and refusals are set up
 * through `local` before the step that depends on them, and requests are read back from it
 * afterwards. The helpers take the page or the local service as an argument and keep nothing
 * between tests.
 */
import type { Page } from '@playwright/test'
import { fieldTime } from '#core/time/field-time.ts'
import { newFinger } from '../../kit/finger.ts'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { place } from '../../kit/page-state.ts'

// The photo test sends raw touch points, so the browser has to present itself as a device with
// touch.
test.use({ hasTouch: true })

/**
 * With `exact` a string has to match the whole name, so 'Like profile' finds no longer one.
 * Playwright ignores it for a regular expression, which is why /Send a Rose/ may match just a part
 * of the name.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const sheet = (page: Page, name: string) => page.getByRole('dialog', { name, exact: true })

/** Toasts wait for each other: one that was read is closed. */
async function told(page: Page, text: string) {
  const toast = page.locator('.lu-toast', { hasText: text })
  await expect(toast).toBeVisible()
  await toast.getByRole('button', { name: 'Dismiss notification' }).click()
}

/**
 * Asked from the service at each call, so the tests need no fixed id in their addresses or
 * expected bodies.
 */
const idOf = async (local: Local, nickname: string) => (await local.person(nickname)).profile_secure_id
const open = async (page: Page, local: Local, nickname: string) =>
  page.goto(`${local.app}/#/explorer/${await idOf(local, nickname)}`)

/** The bodies of what was sent to an address. */
const sent = async (local: Local, path: string) => (await local.asked(path, 'POST')).map(({ body }) => body)

test.beforeEach(async ({ context, local }) => {
  await local.signIn(context, 'ana')
})

test('a profile from a link tells who it is, and takes a like back that is refused', async ({
  page,
  local,
}) => {
  const wrong = troubles(page)
  // Has to be set before the page opens, because the button 'Cleo prefers to match first' depends
  // on it.
  await local.patch('/local/people/cleo', { settings: { message_privacy: 'matches_only' } })
  await open(page, local, 'cleo')
  await expect(page.getByRole('heading', { name: 'Cleo, 27' })).toBeVisible()

  const like = button(page, 'Like profile')
  await button(page, 'Cleo prefers to match first').click()
  await sheet(page, 'Match first to message').getByRole('button', { name: 'Send a Like Instead' }).click()
  // Cleo likes Ana already, and now takes messages.
  await expect(page.getByText("It's a match!", { exact: true })).toBeVisible()
  await expect(button(page, 'Send message')).toBeVisible()
  // The second tap of a double one doesn't turn it again.
  await like.dblclick()
  // The end of the text is pinned: "Liked" would fail, so this waits until the like has been taken
  // back.
  await expect(like).toHaveText(/Like$/)
  const target_profile_secure_id = await idOf(local, 'cleo')
  // The whole list is compared. One like came from the sheet, and the double tap may add a single
  // dislike; a third request from its second tap would break the match.
  await expect
    .poll(() => sent(local, '/api/search/interaction'))
    .toEqual(['like', 'dislike'].map(interaction_type => ({ target_profile_secure_id, interaction_type })))
  expect(wrong).toEqual([])

  // Closed after the troubles were compared, so the 403 provoked here can't end up among them.
  await local.patch('/local/people/ana', { gates: { can_like: false } })
  // Waiting begins before the tap and is awaited after it. Begun later, it could miss an answer
  // that had already come.
  const refused = page.waitForResponse('**/api/search/interaction')
  await like.click()
  expect((await refused).status()).toBe(403)
  // It says why.
  await expect(sheet(page, 'Unlock Liking Profiles')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(like).toHaveAttribute('aria-pressed', 'false')
})

test('photos fill the screen, follow two fingers, and go by a swipe down', async ({ page, local }) => {
  // Playwright's own touchscreen can only tap, so two fingers need the DevTools protocol, which
  // ties this test to Chromium.
  const cdp = await page.context().newCDPSession(page)
  // The index serves as the finger's id, so points have to be given in the same order in each call
  // for a finger to stay the same one. 'touchEnd' without points lifts both.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: [x: number, y: number][]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: at.map(([x, y], id) => ({ x, y, id })) })
  await open(page, local, 'cleo')
  await page.getByRole('img', { name: 'Photo 1 of Cleo' }).click({ position: { x: 90, y: 90 } })
  const photos = sheet(page, 'Photos')
  await expect(photos.getByText('1 / 3')).toBeVisible()
  await page.keyboard.press('ArrowRight')
  await expect(photos.getByText('2 / 3')).toBeVisible()

  const photo = photos.getByRole('img', { name: 'Photo 2 of 3' })
  // `a` is the horizontal scale of the matrix. Without a transform the matrix is the identity, so
  // an untouched photo reads 1.
  const scale = () => photo.evaluate(image => new DOMMatrix(getComputedStyle(image).transform).a)
  await touch('touchStart', [150, 400], [250, 400])
  // The fingers go from 100 pixels apart (150 to 250) to 300 apart (50 to 350), and 300 / 100
  // gives the scale of 3 expected next.
  await touch('touchMove', [50, 400], [350, 400])
  await expect.poll(scale).toBe(3)
  await touch('touchEnd')
  const finger = await newFinger(page)
  const swipe = async (way: number) => {
    await finger.drag([200, 300], [200, 300 + way], 3)
    await finger.lift()
  }
  // A zoomed photo isn't left by accident.
  await swipe(200)
  await expect(photos).toBeVisible()
  // Back to scale 1 first, since a swipe closes the photos only from there.
  await photo.dblclick()
  await expect.poll(scale).toBe(1)
  // From 300 down to 380 is too short and the photos stay; the 140 pixels below, down to 440, are
  // enough to close them.
  await swipe(80)
  await expect(photos).toBeVisible()
  await swipe(140)
  await expect(photos).toHaveCount(0)
})

test('roses and a date go out with what was filled in, and a refusal keeps the form', async ({
  page,
  local,
}) => {
  await open(page, local, 'cleo')
  await button(page, /Send a Rose/).click()
  const roses = sheet(page, 'Send a Rose')
  await roses.getByRole('button', { name: '20' }).click()
  await roses.getByRole('slider').fill('7')
  // The total is part of the name, so the button is found only when both the 20 roses and the tip
  // of 7 have been counted in.
  await roses.getByRole('button', { name: 'Send Bouquet (187 coins)' }).click()
  await told(page, 'Bouquet sent!')
  expect(await sent(local, '/api/roses')).toMatchObject([{ quantity: 20, tip_coins: 7 }])

  await button(page, 'Ask on a date').click()
  const date = sheet(page, 'Ask Cleo on a Date')
  const send = date.getByRole('button', { name: 'Send Invitation' })
  // Sent while the date is still empty: the form has to ask for it.
  await send.click()
  await told(page, 'Please pick a date and time')
  const time = new Date(Date.now() + 3 * 86_400_000)
  // The field is filled with minutes at best, and the body is compared with `toISOString` below;
  // leftover seconds would make the two differ.
  time.setSeconds(0, 0)
  await date.getByLabel('Date and time').fill(fieldTime(time))
  await date.getByLabel('Place').fill(' The Green Kettle ')
  const refusal = { status: 400, body: { detail: 'x'.repeat(120) } }
  // The prepared refusal serves one request, so the second click further down gets through. Its
  // long detail isn't what the person reads: the general text is expected.
  await local.post('/local/reply', { method: 'POST', path: '/api/schedule/invitations', ...refusal })
  await send.click()
  await expect(page.getByText('Failed to send invitation')).toBeVisible()
  await expect(send).toBeFocused()
  await told(page, 'Failed to send invitation')
  // Nothing is filled in again before this click, so the body checked below proves that the form
  // kept its values. The spaces around the place are gone there, and the place stands for both
  // name and address.
  await send.click()
  await expect(date).toHaveCount(0)
  expect((await sent(local, '/api/schedule/invitations')).at(-1)).toEqual({
    receiver_id: 103,
    proposed_datetimes: [time.toISOString()],
    locations: [{ name: 'The Green Kettle', address: 'The Green Kettle' }],
    message: null,
  })
})

test('a report names its reason; a block leads away and takes the person out of the search', async ({
  page,
  local,
}) => {
  await open(page, local, 'ben')
  // The button and the sheet it opens share a name, and the sheet is opened anew for each choice.
  const choose = async (name: string) => {
    await button(page, 'More actions').click()
    await sheet(page, 'More actions').getByRole('button', { name }).click()
  }
  await choose('Report user')
  const report = sheet(page, 'Report User')
  await expect(report.getByRole('button', { name: 'Submit Report' })).toBeDisabled()
  await report.getByRole('button', { name: 'Fake Photos' }).click()
  // Two spaces count as no description: the report carries null.
  await report.getByLabel('Description').fill('  ')
  await report.getByRole('button', { name: 'Submit Report' }).click()
  await told(page, 'Report submitted')
  await expect(report).toHaveCount(0)
  const id = await idOf(local, 'ben')
  expect(await sent(local, '/api/trust/report')).toEqual([
    { report_type: 'FakePhotos', description: null, evidence_urls: null, reported_profile_secure_id: id },
  ])

  await choose('Block user')
  const block = sheet(page, 'Block user')
  await expect(block.getByRole('button', { name: 'Block', exact: true })).toBeDisabled()
  await block.getByRole('button', { name: 'Not my Type' }).click()
  await block.getByRole('button', { name: 'Block', exact: true }).click()
  // Nothing lies behind a page that was opened from a link.
  await expect.poll(() => place(page)).toBe('#/explorer')
  await told(page, 'Ben has been blocked')
  // Searched with a wide range of ages through the page's own session. Finding Cleo shows that the
  // search does answer, which gives Ben's absence its meaning.
  const found = await page.evaluate(async () => {
    const body = { min_age: 18, max_age: 80 }
    return JSON.stringify(await window.ApiUtils!.post('/api/search/', body))
  })
  expect(found).toContain(await idOf(local, 'cleo'))
  expect(found).not.toContain(id)
})

test('somebody who does not exist, an address that means another one, and a lost network', async ({
  page,
  context,
  local,
}) => {
  // Decoded, the id reads `../../settings/me`, which would lead to another address if it were put
  // into a path as it is. It has to end as a profile not found, with nothing to retry.
  await page.goto(`${local.app}/#/explorer/..%2F..%2Fsettings%2Fme`)
  await expect(page.getByRole('heading', { name: 'Profile not found' })).toBeVisible()
  await expect(button(page, 'Retry')).toHaveCount(0)
  await button(page, 'Go Back').click()
  await expect.poll(() => place(page)).toBe('#/explorer')

  await context.setOffline(true)
  const id = await idOf(local, 'cleo')
  // Changing just the hash keeps the loaded document. A full load would fail offline before the
  // app could show its own message.
  await page.evaluate(to => location.assign(`#/explorer/${to}`), id)
  await expect(page.getByRole('heading', { name: "Couldn't load this profile" })).toBeVisible()
  await expect(button(page, 'Retry')).toBeVisible()
  // They come with the network.
  await context.setOffline(false)
  await expect(page.getByRole('heading', { name: 'Cleo, 27' })).toBeVisible()
})

test('one sees oneself as others do, and says who may call', async ({ page, local }) => {
  await open(page, local, 'ana')
  await expect(page.getByText('This is how others see your profile')).toBeVisible()
  await button(page, 'More actions').click()
  await expect(button(page, 'Copy profile ID')).toBeVisible()
  // Looked for while the sheet is open, because that is where reporting and blocking are offered
  // for others. Waiting for 'Copy profile ID' first keeps the absence from being met too early.
  for (const name of ['Ask on a date', 'Block user', 'Report user', 'Like profile'])
    await expect(button(page, name)).toHaveCount(0)
  await page.keyboard.press('Escape')
  await button(page, 'Change who can call you').click()
  const policy = sheet(page, 'Who can call you directly?')
  await policy.getByRole('button', { name: 'Nobody' }).click()
  await policy.getByRole('button', { name: 'Save' }).click()
  await expect(page.getByText('Direct calls: Off')).toBeVisible()
})
