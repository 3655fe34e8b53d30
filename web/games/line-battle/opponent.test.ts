import { beforeEach, expect, test } from 'vitest'
import { opponent } from './opponent.ts'

let now: number
let peer: ReturnType<typeof opponent>
beforeEach(() => {
  now = 0
  peer = opponent(() => now)
  peer.report(0)
})
const attack = (rows: unknown, times = 1) =>
  Array.from({ length: times }, () => peer.attack(rows)).reduce((sum, taken) => sum + taken, 0)

test('an opponent without a line can’t bury anybody, however often it attacks', () => {
  now = 60_000
  expect(attack(8, 40)).toBe(8)
  // Nor one that claims lines which nobody can have cleared by then.
  peer.report(1e308)
  expect([peer.lines, attack(8, 40)]).toEqual([9999, 0])
  now += 300
  expect(attack(8, 40)).toBe(3)
})

test('what a strong player sends all arrives', () => {
  let taken = 0
  // Four rows every two seconds, each lock's attack before its count; then a chain of single rows.
  for (let n = 0; n < 10; n++) {
    now += 2000
    taken += attack(n ? 5 : 4)
    peer.report(4 * (n + 1))
  }
  expect(taken).toBe(49)
  for (const [n, rows] of [0, 1, 2, 3, 3, 3, 3].entries()) {
    now += 400
    expect(attack(rows)).toBe(rows)
    peer.report(41 + n)
  }
})

test('only whole numbers of rows count', () => {
  expect([12, '3', -2, 'x', null, {}, 2.9].map(rows => opponent(() => 0).attack(rows))).toEqual([
    ...[8, 3, 0, 0, 0, 0, 2],
  ])
})
