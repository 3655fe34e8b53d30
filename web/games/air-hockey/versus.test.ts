/*
 * Plays air hockey matches between two simulated pages in one process, with lost messages, a cut
 * connection, a reload and missing ids. Each `page` joins a real game and a real `versus` to a
 * fake link, and what it sends calls the handlers of `other` at once, unless `isLost` says no.
 * `open` lets both begin and returns `run`, which moves the fake clock and then plays one frame on
 * each page. The last tests feed paddle places and snapshots in directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { beginMatch, MATCH_DURATION_SEC, makeGame, passTime } from './game.ts'
import { freshMirror, guestPuckAdvance, takeSnapshot } from './guest.ts'
import { versus } from './versus.ts'

vi.mock('./stacks.ts', () => ({ drawStacks: () => [] }))

beforeEach(() => {
  // Silence, pacing and last words are measured by clock and timers, so time has to move only when
  // a test advances it.
  vi.useFakeTimers()
  kept.clear()
  document.body.innerHTML =
    '<button id="startBtn"></button><p id="lobbySub"></p><template id="duelSub"></template>'
})
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
  window.MultiplayerOverlay = undefined
})

// biome-ignore lint/suspicious/noExplicitAny: events as the other page may send them
type Heard = Record<string, (event: any) => void>
/** What each page has kept for the one after it. */
const kept = new Map<number, unknown>()
type Message = (action: string) => boolean

/** One of two pages. What it says reaches `other`, unless it gets lost. */
function page(id: number) {
  const hear: Heard = {}
  const on = (name: string) => (handler: Heard[string]) => {
    const first = hear[name]
    hear[name] = event => {
      first?.(event)
      handler(event)
    }
  }
  const own = {
    id,
    hear,
    other: undefined as unknown as typeof hear,
    isLost: (() => false) as Message,
    isCutOff: false,
    final: undefined as number | undefined,
  }
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) => {
      if (name.startsWith('on')) return on(name.slice(6))
      if (name === 'matchId') return 'm1'
      return (action: string, payload: unknown) => {
        const event = structuredClone({ action, payload, user_id: id })
        if (!own.isLost(action)) act(own.other, 'Input', event)
      }
    },
  })
  window.MultiplayerOverlay = {
    isActive: () => true,
    getLink: () => link,
    dress: () => {},
    onOver: () => {},
    isCutOff: () => own.isCutOff,
    keep: (state: unknown) => kept.set(id, state),
    kept: () => kept.get(id),
    update: () => {},
    showScores: () => {},
    finish(score: number) {
      own.final = score
      if (!own.isLost('finish')) act(own.other, 'Finish', { final_score: score })
    },
  } as never
  const game = makeGame({ goal: () => duel.tellGoal() }, () => 0.5)
  // Several paths can end a match, so a second call does nothing. `settle` comes before `finish`
  // because it may put back the agreed score, which `finish` then reports.
  function end() {
    if (!game.running) return
    game.running = false
    duel.settle()
    duel.finish()
  }
  const nothing = () => {}
  const duel = versus({
    game,
    inLobby: () => false,
    start: nothing,
    end,
    recoloured: nothing,
    scored: nothing,
  })
  return Object.assign(own, {
    game,
    duel,
    begin() {
      beginMatch(game, game.now)
      duel.begin()
    },
    frame() {
      if (!game.running) return
      duel.moveRival(1)
      if (!duel.waitsFor) {
        passTime(game, 1000 / 60)
        duel.movePuck(1)
      }
      // Runs while waiting, too, so that a guest without a puck still shows the host that it is
      // there.
      duel.report()
      if (duel.isDecided) end()
    },
  })
}
const act = (hear: Heard, kind: string, event: unknown) => hear[kind]?.(event)

/** Each page reads its own id from its token. */
function meet(one: ReturnType<typeof page>, other: ReturnType<typeof page>, withIds = true) {
  ;[one.other, other.other] = [other.hear, one.hear]
  for (const [each, them] of [
    [one, other],
    [other, one],
  ] as const) {
    // Both pages share one localStorage, so the right token goes in just before `elect` reads it.
    signIn(each.id)
    act(each.hear, 'Joined', withIds ? { user_id: them.id } : {})
  }
}
const signIn = (uid: number) => localStorage.setItem('jwt', `a.${btoa(JSON.stringify({ uid }))}.c`)

function open() {
  const [ana, ben] = [page(5), page(9)]
  meet(ana, ben)
  ana.begin()
  ben.begin()
  const run = (seconds: number) => {
    for (let frame = 0; frame < 60 * seconds; frame++) {
      vi.advanceTimersByTime(1000 / 60)
      ana.frame()
      ben.frame()
    }
  }
  return { ana, ben, run }
}
const standing = ({ game }: ReturnType<typeof page>) => `${game.scoreHost}:${game.scoreRival}`

test('the lower id counts for both, and what gets lost comes again', () => {
  const { ana, ben, run } = open()
  expect([ana.duel.isGuest, ben.duel.isGuest]).toEqual([false, true])
  ana.isLost = action => action === 'ah_score'
  Object.assign(ana.game, { paused: false })
  Object.assign(ana.game.puck, { x: 210, y: 30, vy: -10 })
  run(0.2)
  expect([standing(ana), standing(ben)]).toEqual(['1:0', '0:0'])
  ana.isLost = () => false
  // The score is said again every SCORE_MS, and the guest swaps the sides: the host's 1:0 is its
  // 0:1.
  run(1)
  expect(standing(ben)).toBe('0:1')
})

test('both end with the same result, although the last goal and the end got lost at first', () => {
  const { ana, ben, run } = open()
  run(88)
  ana.isLost = action => action === 'ah_score' || action === 'finish'
  ana.game.scoreRival = 2
  // This passes the end at 90 seconds. The host finishes; the guest waits up to LAST_WORD_MS for a
  // final score.
  run(2.1)
  expect([ana.final, ben.final]).toEqual([0, undefined])
  ana.isLost = () => false
  act(ben.hear, 'Finish', { final_score: 0 })
  // The host's interval repeats h 0 and r 2, which the guest reads as 2:0. It then ends at once,
  // since the host has finished.
  run(1.1)
  expect([standing(ben), ben.final]).toEqual(['2:0', 2])
})

test('nobody scores, and no time passes, while the host has no connection', () => {
  const { ana, ben, run } = open()
  run(80)
  ana.isCutOff = true
  ana.isLost = ben.isLost = () => true
  Object.assign(ana.game, { paused: false })
  Object.assign(ana.game.puck, { x: 210, y: 60, vy: -10 })
  // Longer than the ten seconds left, yet neither clock runs out: the host stops at once, the
  // guest after AWAY_MS.
  run(15)
  expect([ana.duel.waitsFor, ben.duel.waitsFor]).toEqual(['connection', 'opponent'])
  expect([standing(ana), ana.final, ben.final]).toEqual(['0:0', undefined, undefined])
  ana.isCutOff = false
  ana.isLost = ben.isLost = () => false
  run(2)
  expect([standing(ana), standing(ben)]).toEqual(['1:0', '0:1'])
  expect(ben.game.timeLeft).toBeCloseTo(8, 0)
  run(9)
  expect([ana.final, ben.final]).toEqual([1, 0])
})

test('goals that nobody heard of don’t count when the other one stays away', () => {
  const { ana, ben, run } = open()
  run(80)
  ana.isLost = ben.isLost = () => true
  // `isDecided` looks at the agreed score, still 0:0, so these goals don't end the match. When
  // time is up after ten seconds of silence, `settle` puts 0:0 back.
  ana.game.scoreHost = 7
  run(9)
  expect(ana.final).toBeUndefined()
  run(4)
  expect(ana.final).toBe(0)
})

test('who loads the page anew goes on where the match stands', () => {
  const { ana, ben, run } = open()
  run(10)
  ana.game.scoreHost = 3
  // Stores the standing under id 5 and sends it; on hearing it, the other page stores its own
  // under id 9.
  ana.duel.tellGoal()
  const again = page(5)
  meet(again, ben)
  again.begin()
  expect(standing(again)).toBe('3:0')
  expect(again.game.timeLeft).toBeCloseTo(80, 0)
  // A guest, too, whose host may have gone by then.
  const guest = page(9)
  meet(again, guest)
  guest.begin()
  expect(standing(guest)).toBe('0:3')
})

test('without ids the first puck that is heard decides who moves it', () => {
  const [ana, ben] = [page(5), page(9)]
  meet(ana, ben, false)
  ana.begin()
  ben.begin()
  expect([ana.duel.isGuest, ben.duel.isGuest]).toEqual([false, false])
  vi.advanceTimersByTime(50)
  // It is the receiver that elects: during one page's frame the other one reads the token.
  signIn(9)
  ana.frame()
  signIn(5)
  ben.frame()
  expect([ana.duel.isGuest, ben.duel.isGuest]).toEqual([false, true])
})

// The opponent reports in its own view, so y is turned round: 800 becomes 100. Then the place is
// held inside the rival half (x 9 becomes 38, y 500 becomes 412), and unusable numbers leave the
// paddle where it is.
test.each([
  [
    { x: 200, y: 800 },
    { x: 200, y: 100 },
  ],
  [
    { x: 9.9, y: 400 },
    { x: 38, y: 412 },
  ],
  [
    { x: 'NaN', y: null },
    { x: 300, y: 120 },
  ],
])('a paddle that is reported at %o', (payload, place) => {
  const { ana, run } = open()
  ana.game.running = true
  act(ana.hear, 'Input', { action: 'ah_paddle', payload })
  for (let frame = 0; frame < 40; frame++) ana.duel.moveRival(1)
  expect(ana.game.rivalPaddle.x).toBeCloseTo(place.x)
  expect(ana.game.rivalPaddle.y).toBeCloseTo(place.y)
  run(0)
})

const at = { x: 300, y: 900 - 450, vx: 0, vy: 0, paused: false, t: 45.5 }
// Each row gives the sent values, the grace in milliseconds, and y after the snapshot and after
// one step. A sent 350 means 550 here: 100 away from 450, of which the first step covers 35. A
// sent 290 means 610, too far to blend.
test.each([
  ['is blended in', { y: 350 }, 0, [450, 485]],
  ['jumps when it is far off', { y: 290 }, 0, [610, 610]],
  ['is left alone right after an own hit', { y: 350 }, 50, [450, 450]],
  ['jumps to the middle for a pause, also then', { y: 350, paused: true }, 50, [550, 550]],
])('a guest’s puck %s', (_, sent, grace, [first, next]) => {
  const game = makeGame()
  beginMatch(game, 0)
  game.paused = false
  const mirror = { ...freshMirror(), predictGraceUntil: 1000 + grace }
  takeSnapshot(game, mirror, { ...at, ...sent }, 1000)
  expect(game.puck.y).toBe(first)
  guestPuckAdvance({ ...game, puck: Object.assign(game.puck, { vx: 0, vy: 0 }) }, mirror, 1, 1000)
  expect(game.puck.y).toBeCloseTo(next!)
  if (!grace) expect(Math.ceil(MATCH_DURATION_SEC - (1000 - game.startedAt) / 1000)).toBe(46)
})

test('numbers that no page of ours sends leave the table whole', () => {
  const game = makeGame()
  beginMatch(game, 0)
  for (const odd of [undefined, null, 'x', Number.NaN, Infinity, {}, -1e99])
    takeSnapshot(game, freshMirror(), { x: odd, y: odd, vx: odd, vy: odd, t: odd }, 1000)
  const { x, y, vx, vy } = game.puck
  // NaN and Infinity fail this comparison as well, so it also checks that the numbers stay finite.
  for (const value of [x, y, vx, vy, game.startedAt]) expect(Math.abs(value)).toBeLessThan(1e5)
})
