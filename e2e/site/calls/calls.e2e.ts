/*
 * Runs calls between a window of Ana's on the site and one of Ben's. In the first test she places
 * a video call and carries it through the site in a small bubble; in the second he calls her, and
 * further calls arrive while theirs is running. Both tests open their windows through one helper,
 * which keeps them in a shared list, so that they are closed even after a failure.
 */
import type { Browser, Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { accept, live, openCallWindow, placeCall, received } from '../../kit/call-window.ts'
import { expect as expectSoon, type Local, test, troubles } from '../../kit/fixtures.ts'

// Two cameras in software keep a machine busy.
const expect = expectSoon.configure({ timeout: 20_000 })

const windows: Page[] = []
/**
 * With an address the window opens on that page of the site at desktop size; without one,
 * openCallWindow gets undefined and the window has the size of a phone.
 */
async function open(browser: Browser, local: Local, nickname: string, address?: string) {
  const page = await openCallWindow(browser, local, nickname, address && local.site + address)
  await page.setViewportSize(address ? { width: 1280, height: 800 } : { width: 390, height: 844 })
  windows.push(page)
  return page
}
// splice(0) empties the list while handing over its pages, so the next test doesn't close them a
// second time.
test.afterEach(() => Promise.all(windows.splice(0).map(page => page.context().close())))

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const screen = (page: Page) => page.getByRole('dialog', { name: /call with/ })
const bubble = (page: Page) => page.locator('#video-call-pip')

/**
 * Proves that media flows now, not that it once did: it takes a reading and waits until frames and
 * sound have both grown. After a first reading of 120 frames, 120 keeps it waiting and 121 is
 * enough.
 */
async function expectMedia(page: Page) {
  const before = await received(page)
  await expect.poll(async () => (await received(page)).frames).toBeGreaterThan(before.frames)
  await expect.poll(async () => (await received(page)).sound).toBeGreaterThan(before.sound)
}

test('a call from the site to the app goes on while its caller walks through the site', async ({
  browser,
  local,
}) => {
  const ben = await open(browser, local, 'ben')
  const { profile_secure_id } = await local.person('ben')
  const ana = await open(browser, local, 'ana', `/messages/?with=${profile_secure_id}`)
  const wrong = troubles(ana)
  await button(ana, 'Video call').click()
  await expect(screen(ana)).toContainText('Calling...')
  await accept(ben)
  await expectMedia(ana)
  await expect(ana.locator('#global-call-waiting')).toBeHidden()

  await button(ana, 'Minimize to PiP').click()
  await expect(bubble(ana)).toBeVisible()
  // A mark on window lasts only as long as the document. Finding it after the walk shows that no
  // step loaded the page anew, which would have cut the call.
  await ana.evaluate(() => {
    Object.assign(window, { isSameWindow: true })
  })
  // Messages comes last, because the check of the address and the call history further down need
  // that page.
  for (const page of ['explorer', 'gifts', 'safety', 'scam-education', 'settings', 'home', 'messages']) {
    // A plain link leads there, too.
    if (page === 'scam-education') await ana.getByRole('link', { name: 'common dating scams' }).click()
    else await ana.evaluate(to => window.NavigationUtils!.navigateTo(to), page)
    await expect.poll(() => new URL(ana.url()).pathname).toContain(page)
    await expect(ana.locator('main')).toBeVisible()
    await expect(bubble(ana)).toBeVisible()
  }
  expect(await ana.evaluate(() => 'isSameWindow' in window)).toBe(true)
  // A visible bubble doesn't prove a running call, so both ends are measured again.
  for (const page of [ana, ben]) await expectMedia(page)

  await bubble(ana).hover()
  await button(ana, 'Maximize').click()
  await expect(screen(ana)).toBeVisible()
  await expect(bubble(ana)).toBeHidden()
  await ben.getByRole('button', { name: 'End' }).click()
  await expect(ana.getByText('Call ended')).toBeVisible()
  // Ben hung up, yet both sides have to let go of what they held.
  for (const page of [ana, ben]) await expect.poll(() => live(page)).toBe(0)
  expect(new URL(ana.url()).pathname).toContain('/messages')

  await button(ana, 'Call history').click()
  await ana
    .getByRole('button', { name: /Ben.*Answered/ })
    .first()
    .click()
  await expect(ana.getByRole('article', { name: 'Call with Ben' })).toContainText('Video call')
  expect(wrong).toEqual([])
})

test('a call rings on any page, where nobody else disturbs it, and ends with the page', async ({
  browser,
  local,
}) => {
  const ben = await open(browser, local, 'ben')
  const ana = await open(browser, local, 'ana', '/gifts/')
  await placeCall(ben, 'ana', 'Audio')
  const ring = ana.getByRole('alertdialog', { name: 'Incoming call' })
  await expect(ring).toContainText('Ben')
  expect(await barriers(ana, '#incoming-call-overlay')).toEqual([])
  // The second click was meant for the ring, not for what comes in its place.
  await button(ana, 'Accept').dblclick()
  await expect(screen(ana)).toContainText('Voice call connected')
  expect(await barriers(ana, '#global-active-call-overlay')).toEqual([])

  // The call_id is replaced in each round by the answer's name, so the two calls of Cleo's have
  // different ids.
  const call = { call_id: 'other', caller_id: 103, caller_name: 'Cleo', call_type: 'video', offer: null }
  for (const answer of ['Accept', 'Decline']) {
    await local.post('/local/emit', {
      to: 'ana',
      event: 'incoming_call',
      payload: { ...call, call_id: answer },
    })
    await expect(ring).toContainText('Cleo')
    await button(ana, answer).click()
    await expect(ring).toBeHidden()
  }
  const log =
    await local.get<{ event?: string; payload: { call_id?: string; action?: string } }[]>('/local/log')
  // The one accept belongs to Ben's call, so the double click answered just once. Both of Cleo's
  // calls count as rejected, even the one where Ana pressed Accept, because she was already in a
  // call.
  expect(log.filter(({ event }) => event === 'answer_call').map(({ payload }) => payload.action)).toEqual([
    'accept',
    'reject',
    'reject',
  ])
  await expect(screen(ana)).toContainText('Voice call connected')
  expect(await live(ana)).toBe(1)
  // Reloading takes Ana's end of the call away without hanging up, and Ben's side must notice.
  await ana.reload()
  await expect.poll(() => live(ben)).toBe(0)
})
