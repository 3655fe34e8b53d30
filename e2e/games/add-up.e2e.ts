import type { Page } from '@playwright/test'
import type { Move } from '#web/games/add-up/board.ts'
import { applyMove, spawnPlayer } from '#web/games/add-up/players.ts'
import { newFinger } from '../kit/finger.ts'
import { expect, test, troubles } from '../kit/fixtures.ts'
import { openMatch } from '../kit/match-pages.ts'

/** New tiles come to the same places on every page and in the test's own copy of a run. */
const ALWAYS = 0.5
const anasWay: Move[] = ['up', 'down', 'left', 'right']
const bensWay: Move[] = ['left', 'right', 'up', 'down']

/** What somebody has who plays like this until the board is full. */
function scoreOf(way: Move[]) {
  const player = spawnPlayer({} as never, () => ALWAYS)
  for (let n = 0; !player.state.gameOver; n++) applyMove(player, way[n % 4]!, () => ALWAYS)
  return player.score
}
/** Keys wait for their turn: these are more than any of the runs here takes. */
const fillBoard = (page: Page, way: Move[]) =>
  page.evaluate(way => {
    for (let n = 0; n < 600; n++) {
      const name = way[n % 4]!
      dispatchEvent(new KeyboardEvent('keydown', { key: `Arrow${name[0]!.toUpperCase()}${name.slice(1)}` }))
    }
  }, way)
/** Each move takes a picture, and a busy machine draws few of them. */
const PLAYED = { timeout: 90_000 }
const rows = (page: Page) => page.locator('#resultsList li')
const figuresOf = (page: Page, name: string) => page.getByRole('region', { name }).locator('dl')

test.use({ hasTouch: true, isMobile: true })

test('one races bots by touch, then somebody in another window', async ({ page, browser, local }) => {
  // Two browsers on a busy machine.
  test.slow()
  const wrong = [troubles(page)]
  await local.signIn(page.context(), 'ana')
  await page.goto(`${local.site}/games/add-up/`)
  await page.getByText('2 BOTS').tap()
  await page.getByRole('button', { name: 'Start game' }).tap()
  await expect(page.getByRole('region', { name: 'BOT 2' })).toBeVisible()
  const board = page.getByRole('region', { name: 'YOU' }).getByRole('img')
  const before = (await board.getAttribute('aria-label'))!
  const finger = await newFinger(page)
  // One of the two moves every board.
  for (const x of [300, 100]) {
    await finger.drag([200, 500], [x, 500])
    await finger.lift()
  }
  await expect(board).not.toHaveAttribute('aria-label', before)
  await fillBoard(page, anasWay)
  await expect(rows(page)).toHaveCount(3, PLAYED)
  await page.getByRole('button', { name: 'Rematch' }).tap()
  await expect(figuresOf(page, 'YOU')).toContainText('Score0')

  const { match_id } = await openMatch(local, 'ana', 'ben')
  const bens = await browser.newContext()
  await local.signIn(bens, 'ben')
  const ben = await bens.newPage()
  wrong.push(troubles(ben))
  // It begins by itself on both sides.
  for (const each of [page, ben]) {
    await each.addInitScript(same => {
      Math.random = () => same
    }, ALWAYS)
    await each.goto(`${local.site}/games/add-up/?match=${match_id}`)
  }
  await expect(ben.getByText('Opponent joined the match')).toBeVisible()
  await fillBoard(page, anasWay)
  // Nobody has won while the other one plays.
  await expect(page.getByRole('heading', { name: 'Not over yet' })).toBeVisible(PLAYED)
  await expect(rows(page).first()).toHaveText(/^YOU/)
  await expect(page.getByRole('button', { name: 'Rematch' })).toBeHidden()
  await expect(figuresOf(ben, 'OPPONENT')).toContainText(`Score${scoreOf(anasWay)}`)
  await expect(ben.getByText('Game Over')).toBeVisible()
  await fillBoard(ben, bensWay)
  await expect(rows(ben).nth(1)).toContainText(`${scoreOf(anasWay)} (max`, PLAYED)
  await expect(rows(ben).first()).toContainText(`${scoreOf(bensWay)} (max`)
  await expect(rows(page).first()).toHaveText(`#1OPPONENTcrown${scoreOf(bensWay)} (max 64)`)
  // As after every other match.
  for (const name of ['Chat with Ben', 'Rematch', 'Leave'])
    await expect(page.getByRole('button', { name })).toBeInViewport()
  expect(wrong.flat()).toEqual([])
  await bens.close()
})
