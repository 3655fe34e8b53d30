/*
 * Searches for parties from a fixed place and compares what the page shows with the bodies sent to
 * `/api/party/nearby`. The first test carries one page through words, a vibe, a saved party, the
 * browser's steps and the map, each step starting from the view the last one left. The second uses
 * a narrow screen and makes the search fail, once by the server's answer and once by a lost
 * network. Headings are awaited before requests are read, because they show that the answer has
 * come.
 */
import type { NearbyRequest } from '#core/records/parties.ts'
import { barriers } from '../../kit/barriers.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'

test.use({
  viewport: { width: 1440, height: 900 },
  geolocation: { latitude: 40.7128, longitude: -74.006 },
  permissions: ['geolocation'],
})

test('somebody looks for a party, saves one, and finds it on the map', async ({ page, context, local }) => {
  const wrong = troubles(page)
  await local.signIn(context, 'ana')
  const heading = page.getByRole('heading', { level: 1 })
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const searches = () => local.asked<NearbyRequest>('/api/party/nearby')
  // Reads the log anew at each call and takes the newest search. It needs at least one to have
  // been made.
  const last = async () => (await searches()).at(-1)!.body

  await test.step('by a word, then by a vibe', async () => {
    await page.goto(`${local.site}/parties/`)
    const word = page.getByRole('searchbox', { name: 'Search parties' })
    // The spaces around the word are deliberate: the request must carry "karaoke" without them.
    await word.fill(' karaoke ')
    await word.press('Enter')
    await expect(heading).toHaveText('1 party')
    await expect(page).toHaveURL(/\/parties\/\?view=search$/)
    expect(await last()).toMatchObject({ keyword: 'karaoke', radius_miles: 30, latitude: 40.7128 })
    expect(await barriers(page)).toEqual([])
    await button('Reset').click()
    await button('Search').click()
    // The patterns tell the views apart by size: 10 to 19 parties without filters, fewer than ten
    // with the vibe.
    await expect(heading).toHaveText(/^1\d parties$/)
    await button('Dinner').click()
    await expect(heading).toHaveText(/^\d parties$/)
    // The whole body is compared, so this also shows that Reset dropped the keyword. The radius is
    // 50 here, where the search by word sent 30.
    expect(await last()).toEqual({
      radius_miles: 50,
      latitude: 40.7128,
      longitude: -74.006,
      vibe_tags: ['Dinner'],
    })
  })

  const party = page.getByRole('article').first()
  // Read once and kept, because `party` is looked up again at each use and means whichever article
  // is first by then.
  const title = (await party.getAttribute('aria-label'))!
  await test.step('a heart keeps it', async () => {
    const heart = party.getByRole('button', { name: `Save ${title}` })
    await heart.click()
    await expect(heart).toHaveAttribute('aria-pressed', 'true')
    await button('Back').click()
    await button('Saved').click()
    const saved = page.getByRole('dialog', { name: 'Saved parties' })
    await expect(saved.getByRole('link', { name: title, exact: true })).toBeVisible()
    expect(await barriers(page)).toEqual([])
    await page.keyboard.press('Escape')
  })

  await test.step('steps of the browser bring the views back as they were', async () => {
    // Counted before the press, so browsing itself is included: opening the view, stepping back
    // and stepping forward must all do with the results already found.
    const before = (await searches()).length
    await button('Browse all parties').click()
    await expect(heading).toHaveText(/^\d parties$/)
    await page.goBack()
    await expect(button('Browse all parties')).toBeVisible()
    await page.goForward()
    await expect(heading).toHaveText(/^\d parties$/)
    expect(await searches()).toHaveLength(before)
    // Another page of the site took its place, as it does during a call.
    await page.evaluate(() => window.NavigationUtils!.loadView!('/matches/'))
    await page.goBack()
    // After another page has been in between, the view starts anew: the vibe no longer applies and
    // the number has two digits again.
    await expect(heading).toHaveText(/^1\d parties$/)
  })

  await test.step('the map tells of each party, over the whole page, too', async () => {
    await page.getByRole('tab', { name: 'Map' }).click()
    await button('Full screen').click()
    const map = page.getByRole('dialog', { name: 'Parties on the map' })
    // Pressed by key, so the marker has to work without a mouse.
    await map.getByRole('button', { name: 'Cold Swim, Hot Pancakes' }).press('Enter')
    await expect(map.getByText('Host: Kaori ✓')).toBeVisible()
    expect(await barriers(page)).toEqual([])
    await map.getByRole('button', { name: 'View Details' }).click()
    // The request may come a moment after the press. Until then `at(0)` is undefined, and the poll
    // goes on.
    await expect
      .poll(async () => (await local.asked('/api/party/details')).at(0)?.body)
      .toEqual({ party_id: 15 })
  })
  expect(wrong).toEqual([])
})

test('on a phone, a search that fails leaves what was found', async ({ page, context, local }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/parties/?view=search`)
  const heading = page.getByRole('heading', { level: 1 })
  await expect(heading).toHaveText(/^1\d parties$/)
  // Opens the filters at each call, and `fill` replaces the word of the search before.
  const lookFor = async (word: string) => {
    await page.getByRole('button', { name: 'Filters' }).click()
    const keyword = page.getByRole('textbox', { name: 'Keyword' })
    await keyword.fill(word)
    await keyword.press('Enter')
  }
  // Set up after the first search has shown its results, which would otherwise have met this
  // failure. It serves one request: the same word, sent again below, gets a real answer.
  await local.post('/local/reply', { method: 'POST', path: '/api/party/nearby', status: 500, body: {} })
  await lookFor('nothing like it')
  await expect(page.getByText('Error searching parties. Please try again.').first()).toBeVisible()
  await expect(page.getByText('the last one failed')).toBeVisible()
  await expect(page.getByRole('article').first()).toBeVisible()
  await lookFor('nothing like it')
  await expect(page.getByRole('heading', { name: 'No party fits' })).toBeVisible()
  await page.getByRole('button', { name: 'Search without filters' }).click()
  await expect(heading).toHaveText(/^1\d parties$/)

  await context.setOffline(true)
  await lookFor('karaoke')
  await expect(page.getByText('the last one failed')).toBeVisible()
  await context.setOffline(false)
  // Nothing is pressed after the network returns. The search that failed has to be made again by
  // the page itself.
  await expect(heading).toHaveText('1 party')
})
