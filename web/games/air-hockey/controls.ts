import type { Game } from './game.ts'
import { inOwnHalf, type Place } from './table.ts'

/** On touch the paddle rides so many table units above the finger, where it is seen. */
const TOUCH_FINGER_OFFSET = 48
/** Table units in a reference frame. */
const KEY_SPEED = 13
const WAYS: Record<string, [x: number, y: number]> = {
  arrowleft: [-1, 0],
  arrowright: [1, 0],
  arrowup: [0, -1],
  arrowdown: [0, 1],
  a: [-1, 0],
  d: [1, 0],
  w: [0, -1],
  s: [0, 1],
}

interface Options {
  game: Game
  /** Fingers can play from beside the table, too: the lowest place of the paddle is above its edge. */
  area: HTMLElement
  screenToTable: (x: number, y: number) => Place
  /** The player has the paddle. */
  moved: () => void
}

export function bindControls({ game, area, screenToTable, moved }: Options) {
  const held = new Set<string>()
  const speed = { x: 0, y: 0 }
  let finger: number | undefined
  /** A mouse that comes back elsewhere has not crossed the table. */
  let hasJustEntered = false

  function setHostPaddleTo(x: number, y: number, isTouch: boolean, isLifted = false) {
    if (!game.running) return
    const at = screenToTable(x, y)
    if (isTouch) at.y -= TOUCH_FINGER_OFFSET
    Object.assign(game.hostPaddle, inOwnHalf(at))
    if (isLifted) game.hostPaddle.isLifted = true
    moved()
  }

  const follow = (event: PointerEvent) => {
    const isTouch = event.pointerType !== 'mouse'
    if (isTouch && event.pointerId !== finger) {
      // The first of several fingers leads; the next one takes over when it is gone.
      if (finger !== undefined) return
      finger = event.pointerId
      return setHostPaddleTo(event.clientX, event.clientY, true, true)
    }
    setHostPaddleTo(event.clientX, event.clientY, isTouch, !isTouch && hasJustEntered)
    hasJustEntered = false
  }
  const letGo = (event: PointerEvent) => {
    if (event.pointerId === finger) finger = undefined
  }
  area.addEventListener('pointerdown', follow)
  area.addEventListener('pointermove', follow)
  for (const end of ['pointerup', 'pointercancel'] as const) addEventListener(end, letGo)
  // Browsers say so too when the panel above the table goes, of a mouse that nobody moves: the next move counts.
  area.addEventListener('pointerenter', event => {
    hasJustEntered ||= event.pointerType === 'mouse'
  })

  addEventListener('keydown', event => {
    const key = event.key.toLowerCase()
    if (!game.running || !(key in WAYS) || event.ctrlKey || event.metaKey || event.altKey) return
    event.preventDefault()
    held.add(key)
    moved()
  })
  addEventListener('keyup', event => held.delete(event.key.toLowerCase()))
  addEventListener('blur', () => held.clear())

  return {
    /** Moves the paddle by the keys that are held, for one frame. */
    steer(f: number) {
      const [x, y] = [0, 1].map(axis => [...held].reduce((sum, key) => sum + WAYS[key]![axis]!, 0)) as [
        number,
        number,
      ]
      const share = KEY_SPEED / Math.max(1, Math.hypot(x, y))
      // It gets under way and comes to rest within a few frames.
      const grip = 1 - 0.6 ** f
      speed.x += grip * (x * share - speed.x)
      speed.y += grip * (y * share - speed.y)
      if (!held.size && Math.hypot(speed.x, speed.y) < 0.1) return
      const paddle = game.hostPaddle
      Object.assign(paddle, inOwnHalf({ x: paddle.x + speed.x * f, y: paddle.y + speed.y * f }))
    },
    /** Nothing is held any more. */
    release() {
      held.clear()
      speed.x = speed.y = 0
      finger = undefined
    },
  }
}
