import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeRng } from '../kit/random.ts'
import { type Battle, makeBattle, seenX } from './battle.ts'
import { botPlay } from './bot.ts'
import { driveTank, HP_MAX } from './tank.ts'
import { beginTurn, shotsFired, step } from './turns.ts'
import { versus } from './versus.ts'

// Vitest lifts this above the imports, so versus.ts already gets the empty drawHills.
vi.mock('./hills.ts', () => ({ drawHills: () => [] }))

// Delays, hellos and the wait for an opponent all run on timers, which move only when run advances
// them. The elements are those that versus looks up by id.
beforeEach(() => {
  vi.useFakeTimers()
  document.body.innerHTML =
    '<button id="startBtn"></button><p id="lobbySub"></p><div id="difficultyRow"></div><template id="duelSub"></template>'
})
afterEach(() => {
  vi.useRealTimers()
  // The ids 5 and 9 come back in the next test, which would otherwise resume this match.
  kept.clear()
  localStorage.clear()
  window.MultiplayerOverlay = undefined
})

// biome-ignore lint/suspicious/noExplicitAny: events as the other page may send them
type Heard = Record<string, (event: any) => void>
/** What each page has kept for the one after it. */
const kept = new Map<number, unknown>()
interface Wire {
  other?: Heard
  isLost: (action: string) => boolean
  /** Milliseconds. */
  delay: number
}

/** One of two pages; `random` is its player's hand. */
function page(id: number, random: () => number, wire: Wire) {
  const hear: Heard = {}
  // Cuts off "onPeer", so that onPeerInput is heard as Input. A second handler for the same name
  // runs after the first instead of replacing it.
  const on = (name: string) => (handler: Heard[string]) => {
    const first = hear[name]
    hear[name] = event => {
      first?.(event)
      handler(event)
    }
  }
  // Loss is decided when sending, but the receiver is looked up on arrival, so a wire can be led
  // to another page in the meantime. The trip through JSON drops undefined fields and shares no
  // objects between the pages.
  const tell = (kind: string, action: string, event: object) => {
    if (wire.isLost(action)) return
    const said = JSON.parse(JSON.stringify({ ...event, user_id: id }))
    setTimeout(() => wire.other?.[kind]?.(said), wire.delay)
  }
  // Any name that is neither a listener nor matchId becomes a function that sends its action and
  // payload as Input.
  const link = new Proxy({} as Record<string, unknown>, {
    get: (_, name: string) => {
      if (name.startsWith('on')) return on(name.slice(6))
      // Their storage is one here: each keeps its own match.
      if (name === 'matchId') return `m${id}`
      return (action: string, payload: unknown) => tell('Input', action, { action, payload })
    },
  })
  const own = {
    hear,
    battle: {} as Battle,
    inLobby: true,
    final: undefined as number | undefined,
    gaveUp: '',
  }
  window.MultiplayerOverlay = {
    isActive: () => true,
    getLink: () => link,
    dress: () => {},
    onOver: () => {},
    keep: (state: unknown) => kept.set(id, structuredClone(state)),
    kept: () => kept.get(id),
    update: () => {},
    finish(score: number) {
      own.final = score
      // Said again every two seconds, because a single message may get lost.
      const say = () => tell('Finish', 'finish', { final_score: score })
      say()
      setInterval(say, 2000)
    },
  } as never
  // The same seed on both pages gives them the same ground and luck; only the side differs. The
  // hook may name duel before its declaration, as it runs only once shots explode.
  const lay = (mirrored: boolean) => {
    own.battle = makeBattle(makeRng('m1:mp', 98765), mirrored, { exploded: () => duel.report() })
  }
  const duel = versus({
    battle: () => own.battle,
    inLobby: () => own.inLobby,
    start: () => {},
    elected(amFirst) {
      lay(!amFirst)
      beginTurn(own.battle, amFirst ? 'host' : 'rival')
      // Catches up after a reload: each known shot is fired and stepped through flight and pause
      // before the next. In a new match the list is empty and nothing happens.
      while (duel.playNext()) while (/flying|resolve/.test(own.battle.phase)) step(own.battle)
    },
    tick: () => {},
    end: () => {},
    giveUp(why) {
      own.inLobby = true
      own.gaveUp = why
    },
  })
  const memory = { powAdj: 0, angAdj: 0 }
  // own itself is extended, not copied, so tests see the battle and the final score that the
  // callbacks set later.
  return Object.assign(own, {
    duel,
    begin() {
      own.inLobby = false
      lay(false)
      // Until the election is settled nobody here may aim as host; elected then lays the battle
      // anew.
      own.battle.shooter = 'rival'
      duel.begin()
    },
    /** A sixtieth of a second; each player drives a little, then fires as a bot would. */
    frame() {
      const { battle } = own
      if (own.inLobby || own.final !== undefined) return
      if (battle.phase === 'ended') {
        // A match that has ended waits here until the opponent is known to have the last shot.
        if (duel.isAgreed) duel.finish()
        return
      }
      duel.playNext()
      // Each page sees itself as host, so this is true only in its own turn.
      if (battle.phase === 'aiming' && battle.shooter === 'host' && duel.mpReady && battle.steps > 40) {
        const { host, rival } = battle.tanks
        const ticks = Math.floor(30 * random())
        for (let n = 0; n < ticks; n++) driveTank(battle.terrain, host, rival, random() < 0.5 ? -1 : 1)
        botPlay(battle, 'host', 'normal', memory, random)
        duel.fire()
      }
      step(battle)
    },
  })
}
type Page = ReturnType<typeof page>

function two(seed: string) {
  // Each wire belongs to the page that sends through it, and its other is what the opposite page
  // hears.
  const wires: [Wire, Wire] = [
    { isLost: () => false, delay: 30 },
    { isLost: () => false, delay: 30 },
  ]
  const pages = [page(5, makeRng(`${seed}a`), wires[0]), page(9, makeRng(`${seed}b`), wires[1])] as const
  wires[0].other = pages[1].hear
  wires[1].other = pages[0].hear
  return { pages, wires }
}
/** The second page draws fewer pictures now and then. */
function run([one, other]: readonly [Page, Page], seconds: number, isOver = () => false) {
  for (let frame = 0; frame < 60 * seconds && !isOver(); frame++) {
    vi.advanceTimersByTime(1000 / 60)
    one.frame()
    // Out of 90 frames it misses 21, makes up for them with 22 at once and then keeps pace: 22 +
    // 68 = 90.
    if (frame % 90 > 20) for (let n = 0; n < (frame % 90 === 21 ? 22 : 1); n++) other.frame()
  }
}
const areBothDone =
  ([one, other]: readonly [Page, Page]) =>
  () =>
    one.final !== undefined && other.final !== undefined

/** Everything that decides a match, as somebody sees it who stands on neither side. Each knows their own fuel only. */
function standing({ battle }: Page) {
  const { host, rival } = battle.tanks
  // The two pages name the tanks the other way round. Ordering them by side makes the results
  // comparable, and the spread leaves the battle itself untouched.
  const [left, right] = (battle.mirrored ? [rival, host] : [host, rival]).map(tank => ({ ...tank, fuel: 0 }))
  const { wind, drops, terrain } = battle
  return { left, right, wind, drops, shots: shotsFired(battle), craters: terrain.craters }
}

test('two pages tell each other their shots only, lose many of them, and hold the same battle to the last digit', () => {
  for (const seed of ['1', '2', '3', '4', '5', '6']) {
    const { pages, wires } = two(seed)
    const luck = makeRng(seed)
    // tell asks the wire anew for each message, so the loss takes effect although the pages exist
    // already.
    for (const wire of wires) wire.isLost = () => luck() < 0.3
    pages[0].begin()
    run(pages, 3)
    // Three seconds late: until then this page hears hellos in its lobby and notes the number
    // without answering.
    pages[1].begin()
    run(pages, 400, areBothDone(pages))

    const [ana, ben] = pages
    expect(ana.battle.mirrored).toBe(!ben.battle.mirrored)
    expect(standing(ana)).toEqual(standing(ben))
    expect(shotsFired(ana.battle)).toBeGreaterThan(3)
    // Ben's own tank is the rival in Ana's battle, so her page alone gives both scores.
    expect([ana.final, ben.final]).toEqual([ana.battle.tanks.host.hp, ana.battle.tanks.rival.hp])
    kept.clear()
  }
})

test('who reloads the page goes on where the match stands', () => {
  const { pages, wires } = two('reload')
  for (const each of pages) each.begin()
  run(pages, 30)
  const [ana, ben] = pages
  const before = standing(ana)
  expect(before.shots).toBeGreaterThan(3)

  // A shot may have been heard but not yet fired. Cutting the list to those fired lets the count
  // after the replay be compared exactly.
  kept.set(5, { ...Object(kept.get(5)), said: Object(kept.get(5)).said.slice(0, before.shots) })
  const again = page(5, makeRng('again'), wires[0])
  // From here on Ben's messages reach the new page.
  wires[1].other = again.hear
  again.begin()
  expect(standing(again).shots).toBe(before.shots)
  run([again, ben], 400, areBothDone([again, ben]))
  expect(standing(again)).toEqual(standing(ben))
})

test('a shot that the other page never got counts on neither', () => {
  const { pages, wires } = two('gone')
  const [ana, ben] = pages
  for (const each of pages) each.begin()
  // Enough for the election, but fewer than the 40 steps after which frame would fire by itself.
  run(pages, 0.4)
  // The page that begins is the one that is not mirrored.
  const first = ana.battle.mirrored ? 1 : 0
  const shooter = pages[first]!
  wires[first]!.isLost = () => true
  // It would hurt the shooter alone.
  Object.assign(shooter.battle.tanks.host, { angle: Math.PI / 2, power: 6 })
  shooter.battle.wind = 0
  shooter.duel.fire()
  run(pages, 30)
  expect(shooter.battle.phase).not.toBe('ended')
  // Set by hand, since the shooter would wait for an answer that can't come.
  shooter.battle.phase = 'ended'
  expect(shooter.duel.isAgreed).toBe(false)
  shooter.duel.finish()
  // The damage was never agreed on, so the score is still full health.
  expect([shooter.final, shotsFired((first ? ana : ben).battle)]).toEqual([HP_MAX, 0])
})

test('nobody comes: back to the start after 25 seconds, and it works once more', () => {
  const { pages } = two('alone')
  const [ana, ben] = pages
  ana.begin()
  run(pages, 26)
  expect([ana.inLobby, ana.gaveUp]).toEqual([true, "Opponent hasn't joined — try again in a moment"])
  // Ben has already heard Ana's number in his lobby, so his side is settled as soon as he begins.
  ben.begin()
  ana.begin()
  run(pages, 6)
  expect([ana.duel.mpReady, ben.duel.mpReady]).toEqual([true, true])
  expect(standing(ana)).toEqual(standing(ben))
})

test('what the opponent says is read within its bounds, and only in their turn', () => {
  const { pages } = two('raw')
  const [ana, ben] = pages
  for (const each of pages) each.begin()
  run(pages, 0.4)
  const waiting = ana.battle.mirrored ? ana : ben
  const say = (page: Page, payload: unknown) => page.hear.Input!({ action: 'art_shot', payload, user_id: 1 })
  const shooting = waiting === ana ? ben : ana
  // Refused, because shot 0 belongs to this page's own player.
  say(shooting, { weapon: 'shell', angle: 1, power: 9, n: 0 })
  expect(shooting.duel.playNext()).toBe(false)

  const x = waiting.battle.tanks.rival.x
  say(waiting, {
    weapon: 'nuke',
    angle: 'x',
    power: 1e9,
    wind: -99,
    steps: 1e12,
    nextWind: null,
    nextDrop: { x: 'far', kind: 'bomb' },
  })
  waiting.duel.playNext()
  const { rival } = waiting.battle.tanks
  expect({ ...rival, x: seenX(waiting.battle, rival.x) }).toMatchObject({
    x: seenX(waiting.battle, x),
    weapon: 'shell',
    power: 24,
    angle: 0.75 * Math.PI,
  })
  expect(waiting.battle.pendingTurn).toMatchObject({ drop: undefined })
  // pendingTurn is still there, as no step has run since the shot. Math.abs is needed because toBe
  // tells -0 from 0.
  expect(Math.abs(waiting.battle.pendingTurn!.wind)).toBe(0)
})
