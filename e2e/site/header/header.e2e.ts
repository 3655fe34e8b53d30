/*
 * Tests the header on whatever page it appears: bell, menus, theme, sign-out, the offline message
 * and the cookie bar. Where the page beneath doesn't matter, it is replaced by a plain one that is
 * built with the real page template and has just a heading, so a test can tell by that heading
 * where it has arrived. Signed-in state, events and refused answers come from `local`. Several
 * tests hold back an answer or preset a state to reach moments that otherwise pass too quickly.
 */
import { existsSync } from 'node:fs'
import type { BrowserContext, Page } from '@playwright/test'
import { pageHtml } from '#build/html.ts'
import { OUT } from '#build/out.ts'
import { barriers } from '../../kit/barriers.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'

// The accessibility checks take their time on a busy machine.
test.describe.configure({ timeout: 60_000 })

/** Pages as later ones will declare themselves: an address, a title, a module set. */
async function servePages(context: BrowserContext, local: Local, ...names: string[]) {
  for (const name of names) {
    const page = { address: `/${name}/`, title: name, modules: 'member' as const }
    // The entry names no script or style of a real page. The template can ask whether a file is in
    // the built site.
    const entry = { page, kind: 'pages' as const, file: '', folder: 'none', js: 'js/none', css: 'css/none' }
    const html = pageHtml(entry, path => existsSync(`${OUT}/site/${path}`))
    // The empty container is filled with a heading that carries the page's name, which the tests
    // wait for after each change of page.
    const body = html.replace('<div id="app"></div>', `<main><h1>${name}</h1></main>`)
    await context.route(`${local.site}/${name}/`, route => route.fulfill({ contentType: 'text/html', body }))
  }
}

const menu = (page: Page) => page.getByRole('button', { name: 'Your menu' })
const heading = (page: Page) => page.getByRole('heading', { level: 1 })

test.describe('on a desk', () => {
  test.use({ viewport: { width: 1280, height: 800 } })

  const item = (page: Page, name: string) => page.getByRole('menuitem', { name })

  test('the bell and the profile menu by keyboard', async ({ page, context, local }) => {
    await servePages(context, local, 'explorer', 'settings')
    await local.signIn(context, 'ana')
    await page.goto(`${local.site}/explorer/`)
    await expect(page.getByRole('link', { name: 'Explore' })).toHaveAttribute('aria-current', 'page')
    // The button is found by a part of its name; the whole name also says who is signed in.
    await expect(menu(page)).toHaveAccessibleName(/Ana/)
    const bell = page.getByRole('button', { name: 'Notifications' })
    await bell.press('Enter')
    await expect(page.getByRole('button', { name: 'Cleo likes you' })).toBeVisible()
    // Two steps down into the list, then back out with Shift+Tab: the focus returns to the bell,
    // and the list closes.
    for (const key of ['ArrowDown', 'ArrowDown', 'Shift+Tab']) await page.keyboard.press(key)
    await expect(bell).toBeFocused()
    await expect(bell).toHaveAttribute('aria-expanded', 'false')

    await menu(page).press('Enter')
    await expect(item(page, 'Trust Center')).toBeFocused()
    // Opening puts the focus on the first entry, and going up from there wraps around to the last.
    await page.keyboard.press('ArrowUp')
    await expect(item(page, 'Log out')).toBeFocused()
    await page.keyboard.press('Tab')
    await expect(page.getByRole('menu')).toBeHidden()
    await menu(page).press('ArrowDown')
    await expect(page.getByText('84%')).toBeVisible()
    // The menu is open with the focus on 'Trust Center', so each press goes one further. The names
    // have to stand in the menu's order, and Enter then follows the last.
    for (const name of ['My Profile', 'Explorer Preferences', 'Gift Shop', 'Settings']) {
      await page.keyboard.press('ArrowDown')
      await expect(item(page, name)).toBeFocused()
    }
    await page.keyboard.press('Enter')
    await expect(heading(page)).toHaveText('settings')
  })

  test('dark is kept from page to page', async ({ page, context, local }) => {
    await servePages(context, local, 'explorer', 'profile')
    await local.signIn(context, 'ana')
    await page.goto(`${local.site}/explorer/`)
    await page.getByRole('button', { name: 'Switch between light and dark' }).click()
    await menu(page).click()
    // Checked with the menu open and in dark colours, a state that a check of the fresh page would
    // miss.
    expect(await barriers(page, '#app-header')).toEqual([])
    await page.getByRole('button', { name: 'Go to My Profile' }).click()
    await expect(heading(page)).toHaveText('profile')
    await expect(page.locator('html')).toHaveClass('dark')
  })
})

test('a like arrives, is heard of on the page, and leads to the explorer', async ({
  page,
  context,
  local,
}) => {
  await servePages(context, local, 'settings', 'explorer')
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/settings/`)
  const bell = page.getByRole('button', { name: 'Notifications' })
  await bell.click()
  const list = page.getByRole('region', { name: 'Notifications' })
  await expect(list.getByRole('button', { name: 'Cleo likes you' })).toBeVisible()
  // Limited to the header, as the page beneath is a substitute.
  expect(await barriers(page, '#app-header')).toEqual([])
  await list.getByRole('button', { name: 'Mark all read' }).click()
  // A text has to be the whole accessible name, so nothing about new ones may be left in it. When
  // the like arrives, the name has to contain 'new' again.
  await expect(bell).toHaveAccessibleName('Notifications')
  await isConnected(page)

  const { profile_secure_id: target_profile_secure_id } = await local.person('ana')
  // Otto needs no browser: the test takes a session for him and sends his like straight to the
  // backend.
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'otto' })
  await fetch(`http://127.0.0.1:${new URL(local.site).port}/api/search/interaction`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${access_token}`, 'Content-Type': 'application/json' },
    body: JSON.stringify({ target_profile_secure_id, interaction_type: 'like' }),
  })
  const like = list.getByRole('button', { name: /Otto/ })
  await expect(like).toBeVisible()
  await expect(bell).toHaveAccessibleName(/new/)
  await like.click()
  await expect(heading(page)).toHaveText('explorer')
  // Following the notification has also marked it as read.
  await expect(bell).toHaveAccessibleName('Notifications')
})

test('the word on a lost network covers nothing of the header', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/home/`)
  const logo = page.locator('#header-logo')
  await expect(logo).toBeVisible()
  await context.setOffline(true)
  await expect(page.getByText('No internet connection. Waiting for network...')).toBeVisible()
  // A trial makes all the checks of a click without clicking. It fails if the offline message lies
  // over the logo.
  await logo.click({ trial: true, timeout: 10_000 })
})

test('a sign-out from the phone’s menu leaves nothing behind', async ({ page, context, local }) => {
  await servePages(context, local, 'explorer', 'messages')
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/explorer/`)
  await page.getByRole('button', { name: 'Menu', exact: true }).click()
  await page.getByRole('link', { name: 'Messages' }).click()
  await expect(heading(page)).toHaveText('messages')
  // Something personal has to be stored before the sign-out, or its absence afterwards would show
  // nothing.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('lu_header_avatar'))).toContain('Ana')
  await page.getByRole('button', { name: 'Menu', exact: true }).click()
  await page.getByRole('button', { name: 'Log out' }).click()
  await page.waitForURL(`${local.site}/`)
  await expect(page.getByRole('link', { name: 'Get the app' })).toBeVisible()
  // Merges the keys of both storages into one sorted list. Any key beyond the four expected fails,
  // so a newly stored value has to be cleared at sign-out or be added here.
  const left = await page.evaluate(() => Object.keys({ ...localStorage, ...sessionStorage }).sort())
  expect(left).toEqual(['lu_consent_version', 'lu_launched_before', 'lu_signed_out', 'seeded'])
  expect((await local.asked('/api/auth/logout'))[0]?.status).toBe(200)
})

test('the header comes along when pages change around a call', async ({ page, context, local }) => {
  await servePages(context, local, 'explorer', 'messages')
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/explorer/`)
  await isConnected(page)
  // Makes the page believe that a minimised call is going on, which a full load would end. The
  // cast spares the test from building a whole call manager.
  await page.evaluate(() => {
    window.globalCallManager = { isInActiveMinimizedCall: () => true } as never
  })
  // Goes there and back twice, because a header that is carried over once may still break on a
  // later change.
  for (const [name, title] of [
    ['Messages', 'messages'],
    ['Explore', 'explorer'],
    ['Messages', 'messages'],
    ['Explore', 'explorer'],
  ] as const) {
    await page.getByRole('button', { name: 'Menu', exact: true }).click()
    await page.getByRole('link', { name }).click()
    await expect(heading(page)).toHaveText(title)
    await expect(page).toHaveURL(`${local.site}/${title}/`)
  }
  await menu(page).click()
  await expect(page.getByRole('menu')).toBeVisible()
  await page.getByRole('button', { name: 'Notifications' }).click()
  await expect(page.getByRole('button', { name: 'Cleo likes you' })).toBeVisible()
  await local.post('/local/emit', {
    to: 'ana',
    event: 'notification',
    payload: { id: 1, title: 'Hello', created_date: '', is_read: false },
  })
  // Exactly one entry: a header that listened anew after each change of page would show the same
  // notification several times.
  await expect(page.getByRole('button', { name: 'Hello' })).toHaveCount(1)
})

// Makes one test for each entry. Without a person it is a visitor on the front page, with one a
// member on the privacy page.
for (const [name, width, person] of [
  ['a visitor on a phone', 390, undefined],
  ['a member on a desk', 1280, 'ana'],
] as const)
  test(`nothing moves when the header arrives: ${name}`, async ({ page, context, local }) => {
    await page.setViewportSize({ width, height: 800 })
    if (person) await local.signIn(context, person)
    let release = () => {}
    const held = new Promise<void>(done => {
      release = done
    })
    // Holds the header's markup until the heading has been measured, so that there is a moment
    // before it arrives.
    await page.route('**/components/header.html', async route => {
      await held
      await route.continue()
    })
    // With the header held back, the test goes on as soon as the document is parsed.
    await page.goto(`${local.site}/${person ? 'your-privacy/' : ''}`, { waitUntil: 'domcontentloaded' })
    await expect(heading(page)).toBeVisible()
    const before = await heading(page).boundingBox()
    release()
    await expect(page.getByRole('banner')).toBeVisible()
    // Position and size have to be exactly the same, so the space for the header must be kept free
    // from the start.
    expect(await heading(page).boundingBox()).toEqual(before)
  })

test.describe('cookies', () => {
  test.use({ cookieBar: true })
  const bar = (page: Page) => page.getByRole('region', { name: 'Cookies' })
  // Puts the choice and the sender's id into one object, so that both can be compared together.
  const told = async (local: Local) =>
    (await local.asked<object>('/api/consent')).map(({ body, user_id }) => ({ ...body, user_id }))

  test('a visitor chooses once', async ({ page, local }) => {
    await page.goto(local.site)
    await expect(bar(page)).toBeVisible()
    // Sets the theme by hand, so that the check below sees the bar in dark colours.
    await page.evaluate(() => document.documentElement.classList.add('dark'))
    await page.getByRole('button', { name: 'Customize' }).click()
    expect(await barriers(page, '#cookie-consent-banner')).toEqual([])
    // The switches start switched on: one press refuses analytics, while marketing, left alone, is
    // sent as granted.
    await page.getByRole('switch', { name: 'Analytics' }).click()
    await page.getByRole('button', { name: 'Save Preferences' }).click()
    await expect(bar(page)).toBeHidden()
    const consents = await told(local)
    expect(consents).toHaveLength(2)
    expect(consents).toContainEqual({ consent_type: 'analytics', granted: false, user_id: null })
    expect(consents).toContainEqual({ consent_type: 'marketing', granted: true, user_id: null })
    await page.reload()
    // The header has to be there first; right after loading, the bar would be missing in any case.
    await expect(page.getByRole('banner')).toBeVisible()
    await expect(bar(page)).toHaveCount(0)
  })

  test('a choice that the service refuses is asked for again', async ({ page, local }) => {
    await page.goto(local.site)
    await local.post('/local/reply', { method: 'POST', path: '/api/consent', status: 503 })
    await page.getByRole('button', { name: 'Reject All' }).click()
    await expect(bar(page)).toBeHidden()
    await page.reload()
    // The bar went away at once, but the refused choice wasn't kept as an answer, so the next load
    // asks again.
    await expect(bar(page)).toBeVisible()
  })

  test('a member who refuses is known by name; the foot of the page can be reached', async ({
    page,
    context,
    local,
  }) => {
    await local.signIn(context, 'ana')
    // The front page would lead home.
    await page.route('**/home/', route => route.fulfill({ status: 204 }))
    await page.goto(local.site, { waitUntil: 'domcontentloaded' })
    await expect(bar(page)).toBeVisible()
    await page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    await expect(page.getByRole('link', { name: 'Terms' })).toBeInViewport()
    const covered = (await bar(page).boundingBox())!.y
    const foot = (await page.getByRole('link', { name: 'Terms' }).boundingBox())!
    // The link's lower edge may at most touch the bar's upper one: a link from 690 to 710 passes
    // with the bar at 720.
    expect(foot.y + foot.height).toBeLessThanOrEqual(covered)
    // The bar doesn't wait for a slow answer.
    await local.post('/local/reply', { method: 'POST', path: '/api/consent', delay_ms: 15_000 })
    await page.getByRole('button', { name: 'Reject All' }).click()
    await expect(bar(page)).toBeHidden()
    // A member's choice carries their id, where a visitor's has null.
    expect((await told(local)).every(({ user_id }) => user_id === 101)).toBe(true)
  })
})
