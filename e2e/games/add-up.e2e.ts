import type { Page } from '@playwright/test'
import { newFinger } from '../kit/finger.ts'
import { expect, test, troubles } from '../kit/fixtures.ts'

const KEYS = ['ArrowDown', 'ArrowLeft', 'ArrowUp', 'ArrowRight']

/** Plays without a plan until the board is full: every key waits for its turn. */
const fillBoard = (page: Page) =>
  page.evaluate(keys => {
    for (let n = 0; n < 1200; n++) dispatchEvent(new KeyboardEvent('keydown', { key: keys[n % 4]! }))
  }, KEYS)
const scoreOf = (page: Page, name: string) =>
  page.getByRole('region', { name }).locator('dd').first().textContent()
const rows = (page: Page) => page.locator('#resultsList li')

test.use({ hasTouch: true, isMobile: true })

test('one races a bot by touch, then somebody in another window', async ({ page, browser, local }) => {
  // Two browsers on a busy machine.
  test.slow()
  const wrong = [troubles(page)]
  await local.signIn(page.context(), 'ana')
  await page.goto(`${local.site}/games/add-up/`)
  await page.getByText('2 BOTS').tap()
  await page.getByRole('button', { name: 'Start game' }).tap()
  await expect(page.getByRole('region', { name: 'BOT 2' })).toBeVisible()
  const board = page.getByRole('region', { name: 'YOU' }).getByRole('img')
  const before = await board.getAttribute('aria-label')
  const finger = await newFinger(page)
  // One of the two moves every board.
  for (const to of [
    [300, 500],
    [100, 500],
  ] as [number, number][]) {
    await finger.drag([200, 500], to)
    await finger.lift()
  }
  await expect(board).not.toHaveAttribute('aria-label', before!)
  await fillBoard(page)
  await expect(rows(page)).toHaveCount(3)
  await page.getByRole('button', { name: 'Rematch' }).tap()
  await expect(page.getByRole('region', { name: 'YOU' })).toBeVisible()

  const { match_id } = await local.post<{ match_id: string }>('/local/match', {
    players: ['ana', 'ben'],
    game: 'add-up',
  })
  const bens = await browser.newContext()
  await local.signIn(bens, 'ben')
  const ben = await bens.newPage()
  wrong.push(troubles(ben))
  // It begins by itself on both sides.
  for (const each of [page, ben]) await each.goto(`${local.site}/games/add-up/?match=${match_id}`)
  await expect(ben.getByText('Opponent joined the match')).toBeVisible()
  await fillBoard(page)
  await expect(rows(page)).toHaveCount(2)
  await expect(ben.getByText('Game Over')).toBeVisible()
  const anas = await scoreOf(ben, 'OPPONENT')
  await expect(rows(page).filter({ hasText: 'YOU' })).toContainText(`${anas} (max`)
  await fillBoard(ben)
  await expect(rows(ben).filter({ hasText: 'OPPONENT' })).toContainText(`${anas} (max`)
  // The backend has heard both.
  await expect
    .poll(async () => (await local.get<{ event?: string }[]>('/local/log')).map(({ event }) => event))
    .toContain('match_finish')
  expect(wrong.flat()).toEqual([])
  await bens.close()
})
