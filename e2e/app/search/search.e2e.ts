/*
 * Follows a single person from filters to a saved search, a look at a profile, and messages to the
 * people found. The body of the last search is compared with that of the bulk message: both have
 * to carry the criteria of the results on screen, even after a filter was changed. A delayed
 * answer at the end checks that two sheets don't disturb each other.
 */
import type { BulkMessageRequest } from '#core/records/bulk.ts'
import { barriers } from '../../kit/barriers.ts'
import { expect, test } from '../../kit/fixtures.ts'
import { startAs } from '../../kit/page-state.ts'

test('somebody keeps a search, and writes to those whom it found, not to those of newer filters', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/explorer')
  await page.getByRole('button', { name: 'Open filters' }).click()
  await page.getByRole('button', { name: 'Search as a List' }).click()
  await expect(page.getByRole('dialog', { name: 'Filters' })).toBeHidden()
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  // The button is found by the start of its name, so it is still found when the rest of the name
  // changes.
  const type = async (end: string, value: string) => {
    await button(new RegExp(`^${end}`)).click()
    await page.getByRole('spinbutton').fill(value)
    await page.keyboard.press('Enter')
  }
  await type('Min', '30')
  await type('Max', '33')
  await expect(page.getByText('30–33 years old')).toBeVisible()
  await button('Save search').click()
  const name = page.getByRole('textbox', { name: 'Search Name' })
  await expect(name).toBeFocused()
  await expect(name).toHaveValue('30-33')
  // Typed without clearing the field: the suggested '30-33' has to be selected, or it would remain
  // in the name.
  await page.keyboard.type('Around my age')
  await page.keyboard.press('Enter')
  // The header can be seen all the while.
  await expect(page.getByText('Search saved', { exact: true })).toBeVisible()

  await page.reload()
  await button('Saved searches').click()
  await button(/^Around my age/).click()
  // The first digit has to be 1 to 9, so an empty result doesn't pass.
  await expect(page.getByRole('heading', { name: /^Results \([1-9]/ })).toBeInViewport()
  await page
    .getByRole('button', { name: /^Profile photo of/ })
    .first()
    .click()
  // Whoever looks at a profile goes on with the next one.
  await page.getByRole('dialog').getByRole('button', { name: 'View Full Profile' }).click()
  await expect(page.getByRole('button', { name: 'Send message', exact: true })).toBeVisible()
  // Going back has to bring the results and the place in the list again, with no new search by
  // hand.
  await page.goBack()
  await expect(page.getByText('30–33 years old')).toBeAttached()
  await expect(page.getByRole('button', { name: /^Profile photo of/ }).first()).toBeInViewport()

  // Changes the filter without searching. The message below must still go to those found with 30
  // to 33.
  await type('Max', '80')
  await button('Bulk message').click()
  const sheet = page.getByRole('dialog', { name: 'Bulk Message' })
  await sheet.getByRole('button', { name: 'Playful' }).click()
  expect(await barriers(page)).toEqual([])
  await sheet.getByRole('button', { name: /^Send to/ }).click()
  await expect(page.getByText(/^Message sent to/)).toBeVisible()
  await expect(sheet).toBeHidden()
  await expect(page.getByText('Messaged', { exact: true }).first()).toBeVisible()
  const [sent] = await local.asked<BulkMessageRequest>('/api/search/bulk-message')
  const searches = await local.asked('/api/search/')
  expect(sent!.body.search_criteria).toMatchObject({ min_age: 30, max_age: 33 })
  // Equal as a whole, so no criterion of the search may be lost or added on the way to the
  // message.
  expect(searches.at(-1)!.body).toEqual(sent!.body.search_criteria)

  // An answer that comes late leaves alone what the person is writing by then.
  await local.post('/local/reply', {
    method: 'POST',
    path: '/api/search/bulk-date-invitation',
    delay_ms: 2000,
  })
  await button('Bulk date invite').click()
  const invitation = page.getByRole('dialog', { name: 'Bulk Date Invite' })
  // A date far ahead, so that it doesn't fall into the past.
  await invitation.getByLabel('Proposed date and time').fill('2099-05-01T18:30')
  await invitation.getByLabel('Location Name').fill('Central Park Cafe')
  await invitation.getByRole('button', { name: /^Invite [1-9]/ }).click()
  // Closed while the answer is still two seconds away, which leaves time to begin a message before
  // it comes.
  await invitation.getByRole('button', { name: 'Cancel' }).click()
  await expect(invitation).toBeHidden()
  await button('Bulk message').click()
  const text = sheet.getByRole('textbox', { name: 'Message' })
  await text.fill('Half a thought')
  await expect(page.getByText(/^Invitation sent to/)).toBeVisible()
  // Checked after the late notice is visible, so the answer has had its chance to clear the text.
  await expect(text).toHaveValue('Half a thought')
})
