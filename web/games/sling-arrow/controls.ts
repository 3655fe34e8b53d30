import { clamp } from '../kit/numbers.ts'
import { applyDrag, beginDrag, dropAim, findHumanSling, LOCK, MAX_PULL, releasePlayer } from './aim.ts'
import type { Field } from './field.ts'
import { isHuman } from './players.ts'
import { getSling } from './sling.ts'

interface Finger {
  player: number
  /** Where it has moved to: a press alone points nowhere. */
  at?: { x: number; y: number }
}

/** What the arrow keys change in a step: radians, pixels. */
const TURN = 0.022
const LONGER = 2.5
const KEYS: Readonly<Record<string, readonly [turn: number, longer: number]>> = {
  ArrowLeft: [-TURN, 0],
  ArrowRight: [TURN, 0],
  ArrowUp: [0, LONGER],
  ArrowDown: [0, -LONGER],
}

/** Fingers, mouse and keys. Several people can aim at once, each with a finger of their own. */
export function bindControls(field: Field, canvas: HTMLCanvasElement) {
  const fingers = new Map<number, Finger>()
  const isPlaying = () => field.gameState === 'playing'
  /** The buttons below make room for the hand. */
  const showAiming = () => canvas.classList.toggle('aiming', fingers.size > 0)

  canvas.addEventListener('pointerdown', event => {
    if (!isPlaying() || event.button) return
    const player = findHumanSling(field, event.clientX, event.clientY)
    if (player < 0) return
    event.preventDefault()
    canvas.setPointerCapture(event.pointerId)
    beginDrag(field, player)
    fingers.set(event.pointerId, { player })
    showAiming()
  })
  canvas.addEventListener('pointermove', ({ pointerId, clientX: x, clientY: y }) => {
    const finger = fingers.get(pointerId)
    if (!finger) return
    finger.at = { x, y }
    if (isPlaying()) applyDrag(field, finger.player, x, y)
  })
  const lift = (shoots: boolean) => (event: PointerEvent) => {
    const finger = fingers.get(event.pointerId)
    if (!finger) return
    fingers.delete(event.pointerId)
    showAiming()
    if (shoots) releasePlayer(field, finger.player)
    // The phone has taken the finger for something else: a call, a swipe from its edge.
    else dropAim(field, finger.player)
  }
  canvas.addEventListener('pointerup', lift(true))
  canvas.addEventListener('pointercancel', lift(false))

  // A click on the buttons around the field must not take the space bar away from play.
  for (const button of document.querySelectorAll('#muteBtn, .sling-tools button'))
    button.addEventListener('mousedown', event => event.preventDefault())

  // Keys aim with the first human's sling, and go on from where they last aimed.
  const held = new Set<string>()
  const aim = { angle: -Math.PI / 2, pull: 140 }
  const own = () => field.players.findIndex(player => isHuman(player) && player.ammoLeft > 0)
  function point(player: number) {
    const { peak } = getSling(field.players[player]!)
    const { angle, pull } = aim
    applyDrag(field, player, peak.x + pull * Math.cos(angle), peak.y + pull * Math.sin(angle))
  }
  addEventListener('keydown', event => {
    const { key, target } = event
    const isIn = (place: string) => !!(target as Element).closest?.(place)
    if (!isPlaying() || isIn('[role=dialog]') || event.ctrlKey || event.metaKey || event.altKey) return
    // Who has gone to a button by key presses it by key.
    if (key === ' ' && isIn('a, button')) return
    const player = own()
    if (player < 0) return
    if (KEYS[key]) held.add(key)
    else if (key === ' ' && !event.repeat) {
      if (!field.players[player]!.drag.active) point(player)
      releasePlayer(field, player)
    } else if (key === 'Escape') dropAim(field, player)
    else return
    event.preventDefault()
  })
  addEventListener('keyup', ({ key }) => held.delete(key))
  addEventListener('blur', () => held.clear())

  return {
    /** Once for each step. */
    step() {
      const player = held.size && isPlaying() ? own() : -1
      if (player < 0) return
      for (const key of held) {
        const [turn, longer] = KEYS[key]!
        aim.angle = clamp(aim.angle + turn, -Math.PI, 0)
        aim.pull = clamp(aim.pull + longer, LOCK + 8, MAX_PULL)
      }
      point(player)
    },
    /** A new level has begun: who still holds a band goes on aiming. */
    takeUp() {
      for (const { player, at } of fingers.values()) {
        if (!field.players[player]) continue
        beginDrag(field, player)
        if (at) applyDrag(field, player, at.x, at.y)
      }
    },
  }
}
