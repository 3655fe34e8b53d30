import { haptic } from '../kit/app.ts'
import { clamp } from '../kit/numbers.ts'
import { PULL } from './aim.ts'
import { MAX_POWER } from './ball.ts'
import type { Aim } from './draw.ts'
import { canPutt, type Round, shoot, skipBanner } from './round.ts'

/** Course units that a drag must be long to count. */
const LOCK = 8
/** What a held arrow key changes in a step: radians, power. */
const KEYS: Readonly<Record<string, readonly [turn: number, harder: number]>> = {
  ArrowLeft: [-0.022, 0],
  ArrowRight: [0.022, 0],
  ArrowUp: [0, 0.16],
  ArrowDown: [0, -0.16],
}

interface Options {
  round: Round
  area: HTMLElement
  /** Page pixels of a course unit. */
  factor: () => number
  putted: (power: number) => void
}

/** A pull anywhere aims: the ball goes the other way. Keys turn and lengthen the same line. */
export function bindControls({ round, area, factor, putted }: Options) {
  let drag: { finger: number; x: number; y: number; locked: boolean } | undefined
  let aim: Aim | undefined
  const held = new Set<string>()

  function letGo() {
    const putt = aim
    drag = aim = undefined
    if (putt && shoot(round, putt.angle, putt.power)) putted(putt.power)
  }

  area.addEventListener('pointerdown', event => {
    if (event.button) return
    event.preventDefault()
    if (round.phase === 'banner') return skipBanner(round)
    if (drag || !canPutt(round)) return
    drag = { finger: event.pointerId, x: event.clientX, y: event.clientY, locked: false }
    aim = undefined
    // The pull may leave the page.
    area.setPointerCapture(event.pointerId)
  })
  area.addEventListener('pointermove', event => {
    if (drag?.finger !== event.pointerId) return
    const [dx, dy] = [(drag.x - event.clientX) / factor(), (drag.y - event.clientY) / factor()]
    const length = Math.hypot(dx, dy)
    aim = length < LOCK ? undefined : { angle: Math.atan2(dy, dx), power: Math.min(MAX_POWER, length / PULL) }
    if (!aim || drag.locked) return
    drag.locked = true
    haptic('light')
  })
  area.addEventListener('pointerup', event => {
    if (drag?.finger === event.pointerId) letGo()
  })
  // The phone has taken the finger for something else.
  area.addEventListener('pointercancel', event => {
    if (drag?.finger === event.pointerId) drag = aim = undefined
  })

  addEventListener('keydown', event => {
    const { key, target } = event
    const isOnButton = (target as Element).closest?.('button, a, [role=dialog]')
    if (isOnButton || event.ctrlKey || event.metaKey || event.altKey) return
    if (round.phase === 'banner' && key === ' ' && !event.repeat) skipBanner(round)
    else if (!canPutt(round) || drag) return
    else if (KEYS[key]) held.add(key)
    else if (key === ' ' && !event.repeat) letGo()
    else if (key === 'Escape') aim = undefined
    else return
    event.preventDefault()
  })
  addEventListener('keyup', ({ key }) => held.delete(key))
  addEventListener('blur', () => held.clear())

  return {
    get aim() {
      return aim
    },
    /** Once for each step: what the held keys do. */
    step() {
      if (!held.size || drag || !canPutt(round)) return
      for (const key of held) {
        // From the tee, up the field.
        aim ??= { angle: -Math.PI / 2, power: 6 }
        const [turn, harder] = KEYS[key]!
        aim = { angle: aim.angle + turn, power: clamp(aim.power + harder, 1, MAX_POWER) }
      }
    },
    /** Another hole: nothing is aimed at any more. */
    release() {
      drag = aim = undefined
      held.clear()
    },
  }
}
