/*
 * Follows ana through her matches: a like is refused and then accepted, a gift is sent, and a chat
 * is opened from a card. The second test brings a match in over the socket while a note is being
 * written. Both mix clicks in the page with answers and events ordered from the local backend, and
 * the order is strict: a reply, route or listener is in place before the step that sets it off.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { isConnected, place, startAs } from '../../kit/page-state.ts'
import { tapAtOnce } from '../../kit/tap-at-once.ts'

test('somebody answers a like, gives a flower and begins to write', async ({ page, context, local }) => {
  await startAs('ana', page, context, local, '/#/matches')
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  // A card is found by its profile button and not by loose text, so a name that merely appears in
  // another card's text doesn't select that card.
  const card = (name: string) =>
    page.locator('.match-card').filter({ has: page.getByRole('button', { name: `View profile of ${name}` }) })
  await expect(button(/^Mutual\s*3$/)).toHaveAttribute('aria-current', 'page')
  await button(/^Likes You\s*5$/).click()

  // It takes a like that is refused in silence, and stays as it was.
  const ADDRESS = '/api/search/interaction'
  await local.post('/local/reply', { method: 'POST', path: ADDRESS, status: 400 })
  const like = card('Cleo').getByRole('button', { name: 'Like Back' })
  await like.click()
  // The page shows nothing of the refusal, so the count of requests is the proof that the like was
  // sent before the button is checked.
  await expect.poll(async () => (await local.asked(ADDRESS)).length).toBe(1)
  await expect(like).toBeEnabled()
  await like.click()
  const match = page.getByRole('dialog', { name: /match/i })
  await expect(match).toContainText('Cleo')
  await page.keyboard.press('Escape')
  await expect(match).toBeHidden()
  await expect(card('Cleo')).toBeHidden()
  // One like has moved over: 5 becomes 4 here and 3 becomes 4 under Mutual. The view itself stays
  // on Likes You.
  await expect(button(/^Likes You\s*4$/)).toHaveAttribute('aria-current', 'page')
  await button(/^Mutual\s*4$/).click()
  // The new match must stand first in the list.
  await expect(page.locator('.match-card').first()).toContainText('Cleo')

  await isConnected(page)
  const { user_id } = await local.person('cleo')
  await local.post('/local/emit', {
    to: 'ana',
    event: 'user_status_changed',
    payload: { user_id, online: true },
  })
  await expect(card('Cleo').getByRole('img', { name: 'Online now' })).toBeVisible()

  await card('Cleo').getByRole('button', { name: 'Send gift' }).click()
  const flowers = page.getByRole('dialog', { name: 'Send a Gift' })
  await flowers.getByRole('button', { name: /^Rose/ }).click()
  await flowers.getByRole('button', { name: /^Send/ }).click()
  await expect(card('Cleo').getByRole('img', { name: /flower.* received/ })).toBeVisible()

  // The second tap of a double one hits the list that lies on the way to the chat.
  const list = page.locator('.messages li').first().waitFor()
  await page.route('**/api/profile/public/*', async route => {
    await list
    await route.continue()
  })
  await tapAtOnce(page, '.messages li', 'Ben', 'Ben')
  await card('Kenji').getByRole('button', { name: 'Message' }).click()
  // The extra tap aims at Ben's row, so an address with Kenji shows that it didn't redirect the
  // way to the chat.
  await expect.poll(() => place(page)).toMatch(/^#\/chat\/.*Kenji/)
})

test('what was half written when a match came is still there after a word to them', async ({
  page,
  context,
  local,
}) => {
  const [mia, otto] = [await local.person('mia'), await local.person('otto')]
  await startAs('ana', page, context, local, `/#/explorer/${mia.profile_secure_id}`)
  await page.getByRole('button', { name: 'Ask on a date' }).click()
  const note = page.getByLabel('Message (optional)')
  await note.fill('Dear Mia, ')

  const payload = { matched_user_secure_id: otto.profile_secure_id, matched_user_name: 'Otto' }
  // Listens on the app's own socket and leaves a mark in the window. This tells that the event has
  // arrived even though nothing is to be seen yet.
  await page.evaluate(() =>
    window.GlobalSocketManager!.socket!.on('mutual_match', () => Object.assign(window, { heard: true })),
  )
  await local.post('/local/emit', { to: 'ana', event: 'mutual_match', payload })
  // It takes nobody's next words: it comes when they look up from the field.
  await expect.poll(() => page.evaluate(() => Reflect.get(window, 'heard'))).toBe(true)
  // Types into whatever has the focus. Had the match taken it, these words would be missing from
  // the note.
  await page.keyboard.type('shall we ')
  await expect(note).toHaveValue('Dear Mia, shall we ')
  await note.blur()
  await page.getByRole('button', { name: 'Send a Message' }).click()
  await expect.poll(() => place(page)).toMatch(/^#\/chat\/.*Otto/)
  // The way back leads to the profile, where the half-written note must still be open with both
  // pieces of text.
  await page.goBack()
  await expect(note).toHaveValue('Dear Mia, shall we ')
})
