/*
 * Checks the rules of a match on a simulated clock, without a page or real timers. `begin` makes a
 * match whose random draws are fixed, and its `wait` and `tap` drive it to exact milliseconds, so
 * expected times follow from the waits in match.ts. Further tests feed single draws to `drawType`,
 * play whole matches with seeded random taps and compare the titles given for a final score.
 */
import { expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { advance } from '../taps/clock.ts'
import { awardsOf } from './awards.ts'
import { closeResult, drawType, hearScore, hold, type Match, newMatch, resume, tap } from './match.ts'

/** Draws for a round: its type, then its wait; 0 is the shortest wait and the first word. */
const DRAWS = { go: 0.9, fakeout: 0.1, double: 0.2, countdown: 0.3 }
/**
 * The first draw picks the type of round 1; once the list is empty each draw is 0. A second round
 * is therefore a fake-out unless `next` sets another draw before it begins.
 */
function begin(type: keyof typeof DRAWS, targetWins = 4) {
  let draws = [DRAWS[type]]
  const match = newMatch({ targetWins, fakeoutsEnabled: true }, 0, () => draws.shift() ?? 0)
  const duel = {
    match,
    now: 0,
    /** Lets time pass, millisecond by millisecond. */
    wait(ms: number) {
      // Steps of one millisecond let no due time be skipped, even when one wait spans several
      // timers.
      for (const end = duel.now + ms; duel.now < end; ) advance(match, ++duel.now)
      return duel
    },
    tap(side: 'p1' | 'p2') {
      // This is the imported `tap`: a method's name is not in scope inside its own body.
      tap(match, side, duel.now)
      return duel
    },
    next(kind: keyof typeof DRAWS) {
      draws = [DRAWS[kind]]
    },
  }
  // The first round begins after 600 ms.
  return duel.wait(600)
}
const score = ({ scoreP1, scoreP2 }: Match) => [scoreP1, scoreP2]

test('the quicker tap wins; what the slower one does afterwards counts for nothing', () => {
  // The rest copy's `now` stays at 600, but its methods still move the original duel, so read the
  // time only through them.
  const { match, ...duel } = begin('go')
  duel.wait(1200)
  expect(match.signal).toMatchObject({ text: 'GO!', tone: 'green' })
  duel.wait(287).tap('p2').wait(100).tap('p1')
  expect(match.outcome).toEqual({ winner: 'p2', reason: 'go', time: 287 })
  expect([score(match), match.faulStarts.p1, match.reactionTimes]).toEqual([[0, 1], 0, { p1: [], p2: [287] }])
  duel.wait(400)
  expect(match.phase).toBe('result')
  duel.wait(2999)
  expect(match.phase).toBe('result')
  // The result closes itself after 3000 ms and the next round starts 250 ms later.
  duel.wait(1 + 250)
  expect([match.phase, match.roundNum]).toEqual(['waiting', 2])
})

test.each(['go', 'countdown'] as const)(
  'a tap before the signal of a %s round loses it, and no signal comes',
  type => {
    const duel = begin(type)
    duel.wait(1000).tap('p1')
    expect(duel.match.outcome).toEqual({ winner: 'p2', reason: 'faul', loser: 'p1' })
    duel.match.cues = []
    // The next round would begin 500 + 3000 + 250 ms after the tap, so any cue within these 3000
    // ms could only come from the lost round.
    duel.wait(3000)
    expect([duel.match.cues, duel.match.signal]).toEqual([[], undefined])
  },
)

test('both want to see the next round: the second of their taps is no faul start', () => {
  const duel = begin('go')
  duel
    .wait(1300)
    .tap('p1')
    .wait(500 + 1000)
  closeResult(duel.match, duel.now)
  // Round 2 has been waiting for 250 ms by now, but taps are ignored until 600 ms after the close.
  duel.wait(500).tap('p2')
  expect([duel.match.phase, score(duel.match)]).toEqual(['waiting', [1, 0]])
  // Exactly 600 ms after the close taps count again, so this one is a faul start and gives p1 the
  // second point.
  duel.wait(100).tap('p2')
  expect(score(duel.match)).toEqual([2, 0])
})

test('a countdown takes 2.7 s', () => {
  const duel = begin('countdown')
  // The first wait of 0 reads the "3" that stands there as soon as the round begins.
  const shown = [0, 900, 900, 900].map(ms => duel.wait(ms).match.signal?.text)
  expect(shown).toEqual(['3', '2', '1', 'GO!'])
  expect(duel.wait(200).tap('p1').match.outcome).toMatchObject({ winner: 'p1', reason: 'go', time: 200 })
})

test('who taps a fake-out loses; who does not has dodged it, and the real signal comes', () => {
  // The fake signal is watched for 2500 ms, so this tap falls into its last millisecond.
  const fell = begin('fakeout')
    .wait(1200 + 2499)
    .tap('p1')
  expect(fell.match.outcome).toEqual({ winner: 'p2', reason: 'fakeout', loser: 'p1' })
  expect(fell.match.fakeoutsDodged).toEqual({ p1: 0, p2: 1 })

  const { match, ...duel } = begin('fakeout')
  duel.wait(1200 + 2500)
  expect([match.signal?.text, match.fakeoutsDodged]).toEqual(['GOOD EYE!', { p1: 1, p2: 1 }])
  duel.wait(900)
  expect(match.signal).toBeUndefined()
  // 900 ms of praise and the shortest wait of 800 ms pass before the real signal; the time counts
  // from that one.
  duel.wait(800).wait(300).tap('p1')
  expect(match.outcome).toEqual({ winner: 'p1', reason: 'go', time: 300 })

  // While the praise is shown the round is waiting again, so a tap there is a faul start and no
  // longer a fake-out.
  const early = begin('fakeout').wait(1200 + 2500 + 100)
  expect(early.tap('p2').match.outcome).toMatchObject({ winner: 'p1', reason: 'faul' })
})

test.each([
  ['before its second signal', 150, 250],
  ['after it', 700, 300],
])('the second tap of a double wins %s', (_, ms, time) => {
  // The first tap comes 100 ms after the signal, and the second signal is due 400 ms after that
  // tap. Tapping again after 150 ms gives 100 + 150 = 250 from the first signal; after 700 ms it
  // gives 700 - 400 = 300 from the second.
  const duel = begin('double')
    .wait(1200 + 100)
    .tap('p1')
  expect(duel.match.signal?.text).toBe('ONE...')
  duel.wait(ms).tap('p1')
  expect(duel.match.outcome).toEqual({ winner: 'p1', reason: 'double', time })
  expect(duel.wait(499).match.signal).toBeUndefined()
})

// Draws below 0.15 turn into go rounds, so doubles and countdowns keep their shares of 10 and 7 in
// 100.
test('without fake-outs their draws are go rounds', () => {
  const types = [0, 0.149, 0.15, 0.249, 0.25, 0.319, 0.32, 0.99]
  expect(types.map(r => drawType(r, true)).join()).toBe(
    'fakeout,fakeout,double,double,countdown,countdown,go,go',
  )
  expect(types.map(r => drawType(r, false)).join()).toBe('go,go,double,double,countdown,countdown,go,go')
})

test('an opponent on another phone who reaches the target ends the match at once', () => {
  const duel = begin('go')
  hearScore(duel.match, 3)
  expect(duel.match.phase).toBe('waiting')
  hearScore(duel.match, 4)
  // Ending the match has just pushed its own cue; clearing it shows that nothing follows.
  duel.match.cues = []
  duel.wait(9000).tap('p1')
  expect([duel.match.phase, duel.match.cues, score(duel.match)]).toEqual(['over', [], [0, 4]])
})

test('a round that was covered begins anew, and no tap of the meantime counts', () => {
  const duel = begin('go').wait(1300)
  hold(duel.match)
  duel.wait(60_000).tap('p1')
  expect(score(duel.match)).toEqual([0, 0])
  // Beginning anew draws a type again, and the used-up list would give a fake-out. The round
  // number stays 1 because `resume` does not count a new round.
  duel.next('go')
  resume(duel.match, duel.now)
  duel.wait(1200 + 210).tap('p1')
  expect([duel.match.outcome?.time, duel.match.roundNum]).toEqual([210, 1])
})

test('whatever two people tap, a match ends with one who reached the target', () => {
  for (let seed = 1; seed <= 30; seed++) {
    const random = mulberry32(seed)
    // Targets run from 2 to 7, the whole allowed range, and odd seeds have fake-outs. Taps and
    // match share one seeded source, so a failing seed fails again in the same way.
    const match = newMatch({ targetWins: 2 + (seed % 6), fakeoutsEnabled: seed % 2 > 0 }, 0, random)
    for (let now = 0; match.phase !== 'over' && now < 1e6; now += 16) {
      advance(match, now)
      if (random() < 0.01) tap(match, random() < 0.5 ? 'p1' : 'p2', now)
      if (random() < 0.01) closeResult(match, now)
    }
    expect(match.phase).toBe('over')
    // Equal, not just at least: no point may be added once the target is reached.
    expect(Math.max(...score(match))).toBe(match.targetWins)
    expect(match.roundHistory.length).toBe(match.scoreP1 + match.scoreP2)
  }
})

const titles = (change: Partial<Match>) =>
  awardsOf(
    { ...newMatch({ targetWins: 4, fakeoutsEnabled: true }, 0), ...change },
    { p1: 'ANA', p2: 'BEN' },
  ).map(({ title, line }) => `${title}: ${line}`)

test('titles', () => {
  expect(titles({ scoreP1: 4, scoreP2: 2 })).toEqual(['Match Winner: ANA — 4 rounds won'])
  expect(titles({ scoreP1: 4, scoreP2: 1 })).toContain('Dominator: ANA — 4-1 landslide')
  expect(titles({ targetWins: 2, scoreP1: 1, scoreP2: 2 })).toContain('Dominator: BEN — 1-2 landslide')
  // Equal bests go to p1: both have a 300 ms tap and two dodges. The averages differ, 400 against
  // 460.
  expect(
    titles({
      scoreP1: 2,
      scoreP2: 4,
      reactionTimes: { p1: [300, 500], p2: [300, 620] },
      fakeoutsDodged: { p1: 2, p2: 2 },
      faulStarts: { p1: 1, p2: 3 },
    }),
  ).toEqual([
    'Match Winner: BEN — 4 rounds won',
    'Lightning Reflexes: ANA — 0.300s fastest tap',
    'Mind Reader: ANA — 2 fake-outs dodged',
    'Trigger Happy: BEN — 3 faul starts',
    'Consistent Speed: ANA — avg 0.400s',
  ])
})
