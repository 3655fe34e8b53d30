/*
 * Plays matches and a room between separately signed-in players and checks what each of them is
 * shown. The pages call the multiplayer objects on window directly, so scores are simply reported
 * and no game has to be played. Posts to the local server set the conditions around that: its
 * clock, a player's connection, a scripted opponent, the next room code. A step on one page is
 * usually followed by a wait for its effect on the other, which keeps the order of events certain.
 */
import { expect, test, troubles } from '../kit/fixtures.ts'
import { openGame, openMatch, twoPlayers } from '../kit/match-pages.ts'

test('two players see each other play and agree on the result; the rematch reaches the other', async ({
  browser,
  local,
}) => {
  const [ana, ben] = await twoPlayers(browser, local, 'ana', 'ben')
  // These lists go on filling while the pages run, which is why they are compared with an empty
  // one only after both results are in.
  const wrong = [ana, ben].map(troubles)
  await expect(ana.locator('.mp-strip-row.peer')).toContainText('Ben')
  await expect(ben.locator('.mp-strip-row.peer')).toContainText('READY')

  await ana.evaluate(() => window.MultiplayerOverlay!.update(4, { level: 2 }))
  await expect(ben.locator('.mp-strip')).toContainText('PLAYING')
  await expect(ben.locator('.mp-strip')).toContainText('Level 2')

  // A panel of the game that the app lifts to 200 stays below the end screen.
  await ana.evaluate(() => {
    const panel = document.createElement('button')
    panel.id = 'panel'
    panel.style.cssText = 'position:fixed;inset:0;z-index:200'
    document.body.append(panel)
    window.MultiplayerOverlay!.finish(7)
  })
  await expect(ana.getByText('Waiting for Ben to finish...')).toBeVisible()
  // The panel covers the whole window, so the topmost element at this point can have another id
  // only if something lies above the panel.
  const onTop = () => document.elementFromPoint(innerWidth / 2, 20)?.id
  expect(await ana.evaluate(onTop)).not.toBe('panel')
  const status = ben.getByText('Ana finished with 7 — beat it to win!')
  await expect(status).toBeVisible()
  // It leaves both scores in sight.
  const scores = (await ben.locator('.mp-strip').boundingBox())!
  // Positions count from the top: with a strip at 0 that is 60 high, the status has to begin at 60
  // or lower.
  expect((await status.boundingBox())!.y).toBeGreaterThanOrEqual(scores.y + scores.height)

  await ben.evaluate(() => window.MultiplayerOverlay!.finish(9))
  await expect(ben.getByText('YOU WIN!')).toBeVisible()
  await expect(ana.getByText('YOU LOSE')).toBeVisible()

  expect(wrong.flat()).toEqual([])

  // A page that is loaded anew still knows how it ended, and against whom.
  await ana.reload()
  await expect(ana.getByText('YOU LOSE')).toBeVisible()
  // Not awaited here, because the promise settles only when the invitation arrives, and that is
  // sent by the click further down. Waiting at once would block the test for good.
  const invited = ben.evaluate(
    () =>
      new Promise<string | number>(heard =>
        addEventListener('games:invite', event => heard(event.detail.id), { once: true }),
      ),
  )
  // The old address contains match= as well, so the wait at the end also needs this one to tell
  // the new match from it.
  const before = ana.url()
  await ana.getByRole('button', { name: 'Rematch' }).click()
  // Ben takes it up before her page has gone back to the games.
  const path = `/api/games/findme/invites/${await invited}/accept`
  // The request is made inside Ben's page, so it goes out with his session and accepts the
  // invitation as him.
  await ben.evaluate(path => window.ApiUtils!.post(path, {}), path)
  await ana.waitForURL(({ href }) => /match=/.test(href) && href !== before)
})

test('whoever leaves a match has lost it, however far ahead', async ({ browser, local }) => {
  const [ana, ben] = await twoPlayers(browser, local, 'ana', 'ben')
  await expect(ana.locator('.mp-strip-row.peer')).toContainText('READY')
  await ben.evaluate(() => window.MultiplayerOverlay!.update(120))
  await expect(ana.locator('.mp-strip-row.peer')).toContainText('120')
  // Ana ends with 115 against Ben's 120, so on points alone she would lose.
  await ana.evaluate(() => window.MultiplayerOverlay!.finish(115))
  await expect(ana.getByText('Waiting for Ben to finish...')).toBeVisible()

  await ben.close()
  await expect(ana.getByText('Unless they come back, you win.')).toBeVisible()
  // The backend waits no longer.
  await local.post('/local/clock', { ahead_ms: 21_000 })
  await expect(ana.getByText('YOU WIN!')).toBeVisible()
  await expect(ana.getByRole('dialog', { name: 'Result' })).toContainText('Opponent left the match')
  await expect(ana.getByRole('button', { name: 'Chat with Ben' })).toBeVisible()
  const result = await ana.evaluate(() =>
    window.ApiUtils!.get(`/api/games/findme/match/${window.MultiplayerOverlay!.matchId()}/result`),
  )
  // Ben's 120 was only an interim score. As he never finished, the result holds null for him, and
  // Ana wins with fewer points.
  expect(result).toMatchObject({ outcome: 'win', your_score: 115, opponent_score: null })
})

test('a player who reloads or loses the connection comes back into the match', async ({ browser, local }) => {
  const [ana, ben] = await twoPlayers(browser, local, 'ana', 'ben')
  const opponent = ben.locator('.mp-strip-row.peer')
  await expect(opponent).toContainText('READY')

  // The wait begins before the reload, because the message may be gone again by the time the
  // reload has returned.
  const told = expect(ben.getByText('Opponent left the match')).toBeVisible()
  await ana.reload()
  await told
  await expect(ana.locator('.mp-strip-row.peer')).toContainText('READY')

  // Unlike a reload, this keeps Ana's page and its state alive, so the score she reports meanwhile
  // can be delivered later.
  await local.post('/local/connection', { of: 'ana', up: false })
  await expect(opponent).toContainText('RECONNECTING…')
  // What ends while the connection is down is told when it is back.
  await ana.evaluate(() => window.MultiplayerOverlay!.finish(6))
  await local.post('/local/connection', { of: 'ana', up: true })
  await expect(opponent).toContainText('FINISHED — 6')
})

test('a second tab takes no run away: it waits until the first one is closed', async ({ browser, local }) => {
  const [ana, ben] = await twoPlayers(browser, local, 'ana', 'ben')
  await expect(ana.locator('.mp-strip-row.peer')).toContainText('READY')
  await ana.evaluate(() => window.MultiplayerOverlay!.update(5))
  // The same context gives the second tab Ana's session and storage, and the copied query leads it
  // to the same match.
  const second = await openGame(ana.context(), local, new URL(ana.url()).search)
  await expect(second.getByText('You already have another match open.')).toBeVisible()
  // A report that still works after the second tab has opened shows that the first one kept the
  // run.
  await ana.evaluate(() => window.MultiplayerOverlay!.update(6))
  await expect(ben.locator('.mp-strip-row.peer')).toContainText('PLAYING')
  // Closing the tab ends the run with its last reported score, 6. The second tab then takes over
  // the waiting, not a new run.
  await ana.close()
  await expect(ben.getByText('Ana finished with 6 — beat it to win!')).toBeVisible()
  await expect(second.getByText('Waiting for Ben to finish...')).toBeVisible()
})

test('a scripted opponent plays any game', async ({ context, local }) => {
  await local.signIn(context, 'ana')
  const plan = { of: 'ana', as: 'ben', game: 'lines', seconds: 1, score: 12 }
  const { match_id } = await local.post<{ match_id: string }>('/local/opponent', plan)
  const page = await openGame(context, local, `?match=${match_id}`)
  await page.evaluate(
    () =>
      new Promise<void>(begin => {
        // The callback is registered before Ana reports ready, since the opponent may be ready
        // already and the start could otherwise come before anyone listens.
        window.MultiplayerOverlay!.onBothReady(begin)
        window.MultiplayerOverlay!.readyUp()
      }),
  )
  // Five seconds ahead is well past the one second planned for the opponent, so its 12 points are
  // due without a real wait.
  await local.post('/local/clock', { ahead_ms: 5000 })
  await page.evaluate(() => window.MultiplayerOverlay!.finish(3))
  await expect(page.getByText('YOU LOSE')).toBeVisible()
  await expect(page.getByRole('dialog', { name: 'Result' })).toContainText('12')
})

test('an ended match sends its visitors back to the games', async ({ context, local }) => {
  await local.signIn(context, 'ana')
  // Ana is signed in but is neither of the two players, so she is refused, while the unknown id
  // below counts as a match that has ended.
  const { match_id } = await openMatch(local, 'ben', 'cleo')
  const stranger = await openGame(context, local, `?match=${match_id}`)
  await expect(stranger.getByText('Could not join match.')).toBeVisible()
  const late = await openGame(context, local, '?match=long-gone')
  await expect(late.getByText('This match has ended. Returning to games…')).toBeVisible()
  await late.waitForURL('**/games/')
})

test('a room of three: the code brings them together, the host alone starts', async ({ browser, local }) => {
  // Fixing the code and the seed beforehand lets the checks below name them exactly.
  await local.post('/local/rooms', { codes: ['AB12CD'], seeds: ['same'] })
  const [host, ben, cleo] = await Promise.all(
    ['ana', 'ben', 'cleo'].map(async nickname => {
      const context = await browser.newContext()
      await local.signIn(context, nickname)
      return openGame(context, local)
    }),
  )
  const room = await host!.evaluate(() => window.MultiplayerRoom!.create('snake'))
  expect(room).toMatchObject({ room_code: 'AB12CD', max_players: 8 })
  // Small letters and spaces around the code must still lead into room AB12CD.
  for (const page of [ben!, cleo!]) await page.evaluate(() => window.MultiplayerRoom!.join(' ab12cd '))

  // The error is caught inside the page and returned as its message. Should the start succeed,
  // another value comes back and the comparison fails.
  const refused = ben!.evaluate(
    id => window.MultiplayerRoom!.start(id).catch(error => error.message),
    room.room_id,
  )
  expect(await refused).toBe('Only the host can start')

  // Everybody hears the host's word, with the host's id on it.
  const heard = [ben!, cleo!].map(page =>
    page.evaluate(
      id =>
        new Promise(hear => {
          // The listener is set before the link joins, so no input can slip in between. Only the
          // first input counts, as a promise settles once.
          const link = window.MultiplayerRoom!.link(id)
          link.onPeerInput(event => hear([event.action, event.user_id, event.payload?.seed]))
          link.join()
        }),
      room.room_id,
    ),
  )
  await host!.evaluate(async id => {
    const link = window.MultiplayerRoom!.link(id)
    const present = new Set<unknown>()
    await new Promise<void>(everybody => {
      // The set ignores a user who joins twice: two different ids are needed before the host goes
      // on. Starting earlier could send the word while one of the guests isn't listening yet.
      link.onPeerJoined(({ user_id }) => present.add(user_id).size === 2 && everybody())
      link.join()
    })
    const { seed } = await window.MultiplayerRoom!.start(id)
    link.sendInput('room_start', { seed })
  }, room.room_id)
  expect(await Promise.all(heard)).toEqual(Array(2).fill(['room_start', room.host_user_id, 'same']))
})
