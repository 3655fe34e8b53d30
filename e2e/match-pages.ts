/*
 * Brings two people into one match and gives both a stub in place of the game's page. The match is
 * made first, since the address in its answer is what both then open. Signing in comes before the
 * page loads, as the stub's socket takes its token from `localStorage`.
 */
import type { Browser, BrowserContext, Page } from '@playwright/test'
import type { Local } from './fixtures.ts'

/** The smallest game: its page shows the runtime's parts, and a test plays it by the page's globals. */
const GAME = `<!doctype html><html lang="en"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>A game</title>
<link rel="stylesheet" href="/css/site.css">
<script src="/js/shared/vendor/socket.io.js"></script>
<script>
  const connection = io({ auth: send => send({ token: localStorage.getItem('jwt') }) })
  window.GlobalSocketManager = { getSocket: () => connection }
</script>
<script src="/js/shared/utils/multiplayer-link.js"></script>
<script src="/js/shared/utils/multiplayer-overlay.js"></script></head>
<body class="dark game"><button id="under" style="position:fixed;inset:0;z-index:200">game</button></body></html>`

export async function openGame(context: BrowserContext, local: Local, address: string): Promise<Page> {
  const page = await context.newPage()
  // Has to stand before `goto`, or the stub would come too late for the first load.
  await page.route('**/games/line-battle/*', route => route.fulfill({ contentType: 'text/html', body: GAME }))
  await page.goto(local.site + address)
  return page
}

/** Two people, each in a browser of their own, in the same match. */
export async function twoPlayers(browser: Browser, local: Local) {
  const { address } = await local.post<{ address: string }>('/local/match', {
    players: ['ana', 'ben'],
    game: 'lines',
  })
  const pages = []
  for (const nickname of ['ana', 'ben']) {
    // Storage belongs to a context, so the two tokens do not overwrite each other.
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    await local.signIn(context, nickname)
    pages.push(await openGame(context, local, address))
  }
  // The order is that of the nicknames, Ana before Ben; callers take the pair apart by position.
  return pages as [Page, Page]
}
