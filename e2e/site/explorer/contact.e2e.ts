/*
 * Ana contacts people from the explorer in three ways: a message with a gift to two of them, a
 * date invitation to everybody selected, and a call to somebody who asks for a gift first. The
 * steps share one page and run in order, each leaving its dialog before the next begins. Helpers
 * look for buttons and rows only inside the open dialog, and last returns the body of the latest
 * request to a path.
 */
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'

test.use({ viewport: { width: 1440, height: 900 } })

test('somebody writes to many, asks many out, and calls somebody who wants a gift first', async ({
  page,
  context,
  local,
}) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/explorer/`)
  const cards = page.getByRole('region', { name: 'People' }).getByRole('article')
  await expect(cards).toHaveCount(16)
  const button = (name: string | RegExp) => page.getByRole('dialog').getByRole('button', { name })
  // The pattern picks the rows of people, whose names hold a comma, a space and two digits, as in
  // "Ana, 27", and passes over other buttons in the list.
  const rows = page
    .getByRole('dialog')
    .getByRole('listitem')
    .getByRole('button', { name: /, \d\d/ })
  const last = async (path: string) => (await local.asked<Record<string, unknown>>(path)).at(-1)?.body

  await test.step('one message for two, with a gift', async () => {
    await page.getByRole('button', { name: 'Bulk Messaging' }).click()
    // Attached rather than visible, since the twenty-first row may lie outside the scrolled part.
    await expect(rows.nth(20)).toBeAttached()
    expect(await barriers(page)).toEqual([])
    await rows.nth(0).click()
    await rows.nth(1).click()
    await button('Playful').click()
    await button('{name}').click()
    await button('Flower $1.00').click()
    // The gift is paid for each person: 2 × $1.00.
    await expect(page.getByText('$2.00 for 2')).toBeVisible()
    // Counted before sending. Afterwards the dialog stands on the Messaged tab, so the test
    // returns to the queue before comparing.
    const queued = await rows.count()
    await button('Send to 2 people · $2.00').click()
    await expect(page.getByText(/^Signal (broadcasted )?to/)).toBeVisible()
    await expect(page.getByRole('tab', { name: /^Messaged/ })).toHaveAttribute('aria-selected', 'true')
    await expect(page.getByLabel('Message', { exact: true })).toHaveValue('')
    await page.getByRole('tab', { name: /^Queue/ }).click()
    expect(await rows.count()).toBeLessThan(queued)
    await page.keyboard.press('Escape')
    await expect(page.getByRole('dialog')).toHaveCount(0)
  })

  await test.step('one invitation for all of them', async () => {
    await page.getByRole('button', { name: 'Bulk Dating Schedule' }).click()
    await button('Select all').first().click()
    await page.getByLabel('Search for a place').fill('central park')
    await button(/^Central Park Cafe/).click()
    // A date in the past is tried first. The refusal must keep the people and the place, as only
    // the date is filled in again before the second try.
    await page.getByLabel('Date and time').fill('2020-01-01T18:00')
    await button(/^Invite \d+ people/).click()
    await expect(page.getByText('Please select a future date/time')).toBeVisible()
    await page.getByLabel('Date and time').fill('2099-01-01T18:00')
    await button(/^Invite \d+ people/).click()
    await expect(
      page.getByText(/^Date invitations sent to \d+ recipients! \(\d+ left today\)$/),
    ).toBeVisible()
    // Compares just the fields named here; the request may hold more.
    expect(await last('/api/search/bulk-date-invitation')).toMatchObject({
      schedule_data: { locations: [{ name: 'Central Park Cafe' }] },
      search_criteria: { min_age: 18 },
    })
    await button('Close').click()
  })

  await test.step('a gift opens the line', async () => {
    const name = (await cards.nth(3).getAttribute('aria-label'))!
    // The part before the comma, in lower case, is the person's key: "Cleo, 29" becomes cleo. The
    // change is made on the server, so the page is loaded again to learn of it.
    await local.patch(`/local/people/${name.split(',')[0]!.toLowerCase()}`, {
      settings: { explorer_call_policy: 'gift_required', call_gift_min_cents: 1000 },
    })
    await page.reload()
    // Found by name, because the order of the cards may differ after the reload.
    await page.getByRole('article', { name, exact: true }).click()
    await button('Voice call').click()
    const gift = page.getByRole('dialog', { name: 'A gift first' })
    // The minimum of 1000 cents is $10, so that gift is already chosen and the one for $5 isn't
    // offered.
    await expect(gift.getByRole('button', { name: '👑 $10', exact: true })).toHaveAttribute(
      'aria-pressed',
      'true',
    )
    await expect(gift.getByRole('button', { name: /\$5$/ })).toHaveCount(0)
    await gift.getByRole('button', { name: /start the voice call/ }).click()
    await expect(page).toHaveURL(/\/messages\/.*with=/)
    expect(await last('/api/gifts/send')).toMatchObject({ receiver_profile_secure_id: expect.any(String) })
  })
  expect(wrong).toEqual([])
})
