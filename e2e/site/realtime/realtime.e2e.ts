import type { BrowserContext } from '@playwright/test'
import { gameKeys } from '#core/storage/games.ts'
import { expect, type Local, test } from '../../kit/fixtures.ts'
import { isConnected } from '../../kit/page-state.ts'
import { sitePage } from '../../kit/site-page.ts'

async function open(context: BrowserContext, local: Local, who: string, path: string) {
  await local.signIn(context, who)
  await sitePage(context, local.site + path, { body: '<h1>Page</h1>' })
  const page = await context.newPage()
  await page.goto(local.site + path)
  await isConnected(page)
  return page
}

interface Entry {
  path?: string
  event?: string
  user_id: number
}
/**
 * Log entries carry either a path or an event name, and the end of whichever is there is compared.
 * "quick-match/enqueue" thus matches a longer path that ends so. Entries of different people are
 * counted together.
 */
const count = async (local: Local, what: string) =>
  (await local.get<Entry[]>('/local/log')).filter(entry => (entry.path ?? entry.event)?.endsWith(what)).length

test('a search goes on from page to page, and only asks where somebody is busy', async ({
  context,
  browser,
  local,
}) => {
  await local.patch('/local/messages', { answers: false })
  const ana = await open(context, local, 'ana', '/games/')
  await sitePage(context, `${local.site}/messages/`, { body: '<h1>Messages</h1>' })
  await ana.evaluate(() => window.QuickMatchPresence!.start(['lines', 'racer']))
  await ana.goto(`${local.site}/messages/`)
  await expect.poll(() => count(local, 'quick-match/enqueue')).toBe(2)

  // Ben needs a context of his own: within one context the pages share storage, and his session
  // would take the place of Ana's.
  const other = await browser.newContext()
  const ben = await open(other, local, 'ben', '/games/')
  await sitePage(other, `${local.site}/games/line-battle/`)
  // Not awaited: the page may be left before the reply arrives.
  await ben.evaluate(() => void window.QuickMatchPresence!.start(['lines']))
  // Waiting for the commit is enough, as the address alone is checked here and the match number is
  // read from it later.
  await ben.waitForURL(/\/games\/line-battle\/\?match=\d+$/, { waitUntil: 'commit' })

  const prompt = ana.getByRole('dialog', { name: 'Quick Match found' })
  await expect(prompt).toContainText('Ben · lines')
  // Left pending on purpose: the listener must be in place before Ana declines, and the promise is
  // awaited only after her click.
  const declined = ben.evaluate(
    () =>
      new Promise(resolve =>
        window.addEventListener('lu:game-match-declined', ({ detail }) => resolve(detail.match_id)),
      ),
  )
  await isConnected(ben)
  await prompt.getByRole('button', { name: 'Not now' }).click()
  await expect(prompt).toBeHidden()
  // The event must name the very match that Ben's address carries. The address gives text, so the
  // id in the event has to be text as well.
  expect(await declined).toBe(new URL(ben.url()).searchParams.get('match'))
  expect(new URL(ana.url()).pathname).toBe('/messages/')
  await other.close()
})

test('of two tabs the visible one enters a match', async ({ context, local }) => {
  // The clock is installed before either page opens, so that the timers of both run on it and can
  // be stepped by hand.
  await context.clock.install()
  const seen = await open(context, local, 'ana', '/messages/')
  const hidden = await context.newPage()
  // The init script runs before the page's own scripts, so they find the tab hidden from the
  // start.
  await hidden.addInitScript(() => Object.defineProperty(document, 'hidden', { value: true }))
  await hidden.goto(`${local.site}/messages/`)
  await isConnected(hidden)
  // The pause is set one second ahead of the page's own time, because the clock can't be paused at
  // a moment that has already passed.
  await context.clock.pauseAt((await hidden.evaluate(() => Date.now())) + 1000)
  // Ben has taken up the challenge that she sent from here.
  const match_id = 'taken-up'
  const invite = { match_id, game_id: 'lines', to_profile_secure_id: 'ben' }
  // Each stored entry is the game and the invited person with a space between them, here "lines
  // ben", which fits the invite that the route below returns.
  await seen.evaluate(key => localStorage.setItem(key, '["lines ben"]'), gameKeys.sentHere)
  await context.route('**/invites/sent', route => route.fulfill({ json: { invites: [invite] } }))
  await local.post('/local/match', { players: ['ana', 'ben'], game: 'lines', match_id })
  for (const page of [seen, hidden]) await expect(page.getByText('Match found!')).toBeVisible()
  const left: string[] = []
  hidden.on('request', request => request.isNavigationRequest() && left.push(request.url()))
  // One second brings the visible tab to the match. The hidden one gets three more, four in all,
  // in which it must not ask for another page.
  await context.clock.runFor(1000)
  await seen.waitForURL(`**/games/line-battle/?match=${match_id}`)
  await context.clock.runFor(3000)
  // Whoever leaves has asked for the next page by the time this is answered.
  await hidden.evaluate(() => fetch('/messages/').then(() => {})).catch(() => {})
  expect(left).toEqual([])
})

test('a search that outlived its session sends no visitor to the sign-in', async ({
  page,
  context,
  local,
}) => {
  await sitePage(context, `${local.site}/games/racer/`)
  // Stores a search that has just begun, before the page's scripts run, while nobody is signed in.
  // Being fresh, it can't be passed over merely for its age.
  await context.addInitScript(() =>
    localStorage.setItem('lu_qm_open', JSON.stringify({ game_ids: ['racer'], at: Date.now() })),
  )
  const asked: string[] = []
  page.on('request', request => asked.push(request.url()))
  await page.goto(`${local.site}/games/racer/`)
  expect(asked.filter(url => url.includes('quick-match'))).toEqual([])
})

test('a page without the client library fetches it', async ({ page, context, local }) => {
  await local.signIn(context, 'ana')
  await sitePage(context, `${local.site}/profile/`, { library: false })
  await page.goto(`${local.site}/profile/`)
  await isConnected(page)
  await expect.poll(() => count(local, 'update-online-status')).toBe(1)
})

test('a sign-in elsewhere ends the session here', async ({ context, local }) => {
  const page = await open(context, local, 'ana', '/parties/')
  // The sign-in page is stubbed before the second session is made, because the open page may leave
  // at once.
  await sitePage(context, `${local.site}/auth/login/`)
  await local.post('/local/session', { of: 'ana' })
  await page.waitForURL(/\/auth\/login\/\?return=%2Fparties%2F$/)
  expect(await page.evaluate(() => localStorage.getItem('jwt'))).toBeNull()
})

test('a session that ran out during a long sleep comes back by itself', async ({ context, local }) => {
  const page = await open(context, local, 'ana', '/messages/')
  await local.post('/local/connection', { of: 'ana', up: false })
  // The drop has to be noticed before the clock moves on; otherwise the later wait could be met by
  // the old connection.
  await page.waitForFunction(() => !window.GlobalSocketManager?.socket?.connected)
  // One hour ahead, in milliseconds, which outlasts the access token. The single refresh counted
  // below shows that it was renewed once and not in a loop.
  await local.post('/local/clock', { ahead_ms: 3_600_000 })
  await local.post('/local/connection', { of: 'ana', up: true })
  await isConnected(page)
  expect(await count(local, '/auth/refresh')).toBe(1)
})

test('without a network the page says so, keeps what is written and sends it later', async ({
  context,
  local,
}) => {
  const page = await open(context, local, 'ana', '/messages/')
  const banner = page.getByText('No internet connection. Waiting for network...')
  await expect(banner).toBeHidden()
  await context.setOffline(true)
  await expect(banner).toBeVisible()
  // Sent while offline and not awaited here, as the promise can settle only after the network is
  // back. Its reply is checked further down.
  const watched = page.evaluate(() =>
    window.ApiUtils!.post('/api/games/findme/quick-match/watch', { game_ids: ['racer'] }),
  )
  await context.setOffline(false)
  await expect(banner).toBeHidden()
  expect(await watched).toEqual({ game_ids: ['racer'] })
  await isConnected(page)
})

test('a frame shares the connection of the page around it', async ({ context, local }) => {
  const page = await open(context, local, 'ana', '/messages/')
  await sitePage(context, `${local.site}/games/racer/`)
  const shares = await page.evaluate(async () => {
    const frame = document.createElement('iframe')
    frame.src = '/games/racer/'
    document.body.append(frame)
    await new Promise(done => frame.addEventListener('load', done))
    const inside = frame.contentWindow as Window
    const theirs = await inside.GlobalSocketManager!.readyPromise
    // The frame gives up its manager while the page around it lives on. The connection is looked
    // at after this, so "connected" shows that a frame can't take the shared socket down with it.
    inside.GlobalSocketManager!.destroy()
    // In order: the frame got the outer page's own socket object, that socket is still up, and the
    // frame runs no game search of its own.
    return [theirs === window.GlobalSocketManager!.socket, !!theirs?.connected, !!inside.QuickMatchPresence]
  })
  expect(shares).toEqual([true, true, false])
})

test('of the verdicts that arrive while their dialog loads, the newest shows', async ({ context, local }) => {
  const page = await open(context, local, 'ana', '/messages/')
  // An empty function until the promise below is made. A promise runs its executor at once, so
  // release is the real one before anything can call it.
  let release = () => {}
  const held = new Promise<void>(done => {
    release = done
  })
  await page.route('**/verification-result-modal.js', async route => {
    await held
    await route.fulfill({
      contentType: 'text/javascript',
      body: 'window.VerificationResultModal = { show: verdict => { document.title += verdict.result } }',
    })
  })
  await page.evaluate(() => {
    const refresh = async () => {
      // Both stubs write into the title, which records their order. Reading a title drops the
      // space at its end, so "gates, " followed by "approved" gives "gates,approved".
      document.title += 'gates, '
    }
    window.FeatureGates = { refresh } as typeof window.FeatureGates
  })
  const asked = page.waitForRequest('**/verification-result-modal.js')
  // Both verdicts arrive while the script is held back. Only the approved one may leave a trace:
  // the rejected one neither refreshes the gates nor shows up later.
  for (const result of ['rejected', 'approved'])
    await local.post('/local/emit', { to: 'ana', event: 'verification_result', payload: { result } })
  await asked
  // Releasing the script before the second verdict has replaced the first would show the wrong
  // one.
  await page.waitForFunction(() => window.GlobalSocketManager!._vrPendingData?.result === 'approved')
  release()
  // What a passed check has opened is asked for at once.
  await expect(page).toHaveTitle('gates,approved')
})
