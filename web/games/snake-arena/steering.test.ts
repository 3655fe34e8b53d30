/*
 * Checks how fingers, keys and mouse merge into one input object. Each test gets a fresh input and
 * a middle fixed at 195, 422, from which the expected angles follow.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Input } from './arena.ts'
import { steering } from './steering.ts'

let input: Input
let hands: ReturnType<typeof steering>
const at = (x: number, y: number) => ({ x, y })

beforeEach(() => {
  input = { angle: null, turn: 0, boost: false }
  hands = steering(input, () => at(195, 422))
})

test('the first finger steers, wherever it lands; others boost', () => {
  hands.touch(1, at(200, 430))
  // The touch is 5 and 8 pixels off the middle, about 9.4 in all and within the still 18, yet this
  // finger now steers.
  expect(input.angle).toBeNull()
  hands.touch(2, at(10, 10))
  expect(input).toMatchObject({ angle: null, boost: true })
  hands.drag(2, at(195, 900))
  // 400 pixels straight above the middle. The drag of finger 2 before it changes nothing, as that
  // finger only boosts.
  hands.drag(1, at(195, 22))
  expect(input.angle).toBeCloseTo(-Math.PI / 2)
  hands.lift(1)
  hands.lift(2)
  expect(input.angle).toBeCloseTo(-Math.PI / 2)
  expect(input.boost).toBe(false)
  hands.touch(3, at(395, 422))
  expect(input).toMatchObject({ angle: 0, boost: false })
})

test('keys turn until any of them is let go; mouse and key share one boost', () => {
  expect(['ArrowLeft', 'A', 'x'].map(key => hands.key(key, true))).toEqual([true, true, false])
  hands.key('d', true)
  expect(input.turn).toBe(1)
  hands.key('d', false)
  expect(input.turn).toBe(0)
  hands.key(' ', true)
  hands.hold(false)
  // The mouse lets go of what the space bar began, since both set the same flag.
  expect(input.boost).toBe(false)
  hands.press(true)
  hands.key('Shift', true)
  hands.key('Shift', false)
  expect(input.boost).toBe(true)
  hands.release()
  expect(input.boost).toBe(false)
})
