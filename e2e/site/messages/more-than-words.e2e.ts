/*
 * Covers what a conversation can carry besides plain text, and what can be done to it. In the
 * first test Ana sends emoji, voice, a picture, a GIF and a gift, then takes a message back. In
 * the second Ben acts through the server without a page, and Ana accepts his date, downloads his
 * file, blocks him and lets him back in. The last opens the gifts straight from an address. The
 * desk-sized tests share openBen, which waits for an old message and the connection before
 * anything is done.
 */
import type { Page } from '@playwright/test'
import { atTheOtherEnd } from '../../kit/at-the-other-end.ts'
import { barriers } from '../../kit/barriers.ts'
import { expect, type Local, test, troubles } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'

/**
 * The last match is the newest when several messages carry the same button. "exact" matters for
 * strings only; a regular expression such as /^bill\.html/ matches by its own pattern.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click()
const choose = (page: Page, name: string) => page.getByRole('menuitem', { name }).click()
const field = (page: Page) => page.getByRole('textbox', { name: 'Message' })
const message = (page: Page, text: string) => page.locator('[data-row]', { hasText: text })

async function openBen(page: Page, local: Local) {
  await page.setViewportSize({ width: 1280, height: 800 })
  await local.signIn(page.context(), 'ana')
  await page.goto(`${local.site}/messages/?with=ben`)
  await expect(message(page, 'Want to go back there')).toBeVisible()
  await isConnected(page)
}

test('somebody sends their voice, a picture, a GIF and a gift, and takes a word back', async ({
  page,
  local,
}) => {
  const wrong = troubles(page)
  await local.patch('/local/messages', { answers: false })
  await openBen(page, local)
  // Key by key, so that the field can turn ":)" into 😊 as it is typed. The rose from the picker is
  // then added at the end, which gives "For you 😊🌹".
  await field(page).pressSequentially('For you :)')
  await press(page, 'Emoji picker')
  await press(page, '🌹')
  await expect(field(page)).toHaveValue('For you 😊🌹')
  await field(page).press('Enter')

  await page.getByRole('button', { name: 'Record a voice message' }).hover()
  // The button is held down rather than clicked: recording runs until the release, and waiting for
  // 0:01 makes sure that there is something to send.
  await page.mouse.down()
  await expect(page.getByRole('timer')).toHaveText('0:01')
  await page.mouse.up()
  await press(page, 'Play voice message')
  await expect(page.getByRole('button', { name: 'Pause voice message' })).toBeVisible()

  const buffer = Buffer.from('R0lGODlhAQABAIAAAP///wAAACwAAAAAAQABAAACAkQBADs=', 'base64')
  await page.locator('input[type=file]').setInputFiles({ name: 'sea.gif', mimeType: 'image/gif', buffer })
  await expect(page.getByRole('button', { name: 'Open picture' })).toBeVisible()

  await press(page, 'Emoji picker')
  await page.getByRole('tab', { name: 'GIFs' }).click()
  await press(page, 'face with tears of joy')
  await expect(page.getByAltText('GIF', { exact: true })).toBeVisible()

  await press(page, 'Attach')
  await choose(page, 'Send gift')
  await page.getByRole('button', { name: /Coffee/ }).click()
  await press(page, 'Send Coffee · $3.00')
  await expect(message(page, 'You sent a gift')).toContainText('Coffee')
  // The messages move down with it.
  await expect(page.getByRole('region', { name: 'Send a gift' })).toHaveCount(0)

  // The thread may still be moving to the gift.
  const first = message(page, 'For you')
  // Hover and click are repeated together, because the button belongs to the hovered message and
  // that may slide away. The limit of one second makes a failed click give up soon, so that the
  // pointer is placed anew.
  await expect(async () => {
    await first.getByText('For you').hover()
    await first.getByRole('button', { name: 'More actions' }).click({ timeout: 1000 })
  }).toPass()
  await choose(page, 'Unsend')
  // The menu only asks; this button confirms.
  await press(page, 'Unsend')
  await expect(message(page, 'For you')).toHaveCount(0)
  // Gone from the page is not enough: the server must not list it any more either.
  expect(await local.get('/local/messages?of=ana&with=ben')).not.toContain('For you 😊🌹')
  expect(await barriers(page, 'main')).toEqual([])
  expect(wrong).toEqual([])
})

test('somebody answers a date, is safe from a file that is a page, and blocks its sender', async ({
  page,
  local,
}) => {
  await openBen(page, local)
  const ben = await atTheOtherEnd(local, 'ben', 'ana')
  await ben.sends('/api/schedule/invitations', {
    receiver_profile_secure_id: (await local.person('ana')).profile_secure_id,
    proposed_datetimes: ['2099-03-15T10:30'],
    locations: [{ name: 'The corner bookshop', address: 'Front Street' }],
    from_chat: true,
  })
  await press(page, 'Accept')
  await expect(message(page, 'The corner bookshop')).toContainText('Accepted')

  await ben.uploads(
    new File(['<script>alert(localStorage.jwt)</script>'], 'bill.html', { type: 'text/html' }),
  )
  // The wait is set up before the click, or a quick download could be missed.
  const saved = page.waitForEvent('download')
  await press(page, /^bill\.html/)
  expect((await saved).suggestedFilename()).toBe('bill.html')
  // Still one page: the HTML file was saved under its name and not opened in a tab, where its
  // script could run.
  expect(page.context().pages()).toHaveLength(1)

  await ben.sends('/api/messages/send', {
    recipient_id: (await local.person('ana')).user_id,
    content: 'Lend me 40 dollars in gift cards',
    message_type: 'text',
  })
  await press(page, 'Why is this flagged?')
  await expect(page.getByRole('region', { name: 'This message asks for money' })).toContainText('Account:')
  expect(await barriers(page, 'main')).toEqual([])
  await press(page, 'Chat options')
  await choose(page, 'Block Ben')
  await press(page, 'Scammer')
  await press(page, 'Block')
  await expect(page.getByText('Ben blocked')).toBeVisible()
  // Once he is blocked there is no field left to write in.
  await expect(field(page)).toHaveCount(0)
  await press(page, 'Blocked people')
  await press(page, 'Unblock Ben')
  await press(page, 'Blocked people')
  // After the unblocking his conversation opens again with its old messages.
  await page.getByRole('link', { name: /Ben/ }).last().click()
  await expect(message(page, 'Want to go back there')).toBeVisible()
})

test('who wants to give something to somebody on the map finds the gifts open', async ({ page, local }) => {
  await local.signIn(page.context(), 'ana')
  await page.goto(
    `${local.site}/messages/?with=${(await local.person('cleo')).profile_secure_id}&action=gift`,
  )
  const gifts = page.getByRole('region', { name: 'Send a gift' })
  await expect(gifts.getByText('Coffee')).toBeVisible()
  await page.reload()
  // Waiting for the messages first gives the count below its meaning: on a page still being built
  // there would be no gifts either. The action in the address works once, so a reload doesn't open
  // them again.
  await expect(page.getByText('You would be in good company').last()).toBeVisible()
  await expect(gifts).toHaveCount(0)
})
