/*
 * Two signed-in players join one match, and what one of them does is checked on the other's page.
 * Ana catches by keyboard until her level reads 2, then shops and changes the theme by touch. Once
 * Ben starts to catch as well, the scores in his strip turn from levels into catches. Ana's figure
 * is read before she leaves the page, because Ben's strip is compared with it afterwards.
 */
import type { Browser, Page } from '@playwright/test'
import { expect, type Local, test, troubles } from '../kit/fixtures.ts'

async function open(browser: Browser, local: Local, nickname: string, query: string) {
  const context = await browser.newContext({ viewport: { width: 390, height: 700 }, hasTouch: true })
  await local.signIn(context, nickname)
  const page = await context.newPage()
  await page.goto(`${local.site}/games/poke/${query}`)
  return page
}
/** By keys: the next animal is in focus when the last one has hidden. */
async function catchUntil(page: Page, figure: string, text: string | RegExp) {
  // One try catches one animal and looks at the figure for 1 ms; a mismatch throws, and toPass
  // tries again at once. Animals that are hiding are passed over, since a press on one of them
  // would count for nothing new.
  await expect(async () => {
    await page.locator('.animal-wrapper:not([data-hiding])').last().press('Enter', { timeout: 1000 })
    await expect(page.locator(figure)).toHaveText(text, { timeout: 1 })
  }).toPass({ intervals: [0] })
}

test('somebody catches a level of animals, buys one and moves on; the opponent sees it, and how many they were in the end', async ({
  browser,
  local,
}) => {
  const { match_id } = await local.post<{ match_id: string }>('/local/match', {
    players: ['ana', 'ben'],
    game: 'lines',
  })
  const [ana, ben] = (await Promise.all(
    ['ana', 'ben'].map(nickname => open(browser, local, nickname, `?match=${match_id}`)),
  )) as [Page, Page]
  const wrong = [troubles(ana), troubles(ben)]
  await expect(ana.locator('.mp-strip')).toContainText('READY')

  await catchUntil(ana, '#levelDisp', '2')
  await expect(ana.getByText('Level 1 Complete!')).toBeVisible()
  await expect(ben.locator('.peer .mp-score')).toHaveText('2')

  await ana.getByRole('button', { name: 'SHOP' }).tap()
  await expect(ana.getByRole('button', { name: 'Buy Now' })).toHaveCount(3)
  await ana.getByRole('button', { name: 'Buy Now' }).first().tap()
  await expect(ana.getByText('Pig joined your world!')).toBeVisible()
  await expect(ana.getByRole('button', { name: 'Buy Now' })).toHaveCount(0)
  await ana.getByRole('button', { name: 'Close' }).tap()

  await ana.getByRole('button', { name: 'THEME' }).tap()
  await ana.getByRole('button', { name: 'Dusk Field' }).tap()
  await expect(ana.locator('.animal-wrapper').first()).toBeVisible()
  await expect(ana.locator('#levelDisp')).toHaveText('2')

  // Levels can't be compared with catches: from now on both see these.
  await catchUntil(ben, '#progressDisp', /^[1-9]/)
  const progress = async (page: Page) =>
    Number.parseInt((await page.locator('#progressDisp').textContent())!, 10)
  // The figure counts within the level, so the ten catches of level 1 are added: a figure that
  // begins with 3 makes 13.
  const caught = 10 + (await progress(ana))
  await ana.goto(`${local.site}/games/`)
  await expect(ben.locator('.peer .mp-score')).toHaveText(String(caught))
  await expect(ben.locator('.own .mp-score')).toHaveText(String(await progress(ben)))
  expect(wrong.flat()).toEqual([])
})
