/*
 * Follows a viewer through the live screen: finding a stream, chatting, losing the network,
 * swiping on, and changing rooms by a link. The other people are played by the local server, which
 * sends chat events as ben and ends the last session. The name on the host's button tells
 * throughout which room is open.
 */
import type { Page } from '@playwright/test'
import type { LiveSession } from '#core/records/live.ts'
import { barriers } from '../../kit/barriers.ts'
import { newFinger } from '../../kit/finger.ts'
import { expect, test } from '../../kit/fixtures.ts'
import { isConnected, place, startAs } from '../../kit/page-state.ts'
import { playPhone } from '../../kit/phone.ts'

// The swipe further down needs a browser context with touch.
test.use({ hasTouch: true })

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const said = (page: Page) => page.getByRole('log', { name: 'Live chat' })
/**
 * Returns a poll that waits for a matcher, so the caller says whether a picture is expected.
 */
const isSeen = (page: Page) =>
  expect.poll(() =>
    page.locator('video').evaluateAll(all => all.some(one => (one as HTMLVideoElement).videoWidth > 0)),
  )

test('somebody finds a stream, talks along, and goes on to the next', async ({ page, context, local }) => {
  const phone = await playPhone(context)
  await startAs('ana', page, context, local, '/#/live')
  await expect(page.getByRole('heading', { name: /^Live Now/ })).toBeVisible()
  await button(page, /Cello for a rainy evening/).click()
  await expect(button(page, 'View host profile')).toContainText('Hosted by Amira')
  await expect(page.getByRole('navigation', { name: 'Main' })).toBeHidden()
  await isSeen(page).toBe(true)

  const field = page.getByPlaceholder('Say something...')
  await field.fill('That low note!')
  await field.press('Enter')
  // Ben has no page here. He joins before he writes, and the log has to show both in that order.
  await local.post('/local/live/send', {
    as: 'ben',
    host: 'amira',
    event: 'live:join',
  })
  await local.post('/local/live/send', {
    as: 'ben',
    host: 'amira',
    event: 'live:chat_message',
    payload: { text: 'Good evening', msg_id: 'b1' },
  })
  // A list demands exactly these paragraphs in this order, so a doubled message would fail too.
  // Ana's own line appears once, under You.
  await expect(said(page).getByRole('paragraph')).toHaveText([
    /You\s+That low note!/,
    /Ben joined/,
    /Ben\s+Good evening/,
  ])

  expect(await barriers(page)).toEqual([])

  // Nobody hears them without a network, and everybody does again afterwards.
  await context.setOffline(true)
  await expect(page.getByRole('heading', { name: "You're offline" })).toBeVisible()
  await expect(field).toBeDisabled()
  await context.setOffline(false)
  // The field works again only with a connection, so the test waits for it before typing.
  await isConnected(page)
  await expect(button(page, 'Leave Now')).toBeHidden()
  await field.fill('Back again')
  await field.press('Enter')
  // The message travels on its own time, so the server's log is read repeatedly until the text
  // turns up. Log entries without a payload give undefined and do no harm.
  await expect
    .poll(async () =>
      (await local.get<{ event?: string; payload?: { text?: string } }[]>('/local/log')).map(
        ({ payload }) => payload?.text,
      ),
    )
    .toContain('Back again')
  await field.blur()

  const finger = await newFinger(page)
  // Draws the finger 400 pixels upwards, from 600 to 200, which brings the next stream.
  await finger.drag([150, 600], [150, 200])
  await finger.lift()
  await expect(button(page, 'View host profile')).not.toContainText('Amira')
  // The chat of the room that was left must not come along.
  await expect(said(page)).toBeHidden()

  // A link leads straight into another room, though the screen is open.
  const sessions = await page.evaluate(() =>
    window.ApiUtils!.get<{ sessions: LiveSession[] }>('/api/live/sessions/active?skip=0&limit=20'),
  )
  // Picks an audio session from the active ones, whose id goes into the link and whose host shows
  // that the room was really changed.
  const talk = sessions.sessions.find(({ format }) => format === 'audio')!
  await phone.emit(page, 'App', 'appUrlOpen', { url: `lumora://live?sessionId=${talk.live_session_id}` })
  await page.getByRole('dialog').getByRole('button', { name: 'Join', exact: true }).click()
  await expect(button(page, 'View host profile')).toContainText(talk.host_nickname)
  await button(page, 'Raise hand to join stage').click()

  // Ends the session by a timeout with the hand still raised. The viewer is told why and lands in
  // the list again.
  const end = { session_id: talk.live_session_id, reason: 'timeout' }
  await local.post('/local/emit', { to: 'ana', event: 'live:session_ended', payload: end })
  await expect(page.getByText('Host disconnected — session ended')).toBeVisible()
  await expect(page.getByRole('heading', { name: /^Live Now/ })).toBeVisible()
  expect(place(page)).toBe('#/live')
})
