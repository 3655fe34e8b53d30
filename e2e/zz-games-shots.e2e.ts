/*
 * Takes screenshots of the games' shared style and of a match whose opponent doesn't come. The
 * first test uses a real game page only as a carrier for sample markup, the second leaves the page
 * as it is.
 */
import { readFileSync } from 'node:fs'
import { test } from './fixtures.ts'
import { openGame, openMatch, twoPlayers } from './match-pages.ts'

test('kit', async ({ browser, local }) => {
  test.setTimeout(90_000)
  for (const [name, viewport] of [['phone', { width: 390, height: 844 }], ['desk', { width: 1200, height: 800 }]] as const) {
    const context = await browser.newContext({ viewport })
    await local.signIn(context, 'cleo')
    const page = await openGame(context, local)
    // The path is relative, so the tests must be started from the project's root.
    await page.addStyleTag({ content: readFileSync('web/games/kit/page.css', 'utf8') })
    // Replaces the whole body, so the picture shows the kit's title, text and its normal, quiet
    // and disabled buttons without the game's own content.
    await page.evaluate(() => {
      document.body.innerHTML = `<a id="backBtn" class="games-back-link" href="/games/">◂ GAMES</a><button id="muteBtn" class="game-sound-btn">🔊</button>
      <div id="lobby" class="overlay"><div class="game-card"><h1 class="game-title">DUVOVE DODIVO</h1><p class="game-sub">Stack blocks. Clear lines.<br>Send <b>garbage rows</b> to your opponent — clear lines to block theirs.</p><button class="game-button">START</button><button class="game-button quiet">LOBBY</button><button class="game-button" disabled>WAITING FOR OPPONENT…</button></div></div>`
    })
    await page.waitForTimeout(400)
    await page.screenshot({ path: `/tmp/shots-games/kit-${name}.png` })
  }
})
test('overlay', async ({ browser, local }) => {
  test.setTimeout(90_000)
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  await local.signIn(context, 'cleo')
  // Only cleo's page is opened. With mia absent, the page first shows the waiting state and, 15
  // seconds later, what follows a no-show.
  const { match_id } = await openMatch(local, 'cleo', 'mia')
  const page = await openGame(context, local, `?match=${match_id}`)
  await page.waitForTimeout(400)
  await page.screenshot({ path: '/tmp/shots-games/waiting.png' })
  await page.waitForTimeout(15000)
  await page.screenshot({ path: '/tmp/shots-games/noshow.png' })
})
