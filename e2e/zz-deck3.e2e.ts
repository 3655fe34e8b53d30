/*
 * Walks through the explorer's contact bar, profile, menu, date, gift, match and report windows
 * and takes a screenshot at each stop, once for every look in the table. It first fetches real
 * cards from the local server, then changes the fields that decide which ways of contact are
 * offered and has the search answer with them. After a reload the deck shows these people in a
 * known order, and the walk depends on that order: the first can be reached directly, the second
 * only after a gift or a match.
 */
import type { Page } from '@playwright/test'
import { type Local, test } from './fixtures.ts'

const long = 'Maximiliana-Theodora von Hohenstein'
const find = (local: Local, users: object[]) =>
  local.post('/local/reply', { method: 'POST', path: '/api/search/', status: 200, body: { users, total_count: users.length }, times: 9 })
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click()

/**
 * Name, window size, stored theme and stored text scale. The scale is a string because it goes to
 * localStorage as it is.
 */
const looks: [string, { width: number; height: number }, string, string][] = [
  ['light', { width: 390, height: 844 }, 'light', '1'],
  ['dark', { width: 390, height: 844 }, 'dark', '1'],
  ['small', { width: 320, height: 568 }, 'light', '1.3'],
  ['mid', { width: 360, height: 740 }, 'light', '1'],
  ['side', { width: 844, height: 390 }, 'dark', '1'],
]
for (const [name, viewport, theme, textScale] of looks)
  test(`look ${name}`, async ({ browser, local }) => {
    test.setTimeout(240_000)
    const context = await browser.newContext({ viewport, deviceScaleFactor: 1, hasTouch: true })
    // Runs ahead of the app's own scripts on every load, the later reload included. The exit event
    // is sent from a timeout, so the other listeners of the painted event have finished by then.
    await context.addInitScript(([t, s]) => { localStorage.setItem('theme', t!); localStorage.setItem('textScale', s!); window.addEventListener('lu:splash-overlay-painted', () => setTimeout(() => window.dispatchEvent(new CustomEvent('lu:pre-launch-exit')))) }, [theme, textScale])
    await local.signIn(context, 'ana')
    await local.patch('/local/people/ana', { wallet: { balance_cents: 1500 } })
    const page = await context.newPage()
    page.on('pageerror', e => console.log(name, 'pageerror', e.message))
    page.on('console', m => m.type() === 'error' && console.log(name, m.text()))
    const people = await local.get<{ nickname: string; profile_secure_id: string }[]>('/local/people')
    // Fails at once for a nickname that the local server doesn't know.
    const id = (n: string) => people.find(p => p.nickname === n)!.profile_secure_id
    const search = (await local.get<any>('/local/people')) && undefined
    void search
    // The pause lets a window finish moving. The look's name ends the file name, as in
    // 01-bar-dark.png, so the looks, which may run at the same time, don't overwrite each other.
    const pic = async (what: string) => { await page.waitForTimeout(600); await page.screenshot({ path: `/tmp/shots/au-deck3/${what}-${name}.png` }) }
    const photos = ['/photos/1.svg']
    void photos
    await page.goto(`${local.app}/#/explorer`)
    await page.getByRole('group', { name: 'Contact' }).waitFor({ timeout: 60_000 })
    // Must come before the replies are replaced: these cards supply all the fields that the
    // changed ones don't set. It needs at least four, as a missing one would spread to nothing.
    const cards = await page.evaluate(async () => (await (window as any).ApiUtils.post('/api/search/', { min_age: 18, max_age: 80 })).users)
    const [a, b, c, d] = cards
    // The four cover call and message, a gift of 1000 cents to call, message only, and neither.
    // The second also has a long name, to see how it wraps or is cut.
    await find(local, [
      { ...a, profile_secure_id: id('ben'), allow_direct_call: true, allow_direct_message: true, call_gift_min_cents: 0, has_conversation: true, gifts_received_count: 3, looking_for: 'Something serious that starts with a long walk' },
      { ...b, nickname: long, allow_direct_call: false, allow_direct_message: false, call_gift_min_cents: 1000, has_pending_invitation: true },
      { ...c, allow_direct_call: false, allow_direct_message: true, call_gift_min_cents: 0 },
      { ...d, allow_direct_call: false, allow_direct_message: false, call_gift_min_cents: 0 },
    ])
    // The deck already holds the real cards; only a new search brings the changed ones.
    await page.reload()
    await page.getByRole('group', { name: 'Contact' }).waitFor({ timeout: 60_000 })
    await pic('01-bar')
    await press(page, /^View full profile/)
    await pic('02-profile')
    const sheet = page.getByRole('dialog').first()
    // Farther than any content is expected to reach; the browser stops at the end.
    await sheet.locator('.content').evaluate(e => e.scrollTo(0, 9999))
    await pic('03-profile-end')
    await sheet.getByRole('button', { name: 'More actions' }).click()
    await pic('04-menu')
    await sheet.getByRole('menuitem', { name: 'Schedule Date' }).click()
    await page.getByRole('dialog', { name: 'Schedule a Date' }).waitFor()
    await pic('05-date')
    await press(page, 'Find Mutual Times')
    await pic('06-date-times')
    await press(page, 'Cancel')
    await page.waitForTimeout(500)
    // Holds the catalog back for 2.5 seconds. The first picture is taken after about 0.6 seconds,
    // while the window still waits, and the second after the reply has had time to come.
    await local.post("/local/reply", { method: "GET", path: "/api/gifts/catalog", delay_ms: 2500, times: 1 })
    await press(page, /^Send a gift and message/)
    await pic('07-gift-wait')
    await page.waitForTimeout(2500)
    await pic('08-gift')
    await page.getByRole('dialog').getByRole('button', { name: 'Rose' }).click()
    await pic('09-gift-rose')
    await page.getByRole('dialog').locator('.tile').last().click()
    await pic('10-gift-short')
    await page.keyboard.press('Escape')
    await page.waitForTimeout(500)
    // Sends the first card away, which brings up the one with the long name.
    await page.getByRole('article').first().press('ArrowLeft')
    // Only the second person asks for a gift before a call, so this button shows that the deck has
    // moved on.
    await page.getByRole('button', { name: /Send a gift to call/ }).waitFor()
    await page.waitForTimeout(6000)
    await pic('11-bar-long')
    await press(page, /^View full profile/)
    // The locator is looked up again at each use, so it now means the second person's profile and
    // not the closed one.
    await sheet.locator('.content').evaluate(e => e.scrollTo(0, 9999))
    await sheet.getByRole('button', { name: 'More actions' }).click()
    await pic('12-profile-long')
    await sheet.getByRole('button', { name: 'Match first to message' }).click()
    await pic('13-match-first')
    await page.getByRole('dialog', { name: 'Match first' }).getByRole('button', { name: 'Close', exact: true }).click()
    await sheet.getByRole('menuitem', { name: /Gift to Call/ }).click()
    await pic('14-gift-call')
    await page.keyboard.press('Escape')
    // Goes by address to cleo, who need not be among the four cards.
    await page.goto(`${local.app}/#/explorer/${id('cleo')}`)
    await page.getByRole('button', { name: 'Report user' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'No-Show' }).click()
    await pic('15-report')
    await context.close()
  })
