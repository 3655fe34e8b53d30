/*
 * Walks one signed-in phone user through the explorer, from the first cards to a blocked person. A
 * prepared search reply supplies the two cards, and a route that aborts picture requests keeps
 * them without photos while the layout is measured at three screen sizes. After that the pictures
 * are let through, and the first person is opened, blocked and looked for once more. The steps
 * build on each other: the reply and the route must stand before the page opens, and the notice
 * must still be open while it is measured.
 */
import { expect, test } from '../../kit/fixtures.ts'
import { isConnected, place } from '../../kit/page-state.ts'

/** The eyes of a portrait, as a part of the card's width below its upper edge. */
const EYES = 0.37

test('the first cards on a real phone: faces stay free, and whoever is blocked is gone', async ({
  page,
  context,
  local,
}) => {
  await local.signIn(context, 'ana')
  const people = await Promise.all(['cleo', 'mia'].map(local.person))
  // The fixed age of 30 matters below: the cards are found by the names "cleo, 30" and "mia, 30".
  const users = people.map(({ profile_secure_id, nickname }) => ({
    profile_secure_id,
    nickname,
    age: 30,
    photos: [`/photos/${profile_secure_id}/1.svg`],
    shared_interest_names: ['Hiking', 'Bookshops'],
    shared_interests: 5,
    persona_labels: ['Adventurer'],
    persona_match_strength: 0.8,
    gifts_received_count: 7,
    verification_badges: { gov_id: true, liveness: true, phone: true, email: true },
  }))
  const body = { users, total_count: users.length }
  await local.post('/local/reply', { method: 'POST', path: '/api/search/', status: 200, body, times: 9 })
  // Safe area insets can't be set through Playwright's own page methods, so they go through the
  // DevTools protocol, which ties this test to Chromium.
  const devtools = await context.newCDPSession(page)
  // The phone has no network for pictures yet.
  await page.route('**/photos/**', route => route.abort())
  await page.goto(`${local.app}/#/explorer`)
  const card = page.getByRole('article', { name: 'cleo, 30' })
  const notice = page.getByRole('region', { name: "See who's near you" })
  await expect(notice).toBeVisible()

  // Each row holds width, height, and the upper and lower inset in CSS pixels. The first has
  // insets at both ends, the others at the top alone.
  for (const [width, height, top, bottom] of [
    [390, 844, 47, 34],
    [375, 667, 20, 0],
    [360, 740, 24, 0],
  ] as const) {
    await page.setViewportSize({ width, height })
    await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { top, bottom } })
    for (const fact of ['ID Verified', '7 flowers', 'Shared Vibe · Adventurer'])
      await expect(card.getByText(fact), `${fact} at ${width} × ${height}`).toBeVisible()
    // Polled because the layout may still move after the new size and insets. For a card 390
    // pixels wide the eyes lie 0.37 × 390 ≈ 144 pixels below its upper edge, and the lower edge of
    // the notice has to end above that.
    await expect
      .poll(async () => {
        const [face, over] = [await card.boundingBox(), await notice.boundingBox()]
        return over!.y + over!.height < face!.y + EYES * face!.width
      }, `the eyes at ${width} × ${height}`)
      .toBe(true)
  }

  // A picture that could not load must leave no image element behind, not even a broken one.
  await expect(card.locator('.media img')).toHaveCount(0)
  // The route has to go before the connection changes, or the new attempt would be aborted too.
  // Nothing reloads the page: going offline and online again is what brings the photo.
  await page.unroute('**/photos/**')
  await context.setOffline(true)
  await context.setOffline(false)
  const photo = card.locator('.media img')
  // An image element can be there without a picture. Its natural width stays 0 until the data has
  // loaded, so a larger value proves that the photo arrived.
  await expect.poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0)

  await isConnected(page)
  await page.getByRole('button', { name: 'View full profile of cleo' }).click()
  await page
    .getByRole('dialog', { name: 'Profile of cleo' })
    .getByRole('button', { name: /full profile/i })
    .click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await page.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('button', { name: 'Block user' }).click()
  const block = page.getByRole('dialog', { name: 'Block user' })
  await block.getByRole('button', { name: 'Not my Type' }).click()
  // Without "exact", the name would match any button in the dialog that contains "block".
  await block.getByRole('button', { name: 'Block', exact: true }).click()
  await expect.poll(() => place(page)).toBe('#/explorer')
  // Mia comes first on purpose: a list that is still empty would also show no Cleo.
  await expect(page.getByRole('article', { name: 'mia, 30' })).toBeVisible()
  await expect(card).toHaveCount(0)
})
