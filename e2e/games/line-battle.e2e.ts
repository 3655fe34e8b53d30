/*
 * Plays line battle in real pages and, beside them, in a copy of the player inside the test. As
 * every random number is the same, the copy gets the same pieces, so the bot can plan on it and
 * the resulting keys are sent to the page. Each duel opens two pages, holds their time once both
 * are ready, and passes the countdown before any key counts. From there the tests cover attacks,
 * reloads, lost connections and blocked matches; a last one plays alone by touch.
 */
import type { Browser, Page } from '@playwright/test'
import { planPiece, playPiece } from '#web/games/line-battle/bot.ts'
import { simulate } from '#web/games/line-battle/fall.ts'
import { makePlayer, resetPlayer } from '#web/games/line-battle/player.ts'
import { expect, type Local, test, troubles } from '../kit/fixtures.ts'
import { openMatch } from '../kit/match-pages.ts'
import { holdTime } from '../kit/page-time.ts'

/** The pieces come in the same order on every page and in the test's own copy of the run. */
const ALWAYS = 0.999

async function openGame(page: Page, local: Local, query = '') {
  await page.clock.install()
  // An init script runs again at every navigation, so a reloaded page also gets the same pieces.
  await page.addInitScript(same => {
    Math.random = () => same
  }, ALWAYS)
  await page.goto(`${local.site}/games/line-battle/${query}`)
}

async function openDuel(browser: Browser, local: Local) {
  // Two browsers on a busy machine.
  test.slow()
  const { match_id } = await openMatch(local, 'ana', 'ben')
  const open = ['ana', 'ben'].map(async nickname => {
    const context = await browser.newContext()
    await local.signIn(context, nickname)
    const page = await context.newPage()
    await openGame(page, local, `?match=${match_id}`)
    return page
  })
  const pages = (await Promise.all(open)) as [Page, Page]
  // Joining needs running clocks, so time is held only when each page shows that the match is
  // ready.
  await Promise.all(pages.map(holdTimeOnceJoined))
  return pages
}

async function holdTimeOnceJoined(page: Page) {
  await expect(page.locator('.mp-strip')).toContainText('READY')
  await holdTime(page)
}
const start = (page: Page) => page.getByRole('button', { name: 'START' }).click()
const countDown = async (page: Page) => {
  await expect(page.locator('#countdown')).toBeVisible()
  await page.clock.runFor(2600)
}
/**
 * All keys are sent inside one call, so no page time passes between them. They go to the window
 * itself, not to a focused element.
 */
const press = (page: Page, keys: string[]) =>
  page.evaluate(keys => {
    for (const key of keys) dispatchEvent(new KeyboardEvent('keydown', { key }))
  }, keys)
async function topOut(page: Page) {
  // Twelve pieces dropped without a move pile up in the middle until the board is full; the half
  // second after that lets the page notice the end.
  await press(page, Array(12).fill(' '))
  await page.clock.runFor(500)
}

/** Plays well until garbage goes out; returns the cleared rows. */
async function playUntilAttack(page: Page): Promise<number> {
  let attacked = false
  const copy = makePlayer({ attack: () => (attacked = true) }, () => ALWAYS)
  resetPlayer(copy)
  const keys: string[] = []
  while (!attacked) {
    const plan = planPiece(copy)
    const step = plan.shift < 0 ? 'ArrowLeft' : 'ArrowRight'
    // A plan with 1 turn and a shift of -2 becomes ArrowUp, ArrowLeft, ArrowLeft, space. With a
    // shift of 0 no arrow is added, whichever step was chosen.
    keys.push(...Array(plan.turns).fill('ArrowUp'), ...Array(Math.abs(plan.shift)).fill(step), ' ')
    playPiece(copy, plan)
    // While no row is cleared the keys only pile up here. A clear takes time on the board, so they
    // are then sent in one go, and copy and page are both moved past it before the next piece is
    // planned.
    if (!copy.clearing) continue
    simulate(copy, 180)
    await press(page, keys.splice(0))
    await page.clock.runFor(250)
  }
  return copy.lines
}

test('two play: garbage and mirrors cross over, both see the same result, the rematch reaches the other', async ({
  browser,
  local,
}) => {
  const [ana, ben] = await openDuel(browser, local)
  const wrong = [ana, ben].map(troubles)
  await start(ana)
  await expect(ana.getByRole('button', { name: 'WAITING FOR OPPONENT…' })).toBeDisabled()
  await start(ben)
  await Promise.all([ana, ben].map(countDown))

  const lines = await playUntilAttack(ana)
  await expect(ana.locator('#hostLines')).toHaveText(String(lines))
  await expect(ben.locator('.mp-strip-row.peer')).toContainText(String(lines))
  // The strip follows the other player even while time stands; the small board's figures are read
  // after a moment of ben's own time.
  await ben.clock.runFor(20)
  await expect(ben.locator('#peerLines')).toHaveText(String(lines))
  await expect(ben.locator('#garbageNum')).toHaveText('2')

  // The two rows are only announced so far. After some time and a dropped piece the number is
  // gone, which means that they have entered ben's board.
  await ben.clock.runFor(1500)
  await ben.keyboard.press('Space')
  await ben.clock.runFor(600)
  await expect(ben.locator('#garbageNum')).toHaveText('')
  // Two rows of garbage arrive in the other one's small board.
  const colour = async (row: number) => {
    await ana.clock.runFor(20)
    return ana.evaluate(row => {
      const canvas = document.getElementById('peerCanvas') as HTMLCanvasElement
      const [x, y] = [canvas.width / 20, ((row + 0.5) * canvas.height) / 20]
      return [...canvas.getContext('2d')!.getImageData(x, y, 1, 1).data].slice(0, 3)
    }, row)
  }
  await expect.poll(() => colour(18)).toEqual([71, 85, 105])
  // Rows 18 and 19 are the lowest two. Row 17 must look different, or more than two rows would
  // have arrived.
  expect(await colour(17)).not.toEqual([71, 85, 105])

  await topOut(ben)
  await expect(ben.getByText('YOU LOSE')).toBeVisible()
  await expect(ana.getByText('YOU WIN!')).toBeVisible()
  await expect(ben.locator('.mp-cover')).toContainText(`You: 0  vs  Ana: ${lines}`)

  // Not awaited yet: the listener has to be in place before ben clicks, or the invitation could
  // pass unheard.
  const invited = ana.evaluate(
    () => new Promise(heard => addEventListener('games:invite', event => heard(event.detail.game))),
  )
  await ben.getByRole('button', { name: 'Rematch' }).click()
  expect(await invited).toBe('lines')
  expect(wrong.flat()).toEqual([])
})

const waitsForBen = (page: Page) => expect(page.getByText('Waiting for Ben to finish...')).toBeVisible()

test('who reloads goes on with the same run, against the score that stands', async ({ browser, local }) => {
  const [ana, ben] = await openDuel(browser, local)
  await start(ana)
  await start(ben)
  await Promise.all([ana, ben].map(countDown))
  const lines = String(await playUntilAttack(ben))
  await ben.clock.runFor(600)
  // The reloaded page has to join the match again, so its clock must run; it is held once more
  // further down, before the run goes on.
  await ben.clock.resume()
  await ben.reload()
  await expect(ben.locator('.mp-strip-row.own')).toContainText(lines)
  await expect(ana.locator('.mp-cover')).toBeHidden()
  await topOut(ana)
  await waitsForBen(ana)
  const told = ben.getByText('Ana finished with 0 — beat it to win!')
  await expect(told).toBeVisible()

  await holdTime(ben)
  await start(ben)
  await countDown(ben)
  await ben.clock.runFor(3000)
  // The count from before the reload is on the board again, so this is the old run and not a new
  // one.
  await expect(ben.locator('#hostLines')).toHaveText(lines)
  await expect(told).toBeHidden()
  // The score is told again at every return, and who has finished may leave: the run goes on.
  const tellings = async () =>
    (await local.get<{ event?: string }[]>('/local/log')).filter(({ event }) => event === 'match_finish')
      .length
  // The log keeps earlier entries, so the number before the break is noted and only a growth
  // proves a new telling.
  const before = await tellings()
  await ana.clock.resume()
  await local.post('/local/connection', { of: 'ana', up: false })
  await local.post('/local/connection', { of: 'ana', up: true })
  await expect.poll(tellings).toBeGreaterThan(before)
  const payload = { match_id: new URL(ben.url()).searchParams.get('match') }
  // Ben is told that ana has left. Her score of 0 still stands to be beaten, so the win may come
  // only when his own run ends.
  await local.post('/local/emit', { to: 'ben', event: 'match_peer_left', payload })
  await expect(ben.getByText('Opponent left')).toBeVisible()
  await expect(ben.getByText('YOU WIN!')).toBeHidden()
  await topOut(ben)
  await expect(ben.getByText('YOU WIN!')).toBeVisible()
  await expect(ana.getByText('YOU LOSE')).toBeVisible()
})

test('who stays away too long finds the match ended, with the same result for both', async ({
  browser,
  local,
}) => {
  const [ana, ben] = await openDuel(browser, local)
  await start(ana)
  await start(ben)
  await Promise.all([ana, ben].map(countDown))
  await playUntilAttack(ana)
  await local.post('/local/connection', { of: 'ben', up: false })
  await expect(ana.locator('.mp-strip')).toContainText('RECONNECTING…')
  await ana.clock.runFor(24_000)
  // After 24 seconds the match is still open, after 26 it is over: the limit lies between the two.
  await expect(ana.locator('.mp-end')).toBeHidden()
  await ana.clock.runFor(2000)
  await expect(ana.getByText('YOU WIN!')).toBeVisible()
  await local.post('/local/connection', { of: 'ben', up: true })
  // Ben's time was held since the start; his page can deal with the news only if it runs again.
  await ben.clock.resume()
  await expect(ben.getByText('YOU LOSE')).toBeVisible()
})

test('a match that another one keeps out opens once that is closed', async ({ context, local }) => {
  await local.signIn(context, 'ana')
  // Ana is in both matches, and both of her pages share one browser context.
  const [first, second] = [await openMatch(local, 'ana', 'ben'), await openMatch(local, 'ana', 'cleo')]
  const open = async ({ match_id }: { match_id: string }) => {
    const page = await context.newPage()
    await openGame(page, local, `?match=${match_id}`)
    return page
  }
  const other = await open(first)
  const joined = async () => (await local.get<{ event?: string }[]>('/local/log')).map(({ event }) => event)
  // The second page may open only when the first has really joined, or there would be nothing yet
  // to keep it out.
  await expect.poll(joined).toContain('match_join')
  const page = await open(second)
  await expect(page.getByText('You already have another match open.')).toBeVisible()
  // Closing this way lets the page's own unload handlers run, as when somebody closes a tab.
  await other.close({ runBeforeUnload: true })
  const cleo = await context.browser()!.newContext()
  await local.signIn(cleo, 'cleo')
  await openGame(await cleo.newPage(), local, `?match=${second.match_id}`)
  // Ana's waiting page is not reloaded: it gets into the match by itself once the other one is
  // closed.
  await expect(page.locator('.mp-strip')).toContainText('READY')
  await cleo.close()
})

test.describe('on a phone', () => {
  test.use({ hasTouch: true, isMobile: true })

  test('one plays alone by touch, and again', async ({ page, local }) => {
    const wrong = troubles(page)
    await openGame(page, local)
    await holdTime(page)
    await page.getByRole('button', { name: 'START' }).tap()
    // The board fills the window, and nobody else is counted.
    const board = (await page.locator('#hostCanvas').boundingBox())!
    // Twenty rows of 25 pixels each, 500 in all.
    expect(board.height).toBe(20 * 25)
    await expect(page.locator('#peerLines')).toBeHidden()
    // The countdown takes no moves.
    await press(page, Array(12).fill(' '))
    await countDown(page)
    await page.clock.runFor(500)
    await expect(page.locator('#gameOver')).toBeHidden()
    const drops = async () => {
      // The forced tap skips Playwright's wait for the button to be ready, so the twelve drops
      // follow each other directly.
      for (let n = 0; n < 12; n++) await page.getByRole('button', { name: 'Hard drop' }).tap({ force: true })
      await page.clock.runFor(500)
    }
    await drops()
    await expect(page.getByText('You cleared 0 lines.')).toBeVisible()
    await page.getByRole('button', { name: 'PLAY AGAIN' }).tap()
    await countDown(page)
    // The second run has to end like the first, which it would not if the full board or the
    // finished state were carried over wrongly.
    await drops()
    await page.getByRole('button', { name: 'LOBBY' }).tap()
    await expect(page.getByRole('heading', { name: 'DUVOVE DODIVO' })).toBeVisible()
    expect(wrong.filter(line => !line.includes('restore-session'))).toEqual([])
  })
})
