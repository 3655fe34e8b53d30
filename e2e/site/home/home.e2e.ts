/*
 * Walks through the front page, the notifications and the trust centre in a desktop-sized window,
 * then through the pages that hand over to the app or report a failure. The first test signs in as
 * Ana and stays in one tab, while page troubles gather in one array that must be empty at the end.
 * The second begins signed out, because the hand-over to the app is checked before the sign-in.
 * After that it makes one API path at a time answer with an error and expects "Try again" to bring
 * the content back.
 */
import { expect, test, troubles } from '../../kit/fixtures.ts'

test.use({ viewport: { width: 1280, height: 900 } })

test('from the front page to what waits, what is new, and why something is closed', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/`)
  await expect(page).toHaveURL(/\/home\/$/)
  await expect(page.getByRole('heading', { name: /^Good .*, Ana$/ })).toBeVisible()
  await expect(page.getByRole('region', { name: 'Ben' })).toContainText('Boathouse')
  await expect(page.getByRole('region', { name: 'Recent activity' }).getByRole('listitem')).toHaveCount(3)
  const parties = page.getByRole('region', { name: 'Parties near you' })
  await expect(parties.getByRole('link', { name: /Salsa on Pier Four.*64/ })).toBeVisible()
  // Reads the request back from the local server, so the radius checked is the one that was sent,
  // whatever the page shows.
  const [asked] = await local.asked<{ radius_miles: number }>('/api/party/nearby')
  expect(asked?.body.radius_miles).toBe(30)

  await test.step('a notification leads to the conversation, and is read', async () => {
    await page.goto(`${local.site}/notifications/`)
    // With `pressed: false` the button matches only while the filter is off, so this click can't
    // switch it off by mistake.
    await page.getByRole('button', { name: 'Messages', pressed: false }).click()
    const notice = page.getByRole('link', { name: /^Unread: Cleo wrote to you/ })
    await notice.click()
    await expect(page).toHaveURL(/\/messages\/\?with=[0-9a-f]{32}/)
    await page.goto(`${local.site}/notifications/`)
    // The pattern is anchored: "Unread: Cleo wrote to you" would not match, so finding the link
    // proves the notice counts as read.
    await expect(page.getByRole('link', { name: /^Cleo wrote to you/ })).toBeVisible()
    const dot = page.locator('#notification-badge')
    await expect(dot).toBeVisible()
    await page.getByRole('button', { name: 'Mark all as read' }).click()
    await expect(page.getByText('Unread:')).toHaveCount(0)
    await expect(dot).toBeHidden()
  })

  await test.step('the trust centre says what the score is made of, and leads back', async () => {
    // The way back has a query of its own, so it is encoded to travel as a single value.
    await page.goto(`${local.site}/trust-center/?returnTo=${encodeURIComponent('/home/?resumeAction=like')}`)
    await expect(page.getByRole('region', { name: 'Trusted' })).toContainText('84')
    await page.getByRole('button', { name: /^Behavior/ }).click()
    await expect(page.getByText('Low Block Ratio')).toBeVisible()
    await page.getByRole('button', { name: 'Go back' }).click()
    await expect(page).toHaveURL(/\/home\/\?resumeAction=like$/)
  })
  expect(wrong).toEqual([])
})

test('the site leads to the app where only the app goes on, and says when it has no answer', async ({
  page,
  context,
  local,
}) => {
  await page.goto(`${local.site}/party/7?from=friend`)
  await expect(page).toHaveURL(/\/get-app\/\?next=/)
  await expect(page.getByText('/party/7?from=friend')).toBeVisible()
  await expect(page.getByText('Open this link on your phone')).toBeVisible()
  await expect(page.getByRole('button', { name: 'Open the app' })).toBeHidden()

  await local.signIn(context, 'ana')
  // `times: 1` limits the error to one request. It has to be set before the page loads, and the
  // retry then gets the normal answer.
  const fail = (method: string, path: string) =>
    local.post('/local/reply', { method, path, status: 500, times: 1 })
  await fail('GET', '/api/messages/conversations')
  await page.goto(`${local.site}/home/`)
  await expect(page.getByText('Your messages could not be loaded.')).toBeVisible()
  // Ben's region has to stand while the messages are still missing, so it is looked for before the
  // retry.
  await expect(page.getByRole('region', { name: 'Ben' })).toBeVisible()
  await page.getByRole('button', { name: 'Try again' }).click()
  await expect(page.getByRole('button', { name: 'Reply to Ben' })).toBeVisible()

  await fail('GET', '/api/trust/history')
  await page.goto(`${local.site}/trust-center/`)
  await expect(page.getByText('Could not load your verification status. Please try again.')).toBeVisible()
  await page.getByRole('button', { name: 'Try again' }).click()
  await expect(page.getByRole('region', { name: 'Trusted' })).toContainText('84')
})
