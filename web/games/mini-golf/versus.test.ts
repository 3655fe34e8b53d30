/*
 * Checks what a player learns of the opponent and what the opponent is sent. The first tests feed
 * messages straight to a rival; the later ones run a whole duel on a small page, with a fake
 * overlay and link in place of the real connection. Points are a hundred for each finished hole
 * less the strokes so far, which explains the bare numbers expected here. The mocks are shared by
 * the tests and reset before each.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { HOLES } from './course.ts'
import { makeRival, overlayScore } from './rival.ts'
import { makeRound, startRound } from './round.ts'
import { versus } from './versus.ts'

// biome-ignore lint/suspicious/noExplicitAny: events as the other page may send them
type Heard = Record<string, (event?: any) => void>
const nothing = () => {}

test('the opponent’s score tells holes and strokes, also beyond a hundred, and after a reload', () => {
  // Points alone are ambiguous: 97 is one hole with 3 strokes, but also two holes with 103. Hence
  // score and golf message are both heard before the strokes are compared.
  const rival = makeRival()
  const told: string[] = []
  const play = (scores: number[]) => {
    let total = 0
    scores.forEach((score, h) => {
      for (let s = 1; s <= score; s++) {
        rival.hearScore(overlayScore(h, total + s))
        rival.hearGolf({ h, s, x: 200, y: 300 })
        // Mismatches are gathered instead of thrown, so a failure lists each wrong stroke.
        if (rival.strokes !== total + s) told.push(`hole ${h + 1}: ${rival.strokes}, not ${total + s}`)
      }
      total += score
      rival.hearScore(overlayScore(h + 1, total))
    })
    return total
  }
  const total = play(HOLES.map(({ par }) => par + 4))
  expect(told).toEqual([])
  expect([rival.strokes, rival.pill]).toEqual([total, `${total} · H18`])
  // Zero points after a full round mean that the other side has begun anew, so counting has to
  // restart from nothing.
  rival.hearScore(0)
  play([3, 4])
  expect(told).toEqual([])
})

test.each([
  [1725, 75],
  [0, 162],
  ['x', 162],
  [1800, 18],
])('a final score of %s is shown as %i strokes', (final, strokes) => {
  const rival = makeRival()
  rival.hearFinish(final)
  // A late score must not replace the final one: 97 would otherwise show 3 strokes.
  rival.hearScore(97)
  expect(rival).toMatchObject({ finished: true, strokes })
})

test('a ghost stays on the course, whatever is sent', () => {
  // One rival hears the payloads in turn, so their order matters: the last row expects x still at
  // 80 because the row before put the ghost there on the same hole.
  const rival = makeRival()
  for (const [payload, ghost] of [
    [
      { h: 40, x: 'abc', y: 1e9, s: -1 },
      { h: 17, tx: 0, ty: 600 },
    ],
    [undefined, { h: 0, tx: 0, ty: 0 }],
    [
      { h: 2, x: 80.4, y: 90 },
      { h: 2, x: 80, tx: 80 },
    ],
    // It glides on the same hole only.
    [
      { h: 2, x: 180, y: 90 },
      { h: 2, x: 80, tx: 180 },
    ],
  ] as const) {
    rival.hearGolf(payload)
    expect(rival.ghost).toMatchObject(ghost)
  }
})

const overlay = { update: vi.fn(), finish: vi.fn() }
const sendInput = vi.fn()
let over: () => void
const abandon = vi.fn()
const start = vi.fn()

/** Ana's side of a duel: `hear.Score(…)` is what comes from the other page. */
function openDuel() {
  // The elements must exist before versus runs, which looks some of them up at once. It also
  // removes the bot's row and empties the template, so each duel needs a fresh page.
  document.body.innerHTML = `<button id="startBtn">START</button><p id="lobbySub"></p><template id="duelSub"></template>
    <i id="botRow"></i><p id="peerHud"><b id="peerName"></b><b id="peerInfo"></b></p><p id="floatLine"></p>
    <p id="goPeerRow"><b id="goPeerName"></b><b id="goPeerTotal"></b></p>`
  const handlers: [kind: string, handler: Heard[string]][] = []
  const hear: Heard = new Proxy(
    {},
    {
      // Without an event the handlers get an empty object, since they take it apart. A kind that
      // nobody listens to passes silently.
      get: (_, kind: string) => (event: object) => {
        for (const [heard, handler] of handlers) if (heard === kind) handler(event ?? {})
      },
    },
  )
  const link = new Proxy({ matchId: '7', sendInput } as Record<string, unknown>, {
    // Anything but matchId and sendInput counts as a subscription: onPeerScore is filed under
    // Score, onBlocked under Blocked.
    get: (own, name: string) =>
      own[name] ??
      ((handler: Heard[string]) => void handlers.push([name.replace(/^on(Peer)?/, ''), handler])),
  })
  window.MultiplayerOverlay = {
    isActive: () => true,
    getLink: () => link,
    dress: nothing,
    // Kept so that a test can end the match itself by calling over.
    onOver: (then: () => void) => (over = then),
    keep: nothing,
    isBothReady: () => false,
    isPeerJoined: () => true,
    readyUp: nothing,
    onBothReady: nothing,
    ...overlay,
  } as never
  const round = makeRound({
    rolled: nothing,
    holed: nothing,
    counted: nothing,
    holeBegan: nothing,
    bot: nothing,
    finished: nothing,
  })
  const duel = versus({ round, inLobby: () => round.phase === 'lobby', start, abandon })
  const text = (id: string) => document.getElementById(id)!.textContent
  return { hear, round, duel, text }
}

beforeEach(() => {
  vi.useFakeTimers()
  sessionStorage.clear()
  for (const each of [sendInput, abandon, start, ...Object.values(overlay)]) each.mockReset()
})
afterEach(() => {
  vi.useRealTimers()
  window.MultiplayerOverlay = undefined
})

test('who waits starts when the other one is seen playing; both hear of each other’s holes', () => {
  const { hear, round, duel, text } = openDuel()
  duel.session.pressStart()
  expect(text('startBtn')).toBe('WAITING FOR OPPONENT…')
  hear.Joined!({ display_name: 'Ben' })
  // A golf message is one of the first moves that versus names, so it starts the waiting side too.
  hear.Input!({ action: 'golf', payload: { h: 0, x: 200, y: 540, s: 1 } })
  expect(start).toHaveBeenCalledOnce()
  expect([text('startBtn'), text('peerName'), text('peerInfo')]).toEqual(['START', 'BEN', '1 · H1'])
  hear.Input!({ action: 'sink', payload: { h: 0, s: 1 } })
  expect(text('floatLine')).toBe('Ben sank hole 1 · 1 stroke')
  hear.Input!({ action: 'sink', payload: { h: 0, s: 6 } })
  expect(text('floatLine')).toBe('Ben maxed hole 1')

  // The mocked start begins no round, so it is begun here: one hole done in 2, one stroke on the
  // second, thus 100 - 3 = 97 points.
  startRound(round, { standing: { holeScores: [2], strokes: 1 } })
  duel.putted()
  duel.rolled()
  vi.advanceTimersByTime(130)
  duel.rolled()
  // Three calls, two messages: the putt is sent at once, the roll right after it falls within the
  // 125 ms limit, and the one 130 ms later gets through.
  expect(sendInput.mock.calls).toEqual(Array(2).fill(['golf', { h: 1, x: 80, y: 540, s: 1 }]))
  expect(overlay.update.mock.lastCall).toEqual([97, undefined])
})

test('who plays on without the other one gains on, until the match is over', () => {
  const { hear, round, duel } = openDuel()
  startRound(round, { standing: { holeScores: [2, 3], strokes: 0 } })
  hear.Disconnected!()
  // The score has to be in the round before holed is called, which only reads it: 300 - (2 + 3 +
  // 3) = 292.
  round.holeScores.push(3)
  duel.holed(3)
  expect(overlay.update.mock.lastCall).toEqual([292, undefined])
  over()
  expect(abandon).toHaveBeenCalledTimes(1)
  // And so it is for the one who was away.
  hear.Blocked!({ reason: 'match_expired' })
  // The mocked abandon leaves the round in play, so the expired match calls it a second time.
  expect(abandon).toHaveBeenCalledTimes(2)
})
