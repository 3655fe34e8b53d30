/*
 * Visits party pages as guest and as host, with the network failing at the worst moments. A lost
 * answer is arranged before the press that sends the request, and afterwards the number of
 * requests shows whether anything was sent twice. The guest pays, checks in elsewhere and adds a
 * photo while offline. The host approves one request, sends a message to the guests and deletes
 * the party.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../../kit/fixtures.ts'
import { loseAnswer } from '../../kit/lose-answer.ts'
import { place, startAs } from '../../kit/page-state.ts'
import { photo } from '../../kit/photo.ts'
import { tapAtOnce } from '../../kit/tap-at-once.ts'

/**
 * `exact` applies to plain strings, so "Requests" doesn't match "Requests 2". A regular expression
 * is used as it stands.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true })

// Where "Vinyl and Dumplings" is on.
test.use({ geolocation: { latitude: 40.7132, longitude: -74.0105 }, permissions: ['geolocation'] })

test('a guest pays for a place once, checks in elsewhere, and a photo outlives the network', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/party/8')
  const payments = () => local.asked('/api/party/pay-entry-gift')
  await expect(page.getByText('Exact address after approval')).toBeVisible()
  await button(page, 'Join Party').click()
  await loseAnswer(page, '/api/party/pay-entry-gift')
  await button(page, 'Pay Entry Gift · $3.00').click()
  // The wait is longer than usual, as the app has to find out by itself that the gift went through
  // although the answer was lost.
  await expect(page.getByText(/^Gift sent — .*Coffee delivered/)).toBeVisible({ timeout: 20_000 })
  // One request in all: the app must not have paid again to make up for the lost answer.
  expect(await payments()).toHaveLength(1)

  await page.goto(`${local.app}/#/party/6`)
  await button(page, 'Check In').click()
  await expect(button(page, 'Checked in')).toBeDisabled()

  const file = await photo(page)
  await context.setOffline(true)
  // Listening starts before the click, or the file chooser could open unnoticed. The promise is
  // awaited after it.
  const choosing = page.waitForEvent('filechooser')
  await button(page, 'Add Story').click()
  await (await choosing).setFiles(file)
  // The upload can't succeed offline, so the page has to offer another try instead of dropping the
  // photo.
  await expect(button(page, /Send again/)).toBeVisible()
  await context.setOffline(false)
  // The app is closed and opened again: the photo is still there, and goes out.
  await page.reload()
  await button(page, 'Story by Ana').click()
  const stories = page.getByRole('dialog', { name: 'Stories' })
  // Three stories, with the viewer standing at the last one. The arrow key goes back to 2, the
  // button forward to 3, and once more past the end, which closes the viewer.
  await expect(stories).toContainText('3 / 3')
  await page.keyboard.press('ArrowLeft')
  await expect(stories).toContainText('2 / 3')
  await button(page, 'Next story').click()
  await expect(stories).toContainText('3 / 3')
  await button(page, 'Next story').click()
  await expect(stories).toHaveCount(0)
})

test('a host lets people in, tells them something, and calls the party off', async ({
  page,
  context,
  local,
}) => {
  await startAs('ana', page, context, local, '/#/party/7')
  await button(page, 'Requests').click()
  const requests = page.getByRole('dialog', { name: 'Join Requests' })
  await expect(requests.getByRole('listitem').first()).toContainText('Ben')
  // Mia moves up beneath the finger: she isn't let in by it.
  await tapAtOnce(page, '[role=dialog] li:first-child', 'Mia', 'Approve')
  await requests
    .getByRole('listitem')
    .filter({ hasText: 'Ben' })
    .getByRole('button', { name: 'Approve' })
    .click()
  await expect(requests.getByRole('listitem').filter({ hasText: 'Ben' })).toContainText('Approved')
  await page.keyboard.press('Escape')
  await expect(button(page, 'Requests 2')).toBeVisible()

  const words = page.getByRole('textbox', { name: 'Broadcast to Guests' })
  await words.fill('Bring a pencil')
  await loseAnswer(page, '/api/party/broadcast')
  await button(page, 'Send').click()
  // The answer was lost, but the message still counts: the allowance has gone down, the field is
  // empty and one request was made. Text left in the field would invite the host to send it twice.
  await expect(page.getByText('1/3 remaining')).toBeVisible()
  await expect(words).toHaveValue('')
  expect(await local.asked('/api/party/broadcast')).toHaveLength(1)

  await button(page, 'Edit party').click()
  await button(page, 'Delete Party').click()
  await button(page, 'Yes, Delete Party').click()
  await expect.poll(() => place(page)).toBe('#/parties')
  // Opens the old address directly, as somebody with a saved link would. The page must say that
  // the party is gone.
  await page.goto(`${local.app}/#/party/7`)
  await expect(page.getByRole('heading', { name: 'Party not found' })).toBeVisible()
})
