import { test } from './fixtures.ts'
import { openGame, twoPlayers } from './match-pages.ts'

test('shots', async ({ browser, local }) => {
  test.setTimeout(90_000)
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, deviceScaleFactor: 2 })
  await local.signIn(context, 'cleo')
  const { address } = await local.post<{ address: string }>('/local/match', {
    players: ['cleo', 'mia'],
    game: 'lines',
  })
  const page = await openGame(context, local, address)
  await page.waitForTimeout(400)
  await page.screenshot({ path: '/tmp/shots-games/waiting.png' })
  await page.waitForTimeout(15000)
  await page.screenshot({ path: '/tmp/shots-games/noshow.png' })
  const [ana, ben] = await twoPlayers(browser, local)
  await ana.evaluate(() => window.MultiplayerOverlay!.update(1234, { level: 2, lives: 3, progress: 0.4 }))
  await ben.waitForTimeout(2600)
  await ben.screenshot({ path: '/tmp/shots-games/playing.png' })
  await ana.evaluate(() => window.MultiplayerOverlay!.finish(7))
  await ana.waitForTimeout(400)
  await ana.screenshot({ path: '/tmp/shots-games/end.png' })
  await ben.screenshot({ path: '/tmp/shots-games/status.png' })
  await ben.evaluate(() => window.MultiplayerOverlay!.finish(9))
  await ana.waitForTimeout(500)
  await ana.screenshot({ path: '/tmp/shots-games/end-result.png' })
  await ben.screenshot({ path: '/tmp/shots-games/card.png' })
})
