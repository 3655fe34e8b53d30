/*
 * Shows a live stream from both sides: first a viewer who chats, sends a gift and asks for the
 * spotlight, then a host and a guest with a private link. What other people do is partly played in
 * through the local server, so the open page has to react without a reload. In the second test two
 * browser contexts run side by side, each with its own sign-in, and what one person does is
 * checked on the other's screen.
 */
import type { Page } from '@playwright/test'
import type { LiveSession } from '#core/records/live.ts'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const said = (page: Page) => page.getByRole('log', { name: 'Live chat' })
/**
 * Takes the page as an argument because host and guest write from different windows.
 */
const write = async (page: Page, text: string) => {
  const field = page.getByLabel('Message to the room')
  await field.fill(text)
  await field.press('Enter')
}

test('somebody finds a stream, talks along, gives, and gets into the spotlight', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/live`)
  await page.getByRole('link', { name: /^Cello for a rainy evening, Amira/ }).click()
  await expect(page.getByRole('heading', { level: 1, name: 'Cello for a rainy evening' })).toBeVisible()

  await write(page, 'See www.my-songs.com')
  await expect(page.getByText('No links in this room, please.')).toBeVisible()
  // A refused message stays in the field to be corrected. The next `write` replaces it, as `fill`
  // overwrites what is there.
  await expect(page.getByLabel('Message to the room')).toHaveValue('See www.my-songs.com')
  await write(page, 'That low note!')
  await expect(said(page)).toHaveText(/You\s*That low note!/)
  const watching = page.locator('#session-viewer-count')
  // Read before Ben joins, since the number to expect is this one plus one.
  const before = Number(await watching.textContent())
  await local.post('/local/live/send', { as: 'ben', host: 'amira', event: 'live:join' })
  await expect(watching).toHaveText(String(before + 1))

  const balance = page.locator('#vip-balance-value')
  await expect(balance).toHaveText('12,000 credits')
  await button(page, 'Gifts').click()
  await page.locator('#giftPanel').getByRole('button', { name: /Rose/ }).click()
  await button(page, 'Send Rose · 200 credits').click()
  await expect(page.getByText('Ana sent a gift!')).toBeVisible()
  // 3300 of 5000 is 0.66, shown as 66%.
  await expect(page.getByText('3300 / 5000 (66%)')).toBeVisible()

  await page.getByLabel('Your request').fill('The one from before')
  await button(page, 'Send for 500 credits').click()
  await expect(page.getByText('Your request has gone to the host.')).toBeVisible()
  // 12,000 less 200 for the rose and 500 for the request leaves 11,300.
  await expect(balance).toHaveText('11,300 credits')
  expect(await barriers(page)).toEqual([])
  // The host's consent comes from outside the page, and the viewer has to see it without doing
  // anything.
  await local.post('/local/live/vip', { host: 'amira', grant: true })
  await expect(page.getByText('VIP Request highlighted: The one from before')).toBeVisible()

  // The address gives the id as text, while the event carries it as a number.
  const id = Number(new URL(page.url()).searchParams.get('id'))
  await local.post('/local/emit', { to: 'ana', event: 'live:session_ended', payload: { session_id: id } })
  await expect(page.getByText('Stream ended')).toBeVisible()
  await expect(page.getByRole('link', { name: /^Cello/ })).toBeVisible()
  expect(wrong).toEqual([])
})

test('a private link lets one person in; its host gets the numbers at the end', async ({
  page,
  context,
  local,
  browser,
}) => {
  const live = await local.post<LiveSession>('/local/live/session', {
    host: 'ana',
    wish: { title: 'Only for you', audience_type: 'private' },
  })
  const place = `${local.site}/live/session`
  // Without this permission the browser may refuse to let the test read the copied link.
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  await local.signIn(context, 'ana')
  await page.goto(`${place}?id=${live.live_session_id}`)
  await button(page, 'Copy private link').click()
  await expect(page.getByText('Private link copied')).toBeVisible()
  const link = await page.evaluate(() => navigator.clipboard.readText())

  // A context of its own keeps Olga's sign-in apart from Ana's. `await using` closes it when the
  // test ends, even if it fails.
  await using other = await browser.newContext()
  await local.signIn(other, 'olga')
  const guest = await other.newPage()
  const join = () => guest.getByRole('dialog').getByRole('button', { name: 'Join', exact: true }).click()
  // A wrong key still gets as far as the dialog; the refusal comes after "Join".
  await guest.goto(`${place}?id=${live.live_session_id}&k=guessed`)
  await join()
  await expect(guest.getByRole('heading', { name: 'This link doesn’t open' })).toBeVisible()
  await guest.goto(link)
  await join()
  await write(guest, 'Here I am')
  await expect(said(page)).toHaveText(/Olga\s*Here I am/)

  // A new link shuts out whoever only has the old one, not those who are in.
  await page.evaluate(
    id => window.ApiUtils!.post(`/api/live/sessions/${id}/share-link/reset`, {}),
    live.live_session_id,
  )
  // No `join` follows this reload, so finding the button of the room shows that Olga is still in.
  await guest.reload()
  await button(guest, 'Terminate session').click()
  await guest.getByRole('dialog').getByRole('button', { name: 'Terminate' }).click()
  await expect(guest).toHaveURL(/\/live\/?$/)
  // The guest ended the session, and the host's page has to follow.
  await expect(page.getByRole('heading', { name: 'Your stream has ended' })).toBeVisible()
  await expect(page.locator('#summary-messages')).toHaveText('1')
})
