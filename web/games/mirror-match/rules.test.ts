/*
 * Checks the game's pure rules: how alike two expressions are, what is said about a score, which
 * challenges are drawn, which face belongs to whom, and how the lamps climb. Nothing here needs a
 * camera or the face library, since expressions and faces are given as plain numbers.
 */
import { expect, test } from 'vitest'
import type { FaceExpressions } from '#core/globals/faces.ts'
import { mulberry32 } from '../kit/random.ts'
import { bulbPairs, litPairs } from './bulbs.ts'
import { CHALLENGES, drawChallenges } from './challenges.ts'
import { assignFaces, isSameFace } from './sides.ts'
import { average, computeSimilarity } from './similarity.ts'
import { titleOf, verdictOf } from './verdicts.ts'

type Shown = Partial<FaceExpressions>

// The tie, traced: the expressions differ by 0.4 in sum, so closeness is 0.8; intensities 0.7 and
// 0.5 match by 0.8; both moods count as happy. That weighs 0.44 + 0.16 + 0.25 = 0.85, and the
// bonus of 0.072 makes it 92.
test.each<[string, Shown, Shown, total: number, shares: number[]]>([
  ['opposites', { happy: 1 }, { surprised: 1 }, 38, [0, 100, 30]],
  ['a smile and no expression', { neutral: 1 }, { happy: 1 }, 14, [0, 0, 30]],
  ['a tie goes to the smile', { happy: 0.7, neutral: 0.3 }, { happy: 0.5, neutral: 0.5 }, 92, [80, 80, 100]],
  ['another mood', { happy: 0.6, neutral: 0.4 }, { happy: 0.4, neutral: 0.6 }, 74, [80, 80, 30]],
  ['twins', { sad: 0.9, angry: 0.1 }, { sad: 0.9, angry: 0.1 }, 100, [100, 100, 100]],
  ['twins without an expression', { neutral: 1 }, { neutral: 1 }, 100, [100, 100, 100]],
])('how alike: %s', (_, a, b, total, [expr, intensity, mood]) => {
  const result = { total, breakdown: { expr, intensity, mood }, missing: false }
  // Both orders must agree, as neither player is the model for the other.
  expect([computeSimilarity(a, b), computeSimilarity(b, a)]).toEqual([result, result])
})

test('nobody is like somebody who was not found', () => {
  for (const pair of [[null, { happy: 1 }], [{ happy: 1 }, undefined], []])
    expect(computeSimilarity(...(pair as [Shown?, Shown?]))).toMatchObject({ total: 0, missing: true })
})

test('the words for a score, at its edges', () => {
  expect([90, 89, 25, 24].map(total => verdictOf(total).text)).toEqual([
    'Literal twins!',
    'Almost identical!',
    'Totally different energy',
    'Were you even playing the same game?',
  ])
  // The sums are 401 and 322, so the averages 80.2 and 64.4 round down to 80 and 64. The second
  // stays just below the title that begins at 65.
  const scores = [
    [100, 100, 100, 100, 1],
    [65, 64, 64, 64, 65],
  ]
  expect(scores.map(average).map(score => [score, titleOf(score).text])).toEqual([
    [80, 'SOULMATES!'],
    [64, 'Good Chemistry!'],
  ])
})

test('a game has five different challenges, and each of them comes up', () => {
  // A fixed seed makes the same hundred games in each run, so the check for every challenge can't
  // fail by chance.
  const random = mulberry32(5)
  const drawn = Array.from({ length: 100 }, () => drawChallenges(5, random))
  for (const game of drawn) expect(new Set(game).size).toBe(5)
  expect(new Set(drawn.map(([first]) => first)).size).toBe(CHALLENGES.length)
})

const face = (x: number, width = 200) => ({ x, width, expr: { happy: 0 } as FaceExpressions })

// Faces are 200 wide in a picture of 1280, so one that begins before 540 has its middle in the
// left half. Of two in one half, the later one in order from the left overwrites the other.
test.each([
  ['one on each side', [700, 100], [100, 700]],
  ['both far left: the right one of them', [100, 300], [300, undefined]],
  ['both far right: the right one of them', [700, 1000], [undefined, 1000]],
  ['heads together: the right one leans over the middle', [380, 560], [380, 560]],
  ['one alone, with an ear over the middle', [500], [500, undefined]],
  ['one alone, with an ear left of the middle', [600], [undefined, 600]],
  ['three: the one farthest right is a passer-by', [1100, 100, 700], [100, 700]],
  ['nobody', [], [undefined, undefined]],
])('who is who: %s', (_, seen, players) => {
  const { p1, p2 } = assignFaces(
    seen.map(x => face(x)),
    1280,
  )
  expect([p1?.x, p2?.x]).toEqual(players)
})

test('a head before the middle is not found a second time in the other half', () => {
  // It covers 580 to 880. The face from 640 to 880 shares 240 of its own 240 pixels with it, more
  // than half; the one from 900 shares none.
  const leaning = face(580, 300)
  expect(isSameFace(face(640, 240), leaning)).toBe(true)
  expect(isSameFace(face(900, 250), leaning)).toBe(false)
  expect(isSameFace(face(900), undefined)).toBe(false)
})

test('lamps climb on both sides of the frame and meet at its top', () => {
  const pairs = bulbPairs({ x: 10, y: 20, width: 360, height: 600, corner: 40, band: 16 })
  for (const [left, right] of pairs) {
    expect((left.x + right.x) / 2).toBeCloseTo(190)
    expect(left.y).toBeCloseTo(right.y)
  }
  const heights = pairs.map(([{ y }]) => y)
  expect(heights).toEqual([...heights].sort((a, b) => b - a))
  // The lowest and the highest lamp sit in the middle of the band: 20 + 600 - 8 and 20 + 8.
  expect([heights[0], heights.at(-1)]).toEqual([612, 28])
  // With ten pairs, a share of 0.01 already lights one, and 0.99 still leaves the last one dark.
  expect([0, 0.01, 0.5, 0.99, 1].map(share => litPairs(10, share))).toEqual([0, 1, 5, 9, 10])
})
