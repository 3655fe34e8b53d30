/*
 * Plays one match through the overlay's globals and checks on one page what was done on the other.
 * The steps build on each other: progress, Ana's result, Ben's result, then the rematch.
 */
import { expect, test, troubles } from './fixtures.ts'
import { twoPlayers } from './match-pages.ts'

test('two players meet, see each other play and agree on the result; the rematch reaches the other', async ({
  browser,
  local,
}) => {
  const [ana, ben] = await twoPlayers(browser, local)
  // Begun before the play and compared in the last step, so that trouble on either page fails the
  // test even if the texts were right.
  const wrong = [ana, ben].map(troubles)
  await expect(ana.locator('.mp-strip-row.peer')).toContainText('Ben')
  await expect(ben.locator('.mp-strip-row.peer')).toContainText('READY')

  await ana.evaluate(() => window.MultiplayerOverlay!.update(4, { level: 2, progress: 0.5 }))
  await expect(ben.locator('.mp-strip-row.peer')).toContainText('PLAYING')
  await expect(ben.locator('.mp-strip')).toContainText('Level 2')

  await ana.evaluate(() => window.MultiplayerOverlay!.finish(7))
  await expect(ana.getByText('Waiting for Ben to finish...')).toBeVisible()
  await expect(ben.getByText('Ana finished with 7 — beat it to win!')).toBeVisible()
  // The cover takes every touch, also above panels that stand high.
  await expect(ana.locator('#under').click({ timeout: 300 })).rejects.toThrow()

  // 9 beats Ana's 7, and her page has to learn that she lost without a further step of hers.
  await ben.evaluate(() => window.MultiplayerOverlay!.finish(9))
  await expect(ben.getByText('YOU WIN!')).toBeVisible()
  await expect(ana.getByText('YOU LOSE')).toBeVisible()

  await ana.getByRole('button', { name: 'Rematch' }).click()
  // The click returns before the invitation is answered. Until its entry is in the log, `find`
  // gives undefined and the poll tries again.
  await expect
    .poll(async () => {
      const log = await local.get<{ path?: string; status?: number; body?: unknown }[]>('/local/log')
      return log.find(entry => entry.path === '/api/games/findme/invite')
    })
    .toMatchObject({ status: 200, body: { game_name: 'lines' } })
  await ana.waitForURL('**/games/')
  expect(wrong.flat()).toEqual([])
})
