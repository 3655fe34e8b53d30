import { ARROWS } from '../kit/hands.ts'
import { clamp } from '../kit/numbers.ts'

/** Pixels a second: slow for a small correction, faster while a key is held. */
const SLOWEST = 240
const FASTEST = 1000
const SPEED_UP = 2200

interface Options {
  canvas: HTMLCanvasElement
  running: () => boolean
  /** Of the sky, in its own pixels; above `top` it is covered. */
  size: () => { width: number; height: number; top: number }
  factor: () => number
  shoot: (x: number, y: number) => void
}

/** A shot goes where a finger touches or the mouse presses; with keys one moves a sight. */
export function bindControls({ canvas, running, size, factor, shoot }: Options) {
  const held = new Set<string>()
  let sight: { x: number; y: number } | undefined
  let speed = SLOWEST

  canvas.addEventListener('pointerdown', event => {
    if (event.button) return
    event.preventDefault()
    sight = undefined
    // The surface fills the window from its corner.
    shoot(event.clientX / factor(), event.clientY / factor())
  })
  const middle = () => ({ x: size().width / 2, y: 0.4 * size().height })
  addEventListener('keydown', event => {
    const { key, target, repeat } = event
    if (!running() || event.ctrlKey || event.metaKey || event.altKey) return
    if ((target as Element).closest?.('button, a')) return
    const name = key.length === 1 ? key.toLowerCase() : key
    if (ARROWS[name]) {
      sight ??= middle()
      held.add(name)
    } else if (key === ' ' || key === 'Enter') {
      sight ??= middle()
      if (!repeat) shoot(sight.x, sight.y)
    } else return
    event.preventDefault()
  })
  addEventListener('keyup', ({ key }) => held.delete(key.length === 1 ? key.toLowerCase() : key))
  addEventListener('blur', () => held.clear())

  return {
    get sight() {
      return running() ? sight : undefined
    },
    /** Once a frame. */
    step(dt: number) {
      if (!held.size || !sight) {
        speed = SLOWEST
        return
      }
      speed = Math.min(FASTEST, speed + SPEED_UP * dt)
      const { width, height, top } = size()
      for (const key of held) {
        const [across, down] = ARROWS[key]!
        sight.x = clamp(sight.x + across * speed * dt, 0, width)
        sight.y = clamp(sight.y + down * speed * dt, top, height)
      }
    },
  }
}
