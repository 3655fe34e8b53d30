/*
 * The game's own arena code is run inside the test to foretell a score, which the real pages then
 * have to show. The match id doubles as the seed, so the forecast and both browsers lay out the
 * same arena; an id is searched for that puts enough orbs ahead of the start. After the duel the
 * same two pages, their clocks resumed, meet again in a room, where one of them leaves and the
 * other wins.
 */
import type { Browser, Page } from '@playwright/test'
import { makeArena, STEP } from '#web/games/snake-arena/arena.ts'
import { beginPlay, layOutMatch } from '#web/games/snake-arena/match.ts'
import { simStep } from '#web/games/snake-arena/step.ts'
import { expect, type Local, test, troubles } from '../kit/fixtures.ts'
import { holdTime } from '../kit/page-time.ts'

/** Points of somebody who goes straight on for 3 s in the arena of that match. */
function straightOn(match_id: string): number {
  // The arena reads its time through the closure over this variable, so the loop below moves the
  // clock and the simulation together.
  let clock = 0
  const arena = makeArena({}, Math.random, () => clock)
  layOutMatch(arena, { mode: 'rush', seed: match_id, isMp: true })
  beginPlay(arena)
  // STEP is in seconds and the clock in milliseconds, hence the factor of 1000. The 3000 must
  // equal the time that the pages are run after their countdown, or the forecast is for another
  // stretch of the way.
  for (; clock < 3000; clock += 1000 * STEP) simStep(arena)
  return arena.host!.score
}
/** A match with orbs ahead of the start. */
const matchId = Array.from({ length: 200 }, (_, n) => `orbs-${n}`).find(id => straightOn(id) > 2)!

async function openAs(browser: Browser, local: Local, nickname: string) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await local.signIn(context, nickname)
  const page = await context.newPage()
  // Has to come before openGame, so that the page's scripts start on the test's clock.
  await page.clock.install()
  return page
}
const openGame = (page: Page, local: Local, query: string) =>
  page.goto(`${local.site}/games/snake-arena/?${query}`)
/**
 * Needs a page whose time is held: the 3020 ms take it over the countdown and barely into play,
 * which keeps the 3 s that follow close to the forecast.
 */
const countDown = async (page: Page) => {
  await expect(page.locator('#countdown')).toBeVisible()
  await page.clock.runFor(3020)
}
/** To the end of the minute at once. It takes the connection along, so that the result has to find its way, too. */
async function playToEnd(page: Page) {
  await page.clock.fastForward(60_000)
  await page.clock.resume()
}

test('two share one arena: in a duel, then in a room with a code', async ({ browser, local }) => {
  test.slow()
  await local.post('/local/match', { players: ['ana', 'ben'], game: 'snake', match_id: matchId })
  const [ana, ben] = await Promise.all([openAs(browser, local, 'ana'), openAs(browser, local, 'ben')])
  const both = [ana, ben]
  const wrong = both.map(troubles)
  await Promise.all(both.map(page => openGame(page, local, `match=${matchId}`)))
  // Both have to be connected before their time is held in the next line.
  for (const page of both) await expect(page.locator('.mp-strip')).toContainText('READY')
  await Promise.all(both.map(holdTime))

  await expect(ana.locator('#survivalBtn')).toBeHidden()
  await ana.locator('#startBtn').click()
  await expect(ana.locator('#startBtn')).toHaveText('WAITING FOR OPPONENT…')
  await ben.locator('#startBtn').click()
  await Promise.all(both.map(countDown))
  // Ben turns in circles, Ana eats what lies ahead.
  await ben.keyboard.down('ArrowRight')
  // Both pages run at once, since each shows points that the other one makes.
  await Promise.all(both.map(page => page.clock.runFor(3000)))
  // The same number is expected twice: on Ana's page, where it is made, and in Ben's strip, where
  // it has to arrive.
  const points = String(straightOn(matchId))
  await expect(ana.locator('#hostScore')).toHaveText(points)
  await expect(ben.locator('.mp-strip-row.peer .mp-score')).toHaveText(points)
  await Promise.all(both.map(playToEnd))
  await expect(ana.locator('.mp-verdict')).toHaveText('YOU WIN!')
  await expect(ben.locator('.mp-verdict')).toHaveText('YOU LOSE')

  // The room is made by a call to the page's own room object, so the test gets the code without
  // reading it from the screen.
  const room = await ana.evaluate(() => window.MultiplayerRoom!.create('snake'))
  await openGame(ana, local, `roomcode=${room.room_code}`)
  // Both came with a link.
  const join = (page: Page) => page.getByRole('dialog').getByRole('button', { name: 'Join' }).click()
  await join(ana)
  await expect(ana.getByRole('button', { name: 'NEED 2+ PLAYERS' })).toBeDisabled()
  // The code is put into the link in small letters, and has to lead to the same room.
  await openGame(ben, local, `roomcode=${room.room_code.toLowerCase()}`)
  await join(ben)
  await expect(ben.getByText('Waiting for the host to start…')).toBeVisible()
  await expect(ben.getByRole('button', { name: 'SURVIVAL' })).toBeHidden()
  // The mode is chosen before the start by the host alone; the label ALIVE on both pages shows
  // that it reached Ben, too.
  await ana.getByRole('button', { name: 'SURVIVAL' }).click()
  await ana.getByRole('button', { name: 'START', exact: true }).click()
  for (const page of both) await expect(page.locator('#scoreLabel')).toHaveText('ALIVE')
  await expect(ana.locator('#ranks')).toContainText('Ben')
  await expect(ben.locator('#ranks')).toContainText('Ana')
  // Ben leaves: the last one wins, without waiting for the end.
  await ben.goto(`${local.site}/favicon.svg`)
  await expect(ana.getByText('Last snake standing!')).toBeVisible()
  await ana.getByRole('button', { name: 'LEAVE ROOM' }).click()
  await expect(ana.getByRole('heading', { name: 'RIDUV ADEDO' })).toBeVisible()
  expect(wrong.flat()).toEqual([])
})
