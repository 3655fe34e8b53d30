/*
 * Sends whole finger paths through `gestures` and compares the list of actions that comes out.
 * Every point is passed as a move, and the last one is also where the finger lifts.
 */
import { expect, test } from 'vitest'
import type { Action } from './actions.ts'
import { gestures } from './gestures.ts'

/** What a finger does: where it goes from the place where it came down, with the time. */
type Path = [x: number, y: number, at: number][]

test.each<[what: string, path: Path, fingers: number, actions: Action[]]>([
  ['a tap turns', [[5, 5, 100]], 1, ['turn']],
  ['a tap of two fingers turns back, once', [[5, 5, 100]], 2, ['turnBack']],
  ['a long press does nothing', [[0, 0, 400]], 1, []],
  [
    'a drag moves column by column',
    [
      [20, 0, 100],
      [30, 0, 200],
      [54, 0, 300],
      [30, 60, 400],
    ],
    1,
    ['right', 'right', 'left'],
  ],
  [
    'a slow drag down only lowers',
    [
      [0, 30, 200],
      [0, 54, 400],
      [0, 78, 600],
    ],
    1,
    ['down', 'down', 'down'],
  ],
  [
    'a flick down drops',
    [
      [4, 70, 90],
      [4, 90, 120],
    ],
    1,
    ['down', 'drop'],
  ],
  [
    'a swipe up holds',
    [
      [5, -30, 100],
      [10, -60, 200],
    ],
    1,
    ['hold'],
  ],
  ['two fingers that slide do nothing', [[0, 70, 90]], 2, []],
])('%s', (_, path, fingers, actions) => {
  const done: Action[] = []
  const hand = gestures(action => done.push(action))
  // Paths are shifted away from zero in place and time, so distances must be measured from the
  // start of the touch.
  const touches = path.map(([x, y, at]) => ({ x: 100 + x, y: 100 + y, at: 1000 + at }))
  hand.start({ x: 100, y: 100, at: 1000 }, fingers)
  for (const touch of touches) hand.move(touch)
  hand.end(touches.at(-1)!)
  // In the drag, 20 pixels fix the axis but are short of a step; 30 and 54 each step right, and
  // going back to 30 steps left. The 60 pixels down no longer count.
  expect(done).toEqual(actions)
})
