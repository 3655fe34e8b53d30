/*
 * Tests what people see of a call: the ring over other screens, the reasons why a call fails, the
 * tile of a minimized call, and gifts during it. Most tests open two browser windows through
 * `open`, place a call in one, answer or refuse it in the other, and finish with `expectSilence`.
 * The opened windows are shared in `windows`, which is emptied and closed after each test.
 * Messages that pass quickly are waited for before the click that causes them, and awaited later.
 */
import type { Browser, Page } from '@playwright/test'
import { accept, live, openCallWindow, placeCall, received } from '../../kit/call-window.ts'
import { expect as expectSoon, type Local, test, troubles } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'

// Two cameras in software keep a machine busy.
const expect = expectSoon.configure({ timeout: 20_000 })

const windows: Page[] = []
/**
 * The windows are noted before the wait for their connection, so they are closed even if that wait
 * fails. Waiting here matters because a call can ring only where somebody is connected. The
 * returned pair holds as long as two names are given.
 */
async function open(browser: Browser, local: Local, ...people: string[]) {
  const opened = await Promise.all(people.map(who => openCallWindow(browser, local, who)))
  windows.push(...opened)
  for (const page of opened) await isConnected(page)
  return opened as [Page, Page]
}
// `splice(0)` hands over the windows and empties the list in one step, so the next test does not
// close them again. Closing the context takes the whole session of that person with it.
test.afterEach(() => Promise.all(windows.splice(0).map(page => page.context().close())))

/**
 * `exact` applies to names given as text; Playwright ignores it for a regular expression.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })
const ringing = (page: Page) => page.getByRole('alertdialog', { name: /^Incoming/ })
/**
 * Changing the hash from inside keeps the document loaded. A full page load would end a running
 * call.
 */
const show = (page: Page, screen: string) =>
  page.evaluate(path => {
    location.hash = path
  }, screen)
/**
 * A ring has the role `alertdialog` and is not counted as a `dialog`, so it has to be checked
 * apart, through `ringing`. `live` is read once, after the dialogs have gone.
 */
async function expectSilence(...pages: Page[]) {
  for (const page of pages) {
    await expect(page.getByRole('dialog')).toHaveCount(0)
    expect(await live(page)).toBe(0)
  }
}

test('a call rings over any screen, and can be answered with a message', async ({ browser, local }) => {
  const [ana, ben] = await open(browser, local, 'ana', 'ben')
  const wrong = troubles(ben)
  await show(ben, '/settings')
  await placeCall(ana, 'ben', 'Audio')
  await expect(ringing(ben)).toHaveAccessibleName('Incoming audio call from Ana')
  await expect(ringing(ben)).toContainText('Identity verified')
  // The wait starts before the click, as the text may be gone again by the time the chat has
  // opened. It is awaited further down.
  const declined = ana.getByText('Call declined.').waitFor()
  await button(ben, 'Decline and send a message').click()
  await expect
    .poll(() => ben.evaluate(() => location.hash))
    .toMatch(/^#\/chat\/101\/\w+\?name=Ana&existing=1$/)
  await declined
  await expect(ringing(ben)).toHaveCount(0)
  await expectSilence(ana, ben)
  expect(wrong).toEqual([])
})

test('a ring keeps its buttons in sight, and what lies below as it was', async ({ page, context, local }) => {
  await local.signIn(context, 'ben')
  await context.addInitScript(() => localStorage.setItem('textScale', 'larger'))
  // A small screen, larger text and a very long name together leave the buttons the least room.
  await page.setViewportSize({ width: 320, height: 568 })
  await page.goto(`${local.app}/#/settings`)
  await isConnected(page)
  // Opened before the ring, to show later that neither Escape nor declining the call closes what
  // lies beneath.
  await page.evaluate(() => window.ReportModal?.open({ profileSecureId: 'ana', userNickname: 'Ana' }))
  const report = page.getByRole('dialog', { name: 'Report User' })
  await expect(report).toBeVisible()

  const caller_name = 'Maximiliane-Charlotte von und zu Hohenstein-Lichtenberg'
  const payload = { call_id: '1', caller_id: 101, caller_name, call_type: 'video' }
  // The ring comes straight from the server, so no second window is needed. The ratio of 1 below
  // asks for each button to be wholly in view.
  await local.post('/local/emit', { to: 'ben', event: 'incoming_call', payload })
  for (const name of ['Decline call', 'Accept call'])
    await expect(button(page, name)).toBeInViewport({ ratio: 1 })
  // Escape must not dismiss the ring: the next step still needs its "Decline call" button.
  await page.keyboard.press('Escape')
  await button(page, 'Decline call').click()
  await expect(ringing(page)).toHaveCount(0)
  await expect(report).toBeVisible()
})

test('a call that nobody answers ends for both, with the reason', async ({ browser, local }) => {
  const [ana, ben] = await open(browser, local, 'ana', 'ben')
  await placeCall(ana, 'ben', 'Video')
  await expect(ringing(ben)).toBeVisible()
  // The server's clock is put 56 seconds ahead, so the call goes unanswered without a real wait.
  await local.post('/local/clock', { ahead_ms: 56_000 })
  await expect(ana.getByText('No answer.')).toBeVisible()
  await expect(ben.getByText('Missed call from Ana')).toBeVisible()
  await expect(ringing(ben)).toHaveCount(0)
  await expectSilence(ana, ben)
})

test('without the microphone there is no call, and people read why', async ({ browser, local }) => {
  const [ana, ben] = await open(browser, local, 'ana', 'ben')
  // Refuses one request for the microphone and then steps aside: the real function is put back
  // before the error is thrown. Each refusal therefore needs its own call, and the request after
  // it succeeds. `NotAllowedError` is the name browsers use for a denied permission.
  const refuse = (page: Page) =>
    page.evaluate(() => {
      const devices = navigator.mediaDevices
      const ask = devices.getUserMedia
      devices.getUserMedia = async () => {
        devices.getUserMedia = ask
        throw new DOMException('Permission denied', 'NotAllowedError')
      }
    })
  await refuse(ben)
  const text = 'Microphone permission denied. Check your device settings.'
  // Here the caller is the one refused, so the call must not ring at the other side at all.
  // Further down it is the person called.
  await placeCall(ben, 'ana', 'Audio')
  await expect(ben.getByText(text)).toBeVisible()
  await expect(ringing(ana)).toHaveCount(0)

  await refuse(ben)
  await placeCall(ana, 'ben', 'Audio')
  await accept(ben)
  await expect(ben.getByText(text)).toHaveCount(1)
  expect(await live(ben)).toBe(0)
  // It rings on, and can be taken now that the microphone is allowed.
  await accept(ben)
  await button(ana, 'End').click()
  await expectSilence(ana, ben)
})

test('a call goes on in its tile while people look around', async ({ browser, local }) => {
  const [ana, ben] = await open(browser, local, 'ana', 'ben')
  await placeCall(ana, 'ben', 'Video')
  await accept(ben)
  const call = ana.getByRole('dialog', { name: 'Video call with ben' })
  await expect(button(ana, 'Minimize call')).toBeVisible()
  // Drawn down by its handle: not far enough, then far enough.
  for (const way of [80, 81]) {
    // The call must rest at the top before it is grabbed, because the first drag leaves it on its
    // way back. Moving from 8 to 88 is 80 pixels and keeps it open; moving to 89 is 81 and turns
    // it into the tile.
    await expect.poll(async () => (await call.boundingBox())?.y).toBe(0)
    await ana.mouse.move(195, 8)
    await ana.mouse.down()
    await ana.mouse.move(195, 8 + way)
    await ana.mouse.up()
    await expect(call).toHaveCount(way > 80 ? 0 : 1)
  }

  const tile = ana.getByRole('region', { name: 'Call with ben' })
  await show(ana, '/inbox')
  await expect(ana.getByRole('heading', { name: 'Inbox', level: 1 })).toBeVisible()
  // Positions can be fractions of a pixel, so they are rounded before they are compared with whole
  // numbers.
  const place = async () => {
    const { x, y } = (await tile.boundingBox())!
    return [Math.round(x), Math.round(y)]
  }
  // Grabs the tile 90 and 40 pixels from its corner and lets go at the same offset, so the corner
  // lands on the given point. From (202, 656) to (30, 300) the mouse is pressed at (292, 696) and
  // released at (120, 340). The steps send moves in between, as a real drag does.
  const drag = async (x: number, y: number) => {
    const [fromX, fromY] = (await place()) as [number, number]
    await ana.mouse.move(fromX + 90, fromY + 40)
    await ana.mouse.down()
    await ana.mouse.move(x + 90, y + 40, { steps: 3 })
    await ana.mouse.up()
  }
  await expect.poll(place).toEqual([202, 656])
  await drag(30, 300)
  await expect.poll(place).toEqual([30, 300])
  // Dropped at 30 from the left the tile stays there; dropped at 20 it is drawn to 8. The height
  // is kept in both cases.
  await drag(20, 200)
  // It clings to the side, and keeps its distance.
  await expect.poll(place).toEqual([8, 200])

  await ana.getByRole('navigation').getByRole('button', { name: 'Parties' }).click()
  await expect(ana.getByRole('heading', { name: 'Parties', level: 1 })).toBeVisible()
  // The counts are taken after the screen has changed, so the growth below belongs to the time in
  // the tile.
  const { frames, sound } = await received(ana)
  await expect.poll(async () => (await received(ana)).frames).toBeGreaterThan(frames)
  await expect.poll(async () => (await received(ana)).sound).toBeGreaterThan(sound)
  await tile.click({ position: { x: 90, y: 50 } })
  await expect(call).toBeVisible()
  // The phone's "back" is for the call, even when another screen has opened beneath it.
  await show(ana, '/settings')
  await expect(ana.locator('h1', { hasText: 'Settings' })).toBeAttached()
  await ana.evaluate(() => window.dispatchEvent(new CustomEvent('close-topmost-sheet')))
  // "Back" makes the call a tile again, at the place where it was left, and not at its first
  // position.
  await expect.poll(place).toEqual([8, 200])
  await button(ana, 'End call').click()
  await expect(tile).toHaveCount(0)
  await expectSilence(ana, ben)
})

test('a gift can be sent during a call', async ({ browser, local }) => {
  // With 250 cents, Coffee is 50 short and thus costs $3.00. Rose costs $2.00 and leaves the $0.50
  // that the sheet shows when it is opened again.
  await local.patch('/local/people/ana', { wallet: { balance_cents: 250 } })
  const [ana, ben] = await open(browser, local, 'ana', 'ben')
  await placeCall(ana, 'ben', 'Audio')
  await accept(ben)
  await button(ana, 'Gift').click()
  const sheet = ana.getByRole('dialog', { name: 'Send a gift' })
  await expect(sheet).toContainText('Balance: $2.50')
  await sheet.getByRole('button', { name: /Coffee/ }).click()
  await expect(sheet).toContainText('You need $0.50 more for Coffee')
  await sheet.getByRole('button', { name: /Rose/ }).click()
  // A toast goes by quickly.
  const told = ben.getByText(/Ana sent you/).waitFor()
  await sheet.getByRole('button', { name: /^Send Rose · / }).click()
  await expect(ana.getByText('Rose sent!')).toBeVisible()
  await told
  await expect(sheet).toHaveCount(0)

  await button(ana, 'Gift').click()
  await expect(sheet).toContainText('Balance: $0.50')
  // The gift sheet is open again when the other side hangs up. It has to close with the call,
  // since `expectSilence` allows no dialog.
  await button(ben, 'End').click()
  await expectSilence(ana, ben)
})
