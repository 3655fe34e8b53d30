/*
 * Tests the media and the lifetime of calls with real peer connections between browser windows. A
 * test places a call, answers it, and uses `expectMedia` to see that counters of sound, packets
 * and pictures keep growing; a call has ended when `live` falls to 0. Between those two points it
 * disturbs the call: a third caller, a camera switched off, a broken network, a reload or a
 * sign-out. Windows opened through `open` are kept in `windows` and closed after each test.
 */
import type { Browser, Page } from '@playwright/test'
import { putBetween } from '../../kit/call-network.ts'
import { accept, live, openCallWindow, placeCall, received } from '../../kit/call-window.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

/** Until another second of sound, and more picture if there is one, has come. */
async function expectMedia(page: Page, kind: 'Audio' | 'Video') {
  // The counters only mean something as growth, so they are read first and compared with later
  // readings. With 400 packets before, at least 451 are needed, and in the same reading the sound
  // must have grown too.
  const before = await received(page)
  await expect
    .poll(
      async () => {
        const now = await received(page)
        // An audio call has no frames to count, so the picture counts as given there.
        const hasPicture = kind === 'Audio' || now.frames > before.frames
        return hasPicture && now.sound > before.sound && now.packets > before.packets + 50
      },
      { timeout: 20_000 },
    )
    .toBe(true)
}

const windows: Page[] = []
async function open(browser: Browser, local: Local, ...people: string[]) {
  const opened = await Promise.all(people.map(who => openCallWindow(browser, local, who)))
  windows.push(...opened)
  return opened as [Page, Page, Page]
}
test.afterEach(() => Promise.all(windows.splice(0).map(page => page.context().close())))

test('two people see and hear each other, and nobody else can come in', async ({ browser, local }) => {
  const [ana, ben, cleo] = await open(browser, local, 'ana', 'ben', 'cleo')
  await placeCall(ana, 'Ben', 'Video')
  await accept(ben)
  for (const page of [ana, ben]) await expectMedia(page, 'Video')

  // A toast goes by quickly.
  const refused = cleo.getByText('User is currently in another call.').waitFor()
  await placeCall(cleo, 'Ben', 'Video')
  await refused
  // Somebody who gets past the backend is not answered either.
  const offer = await cleo.evaluate(async () => {
    // This connection exists to produce a genuine offer. `setLocalDescription()` without an
    // argument creates the offer itself, and `toJSON` makes it plain data that can leave the page.
    const peer = new RTCPeerConnection()
    peer.addTransceiver('video')
    await peer.setLocalDescription()
    return peer.localDescription!.toJSON()
  })
  const intruder = { call_id: 'mine', type: 'offer', data: offer }
  // Sent to ben directly, past the server's check for a busy line.
  await local.post('/local/emit', { to: 'ben', event: 'webrtc_signal', payload: intruder })
  for (const page of [ana, ben]) await expectMedia(page, 'Video')
  const log = await local.get<{ event?: string; payload: { call_id?: string } }[]>('/local/log')
  // An answer to the intruder would carry the same `call_id`. The media check before it takes
  // time, in which such an answer would have reached the log. Entries without a payload are passed
  // over by `?.`.
  expect(log.filter(({ payload }) => payload?.call_id === 'mine')).toEqual([])

  // The wait begins before the call is ended, so that a short-lived text is not overlooked.
  const told = ben.getByText('Ana ended the call').waitFor()
  await ana.getByRole('button', { name: 'End' }).click()
  await told
  for (const page of [ana, ben, cleo]) await expect.poll(() => live(page)).toBe(0)
})

test('whoever switches the camera off is heard, and shown by their photo', async ({ browser, local }) => {
  const [ana, ben] = await open(browser, local, 'ana', 'ben')
  // One button switches both ways: the first click turns the camera off, the next one on again.
  const camera = (page: Page) => page.getByRole('button', { name: 'Camera', exact: true }).click()
  await placeCall(ana, 'Ben', 'Video')
  // Off from the start: a video that never gets a picture would not play its sound either.
  await camera(ana)
  await accept(ben)
  await expect(ben.getByText('Camera off')).toBeVisible({ timeout: 20_000 })
  await expect(ben.getByRole('img', { name: 'Ana photo' })).toBeVisible()
  // The position of the audio player moves on only while it plays, so its growth shows that sound
  // is heard although no picture comes.
  const heard = () => ben.locator('audio').evaluate(player => (player as HTMLAudioElement).currentTime)
  const before = await heard()
  await expect.poll(heard).toBeGreaterThan(before)

  await camera(ana)
  await expect(ben.getByText('Camera off')).toBeHidden()
  await expectMedia(ben, 'Video')
  await camera(ben)
  await expect(ana.getByText('Camera off')).toBeVisible()
  await ana.getByRole('button', { name: 'End' }).click()
  for (const page of [ana, ben]) await expect.poll(() => live(page)).toBe(0)
})

test('a call survives a change of network', async ({ browser, local }) => {
  const [ana, ben] = await open(browser, local, 'ana', 'ben')
  // Has to be in place before the call, because the two sides settle their ways to each other
  // while they connect.
  const breakWays = await putBetween(ana, ben)
  await placeCall(ana, 'Ben', 'Audio')
  await accept(ben)
  for (const page of [ana, ben]) await expectMedia(page, 'Audio')
  // Long enough to be heard, so that a silence is noticed.
  await expect(ana.getByText(/00:(0[3-9]|[1-5]\d)/)).toBeVisible()

  // The order counts: ana's line to the server is down when the media ways break, so the two sides
  // can arrange new ones only after it is up again.
  await local.post('/local/connection', { of: 'ana', up: false })
  breakWays()
  await local.post('/local/connection', { of: 'ana', up: true })
  for (const page of [ana, ben]) await expectMedia(page, 'Audio')
})

test('an Android phone lets a call go on out of sight, and nothing longer than it', async ({
  page,
  context,
  browser,
  local,
}) => {
  // The phone belongs to the context of `page`, so ana uses that page, while ben gets a window of
  // his own. The plugin's two methods do nothing; what matters is that calls to them are recorded.
  const phone = await playPhone(context, 'android', { OngoingCall: { start: () => {}, stop: () => {} } })
  // The last `OngoingCall` entry tells whether the service runs now. Calls to other plugins in
  // between are skipped, and the result is undefined while there is none.
  const service = () => phone.calls.map(({ name }) => name).findLast(name => name.startsWith('OngoingCall'))
  const [ben] = await open(browser, local, 'ben')
  await startAs('ana', page, context, local, '/#/inbox')
  await placeCall(page, 'Ben', 'Audio')
  await accept(ben)
  await expect.poll(service).toBe('OngoingCall.start')
  // Whatever is opened from outside isn't hidden beneath it.
  const minimize = page.getByRole('button', { name: 'Minimize call' })
  await expect(minimize).toBeVisible()
  // The link from outside leads to the dates tab of the inbox. The call must shrink by itself, so
  // its "Minimize call" button has to vanish.
  await phone.emit(page, 'App', 'appUrlOpen', { url: 'lumora://schedule' })
  await expect.poll(() => place(page)).toBe('#/inbox?tab=dates')
  await expect(minimize).toBeHidden()
  await ben.getByRole('button', { name: 'End' }).click()
  await expect.poll(service).toBe('OngoingCall.stop')
})

/**
 * Each key completes the title of a test, and its function does the leaving. A new way to leave
 * becomes a test by adding an entry.
 */
const leave: Record<string, (page: Page) => Promise<unknown>> = {
  'reloads the page': page => page.reload(),
  async 'signs out'(page) {
    // The order is the way through the screens: the call is minimized first, because it covers the
    // buttons needed next.
    for (const name of ['Minimize call', 'Go back', 'Your profile', 'Log out', 'Yes'])
      await page.getByRole('button', { name, exact: true }).click()
  },
}
for (const [way, go] of Object.entries(leave))
  test(`a call ends for the other side when somebody ${way}`, async ({ browser, local }) => {
    const [ana, ben] = await open(browser, local, 'ana', 'ben')
    await placeCall(ana, 'Ben', 'Audio')
    await accept(ben)
    // Sound must have arrived first. Otherwise the zero below could come from a call that never
    // got going.
    await expectMedia(ben, 'Audio')
    await go(ana)
    // Without a word, the other side would wait for fifteen seconds.
    for (const page of [ana, ben]) await expect.poll(() => live(page), { timeout: 9000 }).toBe(0)
  })
