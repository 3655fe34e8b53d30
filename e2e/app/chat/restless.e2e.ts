/*
 * Disturbs a chat while something is still under way: a call during a voice message, a lost
 * connection, a lost answer, a slow upload, a phone that is slow to say where it is. Most steps
 * follow one pattern: hold up or break a request, act on the page meanwhile, let things go on,
 * then compare what the page shows with what the backend holds. The order inside each test
 * matters, because a step taken too early or too late would miss the moment that is tested.
 */
import type { Page, Route } from '@playwright/test'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { startAs } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

const UPLOAD = '/api/messages/upload-file'

const chatWith = async (local: Local, nickname: string) => {
  const { user_id, profile_secure_id } = await local.person(nickname)
  return `/#/chat/${user_id}/${profile_secure_id}?existing=1`
}
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const field = (page: Page) => page.getByRole('textbox', { name: 'Message' })
const message = (page: Page, text: string) => page.locator('[data-row]', { hasText: text })
/**
 * Serves twice: as the file that is chosen and, turned back into base64, as the photo from the
 * camera.
 */
const buffer = Buffer.from('R0lGODlhAQABAIAAAP///wAAACwAAAAAAQABAAACAkQBADs=', 'base64')
async function openMenu(page: Page) {
  await button(page, 'Open actions').click()
  await button(page, 'Attach file').click()
}
async function choosePicture(page: Page, name: string) {
  // Listening starts before the click that opens the chooser. Begun afterwards, it could miss the
  // event and wait until the timeout.
  const choosing = page.waitForEvent('filechooser')
  await openMenu(page)
  await button(page, 'Photo & Video').click()
  await (await choosing).setFiles({ name, mimeType: 'image/gif', buffer })
}

test('a note that a call interrupts waits for its speaker', async ({ page, context, local }) => {
  await local.patch('/local/messages', { answers: false })
  await startAs('ana', page, context, local, await chatWith(local, 'cleo'))
  await button(page, 'Record voice message').click()
  const startedAt = Date.now()
  await expect(page.getByText('0:01', { exact: true })).toBeVisible()
  const { user_id } = await local.person('ben')
  const call = { call_id: '1', caller_id: user_id, caller_name: 'Ben', call_type: 'audio' }
  await local.post('/local/emit', { to: 'ana', event: 'incoming_call', payload: call })
  await button(page, 'Accept call').click()
  // One's own side of the call.
  const answeredAt = Date.now()
  // Keeps the call open for more than four seconds, long enough for a recorder that ran on to give
  // itself away in the length of the note.
  await expect.poll(() => Date.now() - answeredAt).toBeGreaterThan(4000)
  await local.post('/local/emit', { to: 'ana', event: 'call_ended', payload: { call_id: '1' } })
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await button(page, 'Send voice message').click()
  // An empty conversation gives an empty string, which doesn't match the pattern, so the poll just
  // tries again.
  const sent = async () => (await local.get<string[]>('/local/messages?of=ana&with=cleo')).at(-1) ?? ''
  await expect.poll(sent).toMatch(/^Voice: \d+$/)
  // With the call answered 1.5 seconds after the start, the limit is 2.5: a note of 1 or 2 passes.
  // Had the recorder run through the call, the note would have 5 or more.
  expect(Number(/\d+/.exec(await sent()))).toBeLessThan((answeredAt - startedAt) / 1000 + 1)
})

test('a note falls silent for a call: its caller would hear it', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, await chatWith(local, 'ben'))
  await button(page, 'Play voice message').first().click()
  await expect(button(page, 'Pause voice message')).toBeVisible()
  const { user_id } = await local.person('cleo')
  const call = { call_id: '1', caller_id: user_id, caller_name: 'Cleo', call_type: 'audio' }
  await local.post('/local/emit', { to: 'ana', event: 'incoming_call', payload: call })
  await expect(button(page, 'Accept call')).toBeVisible()
  // Long before it ends by itself.
  await expect(page.getByLabel('Pause voice message')).toHaveCount(0, { timeout: 2000 })
})

test('what is to be looked at once arrives so, whatever else goes out meanwhile', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, await chatWith(local, 'ben'))
  // Holds the answer to the first upload back for four seconds, so that "View Once" is switched on
  // while that picture is still on its way.
  await local.post('/local/reply', { method: 'POST', path: UPLOAD, delay_ms: 4000 })
  await choosePicture(page, 'sea.gif')
  await openMenu(page)
  await button(page, 'View Once').click()
  await page.keyboard.press('Escape')
  await expect.poll(async () => (await local.asked(UPLOAD)).length, { timeout: 15000 }).toBe(1)
  const last = page.locator('[data-row]').last()
  await expect(last.getByRole('img', { name: 'Sent' })).toBeVisible()
  await choosePicture(page, 'face.gif')
  await expect.poll(async () => (await local.asked(UPLOAD)).length).toBe(2)
  const sent = await local.asked<{ is_self_destruct?: string }>(UPLOAD)
  // The first picture was chosen before the switch and must go without the mark; the second was
  // chosen after it and must carry it. The order of the list is the order in which the requests
  // came.
  expect(sent.map(({ body }) => body.is_self_destruct)).toEqual([undefined, 'true'])
})

test('a photo goes out though the camera costs the app its connection', async ({ page, context, local }) => {
  await local.patch('/local/messages', { answers: false })
  await playPhone(context, 'android', {
    Camera: {
      checkPermissions: () => ({ camera: 'granted' }),
      async getPhoto(_, phone) {
        await local.post('/local/connection', { of: 'ana', up: false })
        // The photo is handed over once the page itself has noticed the loss. Returned sooner, it
        // could still go out over the old connection and would not be queued.
        await phone.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
        return { dataUrl: `data:image/gif;base64,${buffer.toString('base64')}`, format: 'gif' }
      },
    },
  })
  await startAs('ana', page, context, local, await chatWith(local, 'ben'))
  await openMenu(page)
  await button(page, 'Camera').click()
  await expect(page.locator('[data-row]').last()).toContainText('Queued')
  await local.post('/local/connection', { of: 'ana', up: true })
  const last = async () => (await local.get<string[]>('/local/messages?of=ana&with=ben')).at(-1)
  await expect.poll(last, { timeout: 30_000 }).toMatch(/^File: /)
})

test('a message that was taken back stays with nobody, though its answer got lost', async ({
  page,
  context,
  local,
}) => {
  await local.patch('/local/messages', { answers: false, echo: 'never' })
  await startAs('ana', page, context, local, await chatWith(local, 'ben'))
  await expect(message(page, 'Me, mostly')).toBeVisible()
  const talk = () => local.get<string[]>('/local/messages?of=ana&with=ben')
  const before = await talk()
  // Makes the message arrive while its writer can't know it: the request is passed on to the
  // backend, then the network goes, then the page gets a failure. It happens once, so later
  // attempts take the normal way.
  await page.route(
    '**/api/messages/send',
    async route => {
      const url = route
        .request()
        .url()
        .replace(/\/\/[^:]+/, '//127.0.0.1')
      await route.fetch({ url })
      await context.setOffline(true)
      await route.abort()
    },
    { times: 1 },
  )
  await field(page).fill('I hate soup')
  await field(page).press('Enter')
  await expect(message(page, 'I hate soup')).toContainText('Queued')
  await message(page, 'I hate soup').getByText('I hate soup').click({ button: 'right' })
  await button(page, 'Unsend').click()
  // Offline, the wish to unsend can't reach the backend, which therefore still holds the message.
  // This also proves that the request above did arrive.
  expect(await talk()).toEqual([...before, 'I hate soup'])
  await context.setOffline(false)
  await expect.poll(talk, { timeout: 30_000 }).toEqual(before)
  await expect(message(page, 'I hate soup')).toHaveCount(0)
})

test('what waits behind a text goes out once that has arrived after all, also when its writer has left', async ({
  page,
  context,
  local,
}) => {
  await local.patch('/local/messages', { answers: false })
  await startAs('ana', page, context, local, await chatWith(local, 'ben'))
  await expect(message(page, 'Me, mostly')).toBeVisible()
  const lost: Route[] = []
  // Keeps hold of each attempt before it fails it, so that one can be delivered later on.
  await page.route('**/api/messages/send', async route => {
    lost.push(route)
    await route.abort()
  })
  for (const text of ['Slow words', 'Next words']) {
    await field(page).fill(text)
    await field(page).press('Enter')
  }
  await expect(message(page, 'Next words')).toContainText('Queued')
  await button(page, 'Go back').click()
  await expect(field(page)).toHaveCount(0)
  // Has to come before the late delivery: with the route still in place, "Next words" would go on
  // failing.
  await page.unroute('**/api/messages/send')
  const url = lost[0]!
    .request()
    .url()
    .replace(/\/\/[^:]+/, '//127.0.0.1')
  // The first request kept is the one for "Slow words". It is delivered from here, after the page
  // has given it up and the chat has been closed.
  await lost[0]!.fetch({ url })
  const last = async () => (await local.get<string[]>('/local/messages?of=ana&with=ben')).slice(-2)
  await expect.poll(last).toEqual(['Slow words', 'Next words'])
})

test('a place that takes its time is shared once, and not from a chat that was left', async ({
  page,
  context,
  local,
}) => {
  await local.patch('/local/messages', { answers: false })
  // Other parts of the app ask the phone, too.
  const asking: (() => void)[] = []
  // Lets go all who wait for a position. The list is emptied first, so nobody is answered twice,
  // and whoever asks later waits for the next call.
  const answer = () => {
    for (const give of asking.splice(0)) give()
  }
  await playPhone(context, 'android', {
    Geolocation: {
      checkPermissions: () => ({ location: 'granted' }),
      async getCurrentPosition() {
        // The position stays open until answer() is called, which gives the test time to tap again
        // or leave the chat.
        await new Promise<void>(give => asking.push(give))
        return { timestamp: Date.now(), coords: { latitude: 40.7, longitude: -74, accuracy: 5 } }
      },
    },
  })
  await startAs('ana', page, context, local, await chatWith(local, 'ben'))
  await expect(message(page, 'Me, mostly')).toBeVisible()
  async function share() {
    await openMenu(page)
    await button(page, 'Send Location').click()
  }
  // Answers before it counts, as the page may ask for the position a moment after the tap. Each
  // round of the poll so releases whatever has come in since.
  const sent = async () => {
    answer()
    return (await local.asked('/api/messages/send')).length
  }
  await share()
  await share()
  await expect.poll(sent).toBe(1)
  await share()
  await button(page, 'Go back').click()
  await expect(field(page)).toHaveCount(0)
  answer()
  await expect(page.getByText('Your location was not shared')).toBeVisible()
  // Counting once more covers both cases: neither the second tap nor the share from the closed
  // chat has added a message.
  expect(await sent()).toBe(1)
})
