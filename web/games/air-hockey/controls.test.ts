/*
 * Sends mouse events to an element and checks that entering alone moves nothing, while the first
 * move after it lifts the paddle to the pointer.
 */
import { expect, test, vi } from 'vitest'
import { bindControls } from './controls.ts'
import { beginMatch, makeGame } from './game.ts'

test('a mouse that nobody moves leaves the paddle where it is', () => {
  const game = makeGame()
  const area = document.createElement('div')
  const moved = vi.fn()
  bindControls({ game, area, screenToTable: (x, y) => ({ x, y }), moved })
  // Pointer moves are ignored until the game runs.
  beginMatch(game, 0)
  const mouse = { pointerType: 'mouse', clientX: 500, clientY: 600 }
  // The lobby is gone, and the pointer that pressed its button lies over the table.
  area.dispatchEvent(new PointerEvent('pointerenter', mouse))
  expect(game.hostPaddle).toMatchObject({ x: 300, y: 780 })
  expect(moved).not.toHaveBeenCalled()

  area.dispatchEvent(new PointerEvent('pointermove', mouse))
  expect(game.hostPaddle).toMatchObject({ x: 500, y: 600, isLifted: true })
  // Cleared by hand to show that the next move, with no new entry before it, doesn't lift again.
  game.hostPaddle.isLifted = false
  area.dispatchEvent(new PointerEvent('pointermove', mouse))
  expect(game.hostPaddle.isLifted).toBe(false)
})
