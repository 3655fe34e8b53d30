/*
 * Plays one person through the two bulk screens in a single long test: first a message with a gift
 * to two people, then date invitations. The steps build on each other, because page, drafts and
 * server state carry over from one to the next. Results are read from the screen, and for the
 * message also from the request body that the server received.
 */
import { barriers } from '../../kit/barriers.ts'
import { expect, test } from '../../kit/fixtures.ts'
import { place, startAs } from '../../kit/page-state.ts'

interface Sent {
  message: string
  recipient_profile_secure_ids: string[]
}

test('somebody writes to several people with a flower, then asks them out', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/explorer')
  // The notice about the location lies over the way there.
  await page.getByRole('button', { name: 'Not now' }).click()
  await page.getByRole('button', { name: 'Send a bulk message to multiple matches' }).click()
  const button = (name: string | RegExp) => page.getByRole('button', { name })
  const queue = page.getByRole('list', { name: 'Queue' }).getByRole('button')
  // Counting before anybody is listed would give 0, and the check for more people would then pass
  // without any scrolling.
  await expect(queue.first()).toBeVisible()

  // The rest of the people comes as the list is scrolled.
  const first = await queue.count()
  await queue.last().scrollIntoViewIfNeeded()
  await expect.poll(() => queue.count()).toBeGreaterThan(first)
  await queue.first().click()
  await queue.nth(1).click()

  await button(/^Luxury|^Golden Flower/)
    .last()
    .click()
  const dear = page.getByRole('dialog', { name: 'Golden Flower' })
  // This gift costs more than the balance holds, so the dialog is cancelled and a cheaper one is
  // chosen.
  await expect(dear).toContainText('You need$30.00 more')
  await dear.getByRole('button', { name: 'Cancel' }).click()
  await button(/^Flower/).click()
  // One flower costs $1.00, so two chosen people make 1 × 2 × $1.00 = $2.00. The send button
  // repeats the same sum.
  await expect(page.getByText('1 gift × 2 people = $2.00')).toBeVisible()
  await button('Direct').click()
  await button('Honest').click()
  await button('+ Their Name').click()
  await button('🎁 Send gift to 2 people · $2.00').click()
  await expect(page.getByText(/^Message \+ 1 gift type sent to/)).toBeVisible()
  await expect(button(/^Already Messaged/)).toHaveAttribute('aria-current', 'page')
  expect(await barriers(page)).toEqual([])
  // The request carries one text for everybody. `{name}` goes out as it stands, so the names are
  // not filled in by the page, and the two people picked above appear as two ids.
  const [sent] = await local.asked<Sent>('/api/search/bulk-message')
  expect(sent!.body.message).toMatch(/^Hi, your profile caught my eye.* \{name\}$/)
  expect(sent!.body.recipient_profile_secure_ids).toHaveLength(2)

  await button('Go back').click()
  await page.getByRole('button', { name: 'Send a bulk date invitation to multiple matches' }).click()
  await queue.first().click()
  await page.getByRole('textbox', { name: 'Search for a location' }).fill('central')
  await button(/^Central Park Cafe/).click()
  // The first try has no date and must be held back with a message. The second, after the date is
  // filled in, goes through.
  await button(/^Invite 1 person/).click()
  await expect(page.getByText('Please propose at least one date and time')).toBeVisible()
  // A date this far ahead does not slip into the past as the years go by.
  await page.getByLabel('Proposed date and time').fill('2099-05-01T18:30')
  await button(/^Invite 1 person/).click()
  await expect(page.getByText('Date invitations sent to 1 recipients!')).toBeVisible()
  await expect(button(/^Already Invited\s*2/)).toBeVisible()
  await expect(button('Invite 0 people')).toBeVisible()

  // What isn't sent yet is there for the next visit.
  await page.getByLabel('Message', { exact: true }).fill('Come along')
  // Leaving and coming back shows what a draft keeps: the message is there again, while the
  // proposed date starts empty.
  await button('Go back').click()
  await page.getByRole('button', { name: 'Send a bulk date invitation to multiple matches' }).click()
  await expect(page.getByLabel('Message', { exact: true })).toHaveValue('Come along')
  await expect(page.getByLabel('Proposed date and time')).toHaveValue('')

  // The verification has lapsed meanwhile.
  await queue.first().click()
  await page.getByRole('textbox', { name: 'Search for a location' }).fill('central')
  await button(/^Central Park Cafe/).click()
  await page.getByLabel('Proposed date and time').fill('2099-05-01T18:30')
  // The permission is withdrawn on the server after the form has been filled in, so the page still
  // offers the button. The click on it must then lead away to the explorer.
  await local.patch('/local/people/ana', { gates: { can_schedule_date: false } })
  await button(/^Invite 1 person/).click()
  await expect.poll(() => place(page)).toBe('#/explorer')
})
