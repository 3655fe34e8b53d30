/*
 * Plays a member's visit to the explorer twice: on a wide desk viewport with mouse and keyboard,
 * then with touch. The desk test is one story whose steps share a page, so each starts from what
 * the last one left behind. Card names are read once at the start and identify people for the rest
 * of the test, even after other cards have gone. What the page shows is checked by roles and
 * labels, what it sent by the requests that `local` has recorded. The second test first breaks the
 * search and then works the filter sheet.
 */
import type { Page } from '@playwright/test'
import { barriers } from '../../kit/barriers.ts'
import { newFinger } from '../../kit/finger.ts'
import { expect, test, troubles } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'

const cards = (page: Page) => page.getByRole('region', { name: 'People' }).getByRole('article')
/**
 * By default a name matches as a part and without regard to case, so 'Search' would also hit 'Save
 * this search', and the click would fail on two buttons.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

interface Interaction {
  target_profile_secure_id: string
  interaction_type: string
}

test('somebody looks around on a desk: likes, passes, opens a profile, finds a match', async ({
  page,
  context,
  local,
}) => {
  // Collecting has to start before the first navigation, so that trouble during loading is in the
  // list that the last line compares.
  const wrong = troubles(page)
  await page.setViewportSize({ width: 1440, height: 900 })
  await local.signIn(context, 'ana')
  await page.goto(`${local.site}/explorer/?mode=anything`)
  await expect(cards(page)).toHaveCount(16)
  // A mode the page doesn't know is dropped from the address.
  await expect(page).toHaveURL(`${local.site}/explorer/`)
  const decided = async () =>
    (await local.asked<Interaction>('/api/search/interaction')).map(({ body }) => body.interaction_type)
  const namesOf = () => cards(page).evaluateAll(all => all.map(card => card.getAttribute('aria-label') ?? ''))
  const names = await namesOf()
  // A place is the position at the start, not the present one: once card 0 is gone, card(1) is
  // still the person who was second then.
  const card = (place: number) => page.getByRole('article', { name: names[place], exact: true })
  // Drags from the middle of the card: to the right for a like, to the left for a pass. The steps
  // send moves in between, so the page sees a movement and not one jump.
  async function drag(place: number, by: number) {
    const box = (await card(place).boundingBox())!
    const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
    await page.mouse.move(x, y)
    await page.mouse.down()
    await page.mouse.move(x + by, y, { steps: 6 })
    await page.mouse.up()
  }

  await test.step('by a drag, and by the buttons of a card', async () => {
    await drag(1, 200)
    await expect(card(1).getByRole('button', { name: 'Like' })).toHaveAttribute('aria-pressed', 'true')
    await drag(0, -200)
    await expect(card(0)).toHaveCount(0)
    await press(page, 'Undo')
    await expect(cards(page).first()).toHaveAttribute('aria-label', names[0]!)
    await card(2).hover()
    await card(2).getByRole('button', { name: 'Pass' }).click()
    await expect(card(2)).toHaveCount(0)
    // Three decisions were made, yet two arrive: the pass on card 0 was undone. The list is polled
    // because a request may go out after its card has left the page.
    await expect.poll(decided).toEqual(['like', 'dislike'])
    // Neither a drag nor a button on a card may count as a click on the card, which would open the
    // profile.
    await expect(page.getByRole('dialog')).toHaveCount(0)
  })

  await test.step('a profile, and back to the same place', async () => {
    await card(4).click()
    const profile = page.getByRole('dialog', { name: names[4] })
    await expect(profile).toBeVisible()
    expect(await barriers(page)).toEqual([])
    await profile.getByRole('button', { name: 'Like', exact: true }).click()
    await expect(page.getByText('Connected!')).toBeVisible()
    // One key closes one of two that lie over each other.
    await profile.getByRole('button', { name: 'Send a gift' }).click()
    const shop = page.getByRole('dialog', { name: /gift/i })
    await expect(shop).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(shop).toHaveCount(0)
    await expect(profile).toBeVisible()
    await page.keyboard.press('Escape')
    await expect(profile).toHaveCount(0)
    // The like was given in the dialog, and the card beneath has to know of it.
    await expect(card(4).getByRole('button', { name: 'Like' })).toHaveAttribute('aria-pressed', 'true')
  })

  await test.step('what happens elsewhere shows', async () => {
    // The event reaches Ana over the page's live connection, so that has to stand before anything
    // is emitted.
    await isConnected(page)
    await local.post('/local/emit', { to: 'ana', event: 'user_liked_you', payload: {} })
    await expect(page.getByText('Someone liked your profile!')).toBeVisible()
  })

  await test.step('more people, until somebody is found who likes Ana, too', async () => {
    const liker = page.getByRole('article', { name: /^(Cleo|Rafael|Priya|Jules|Desmond), / }).first()
    const more = page.getByRole('button', { name: 'Load more' })
    // Every round waits until there are more cards than before. Without that, the liker would be
    // looked for before the new cards are there, and the button pressed again too early.
    while (!(await liker.count())) {
      const before = await cards(page).count()
      await more.click()
      await expect.poll(() => cards(page).count()).toBeGreaterThan(before)
    }
    await liker.hover()
    await liker.getByRole('button', { name: 'Like' }).click()
    await expect(page.getByRole('dialog', { name: "It's a Match!" })).toBeVisible()
    await press(page, 'Keep Browsing')
  })

  await test.step('filters hold until the next visit', async () => {
    await press(page, 'Up to 50 years old')
    // The typed text goes to whatever has the focus, so the press before must have put it into the
    // age field. 30 becomes the lower end, and the button then reads 30–50 instead of up to 50.
    await page.keyboard.type('30')
    await page.keyboard.press('Enter')
    await press(page, 'Female')
    await press(page, 'Search')
    await expect(cards(page).first()).toBeVisible()
    // A label such as 'Cleo, 27' splits into name and age, and 27 would fail here. A label without
    // an age gives NaN, which fails, too.
    for (const name of await namesOf()) expect(Number(name.split(', ')[1])).toBeGreaterThanOrEqual(30)
    await page.reload()
    await expect(page.getByRole('button', { name: '30–50 years old' })).toBeVisible()
  })

  await test.step('saving a search does not search', async () => {
    // The reload has started a search of its own. Its cards have to be there before the count is
    // taken, or it could be mistaken for a search caused by saving.
    await expect(cards(page).first()).toBeVisible()
    const searches = async () => (await local.asked('/api/search/')).length
    const before = await searches()
    await press(page, 'Save this search')
    await page.keyboard.type('Thirty and up')
    await page.keyboard.press('Enter')
    await expect(page.getByRole('button', { name: 'Thirty and up', exact: true })).toBeVisible()
    expect(await searches()).toBe(before)
  })
  expect(wrong).toEqual([])
})

test.describe('on a phone', () => {
  test.use({ hasTouch: true })

  test('filters lie in a sheet; without a network, people can be asked for again', async ({
    page,
    context,
    local,
  }) => {
    await local.signIn(context, 'ana')
    // Aborting gives the page a failed connection instead of an answer with an error status. The
    // pattern has to be the same when the route is taken off again.
    await page.route('**/api/search/?*', route => route.abort())
    await page.goto(`${local.site}/explorer/`)
    await expect(page.getByText('Network error. Please check your connection and try again.')).toBeVisible()
    await page.unroute('**/api/search/?*')
    await press(page, 'Try again')
    await expect(cards(page)).toHaveCount(16)

    const sheet = page.getByRole('dialog', { name: 'Filters' })
    await press(page, 'Filters')
    await expect(sheet.getByRole('heading', { name: 'Filters' })).toBeVisible()
    // While the sheet still slides in, its heading has no fixed place, and the finger would start
    // from a position that is already out of date.
    await expect.poll(() => sheet.evaluate(layer => layer.getAnimations({ subtree: true }).length)).toBe(0)
    const top = (await sheet.getByRole('heading', { name: 'Filters' }).boundingBox())!.y
    const finger = await newFinger(page)
    // Pulls the sheet down by 160 pixels, starting at the top edge of its heading.
    await finger.drag([150, top], [150, top + 160])
    await finger.lift()
    await expect(sheet).toHaveCount(0)

    await press(page, 'Filters')
    await sheet.getByRole('button', { name: '5 mi', exact: true }).click()
    await sheet.getByRole('button', { name: 'Show people' }).click()
    await expect(sheet).toHaveCount(0)
    await expect(page.getByRole('button', { name: 'Filters in use' })).toBeVisible()
    await expect(cards(page).first()).toBeVisible()
    const asked = await local.asked<{ max_distance?: number }>('/api/search/')
    // The last search is the one that 'Show people' started; those from loading the page came
    // before the distance was chosen.
    expect(asked.at(-1)?.body.max_distance).toBe(5)
  })
})
