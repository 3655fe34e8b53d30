/*
 * Follows Ana from a like she returns to a conversation and an invitation, then checks that photos
 * which failed to load come back with the network. In the first test the name on a card, read
 * before the like is answered, is used to find the same person again in the other tab, the profile
 * dialog and the reloaded list. The second test blocks the photos on two pages in turn and lets
 * the page itself fetch them again.
 */
import { expect, test, troubles } from '../../kit/fixtures.ts'

test.use({ viewport: { width: 1440, height: 900 } })

test('somebody answers a like, and writes to the match', async ({ page, context, local }) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/matches/`)
  const cards = page.getByRole('article')
  await expect(cards.first()).toBeVisible()
  // `count` doesn't wait, so the first card has to be visible before this.
  const before = await cards.count()
  await page.getByRole('tab', { name: 'Likes You' }).click()
  // Read before the click, as the card is then looked for in another tab. The part before the
  // comma is the name used in messages and dialogs.
  const name = (await cards.first().getAttribute('aria-label'))!
  await cards.first().hover()
  await cards.first().getByRole('button', { name: 'Like back' }).click()
  await expect(page.getByText(`It's a match with ${name.split(',')[0]}!`)).toBeVisible()
  await expect(page.getByRole('tab', { name: 'Mutual' })).toHaveAttribute('aria-selected', 'true')
  await expect(cards).toHaveCount(before + 1)
  await expect(cards.first()).toHaveAttribute('aria-label', name)
  // Whoever taps twice meant what was there before.
  await cards.first().hover()

  // By the keyboard, the actions appear with the focus.
  await cards
    .first()
    .getByRole('link', { name: /^View profile/ })
    .press('Enter')
  // A locator searches anew at each use, so `card` still works after the page is loaded again
  // below.
  const card = page.getByRole('dialog', { name: name.split(',')[0] })
  await card.getByRole('button', { name: 'Report User' }).click()
  await page.getByRole('dialog', { name: 'Report User' }).getByRole('button', { name: 'Cancel' }).click()
  // "Cancel" closed the report; the profile beneath it is closed by Escape.
  await page.keyboard.press('Escape')
  await expect(card).toBeHidden()
  await cards.first().getByRole('link', { name: 'Message' }).press('Enter')
  await expect(page).toHaveURL(/\/messages\/.*with=/)

  // The list knows people by their secure id only; an invitation goes by the number.
  await page.goto(`${local.site}/matches/`)
  await page.getByRole('article', { name }).click()
  await expect(card).toContainText('% Trust')
  await card.getByRole('button', { name: 'Ask on Date' }).click()
  await expect(page.getByRole('dialog', { name: /on a Date$/ })).toBeVisible()
  expect(wrong).toEqual([])
})

test('faces that were lost with the network come back with it', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  for (const [address, faces] of [
    ['/matches/', page.locator('article img')],
    ['/explorer/', page.locator('img[src*="/photos/"]')],
  ] as const) {
    // Set before the page opens, so that the photos fail from the start.
    await context.route('**/photos/**', route => route.abort())
    await page.goto(local.site + address)
    await expect(page.getByRole('article').first()).toBeVisible()
    // A photo that failed has to be taken out of the page, not left as a broken image.
    await expect(faces).toHaveCount(0)
    await context.unroute('**/photos/**')
    // Nothing is reloaded: the event alone has to make the page ask for the photos again.
    await page.evaluate(() => window.dispatchEvent(new CustomEvent('lu:network-online')))
    await expect
      .poll(() => faces.first().evaluate((face: HTMLImageElement) => face.naturalWidth))
      .toBeGreaterThan(0)
  }
})
