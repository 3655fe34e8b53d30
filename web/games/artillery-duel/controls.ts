/*
 * Turns drags, buttons and keys into changes of the player's own tank, `tanks.host`. Input is read
 * in the view the player sees and turned back for a mirrored battle when an angle is stored or the
 * tank drives. A drag sets angle and power but doesn't shoot; that takes the fire button or a key.
 * `canAct` is asked before anything changes the tank, and the caller has to call `releaseAim` when
 * a turn ends, or a drag still held goes on in the next.
 */
import { haptic } from '../kit/app.ts'
import { byId } from '../kit/dom.ts'
import { clamp } from '../kit/numbers.ts'
import { type Battle, seenAngle, seenX } from './battle.ts'
import type { Point } from './flight.ts'
import { holdable } from './hold.ts'
import { ammoOf, driveTank, MAX_ANGLE, MAX_POWER, MIN_ANGLE, MIN_POWER } from './tank.ts'
import type { View } from './view.ts'
import { WEAPON_ORDER, type WeaponId } from './weapons.ts'

const ANGLE_STEP = (1.5 * Math.PI) / 180
const POWER_STEP = 0.6
/** Field units of a drag for a unit of power, and from the tank to where a drag can begin. */
const PULL = 13
const GRASP = 280

interface Options {
  battle: () => Battle
  view: () => View
  canAct: () => boolean
  click: () => void
  fire: () => void
  /** The player has found out how to aim. */
  aimed: () => void
}

export function wireControls({ battle, view, canAct, click, fire, aimed }: Options) {
  const canvas = byId<HTMLCanvasElement>('battleCanvas')
  let finger: number | undefined
  /** Where it pulls, in the field as the player sees it. */
  let aim: Point | undefined
  const own = () => battle().tanks.host

  /** Angles as the player sees them. */
  const setAngle = (angle: number) => {
    // Clamped as seen, then turned: in a mirrored battle a seen 60° is stored as 120°.
    own().angle = seenAngle(battle(), clamp(angle, MIN_ANGLE, MAX_ANGLE))
  }
  const setPower = (power: number) => {
    own().power = clamp(power, MIN_POWER, MAX_POWER)
  }

  /** The camera may still be on its way back. */
  function screenToWorld(x: number, y: number): Point {
    // The rectangle includes the camera's zoom and shift, so dividing by its size takes them out
    // again.
    const shown = canvas.getBoundingClientRect()
    const { width, height, x: left, y: top, scale } = view()
    return {
      x: (((x - shown.x) * width) / shown.width - left) / scale,
      y: (((y - shown.y) * height) / shown.height - top) / scale,
    }
  }
  function updateAimVector({ x, y }: Point) {
    aim = { x, y }
    const [dx, dy] = [x - seenX(battle(), own().x), y - (own().y - 8)]
    // Screen y grows downwards, hence the minus: up is a positive angle.
    setAngle(Math.atan2(-dy, dx))
    // A drag of 130 units gives power 10, before the clamp.
    setPower(Math.hypot(dx, dy) / PULL)
    aimed()
  }

  canvas.addEventListener('pointerdown', event => {
    // One pointer aims at a time; a second finger and other mouse buttons are ignored.
    if (finger !== undefined || event.button || !canAct()) return
    const at = screenToWorld(event.clientX, event.clientY)
    if (Math.hypot(at.x - seenX(battle(), own().x), at.y - own().y) > GRASP) return
    finger = event.pointerId
  })
  addEventListener('pointermove', event => {
    if (event.pointerId !== finger || !canAct()) return
    updateAimVector(screenToWorld(event.clientX, event.clientY))
  })
  function releaseAim() {
    finger = aim = undefined
  }
  const letGo = (event: PointerEvent) => {
    if (event.pointerId === finger) releaseAim()
  }
  for (const end of ['pointerup', 'pointercancel'] as const) addEventListener(end, letGo)

  const adjAngle = (steps: number) => () => {
    setAngle(seenAngle(battle(), own().angle) + steps * ANGLE_STEP)
    aimed()
    click()
  }
  const adjPower = (steps: number) => () => {
    setPower(own().power + steps * POWER_STEP)
    click()
  }
  const drive = (seen: -1 | 1) => () => {
    const { terrain, tanks, mirrored } = battle()
    // Right on the screen is left in the field of a mirrored battle.
    if (driveTank(terrain, tanks.host, tanks.rival, mirrored ? (-seen as -1 | 1) : seen)) click()
  }
  const selectWeapon = (id: WeaponId) => () => {
    if (!ammoOf(own(), id)) return
    own().weapon = id
    haptic('light')
    click()
  }
  /** Every control does nothing in the other's turn. */
  const inTurn = (act: () => void) => () => {
    // Asked at each call, since a held button can outlast the turn.
    if (canAct()) act()
  }

  for (const [id, act] of [
    ['angDown', adjAngle(-1)],
    ['angUp', adjAngle(1)],
    ['powDown', adjPower(-1)],
    ['powUp', adjPower(1)],
    ['driveLeft', drive(-1)],
    ['driveRight', drive(1)],
  ] as const)
    holdable(byId(id), inTurn(act))
  byId('fireBtn').addEventListener('click', inTurn(fire))
  for (const id of WEAPON_ORDER) byId(`wpn-${id}`).addEventListener('click', inTurn(selectWeapon(id)))
  // A button that was touched doesn't keep the keys.
  document.querySelector('.dock')!.addEventListener('mousedown', event => event.preventDefault())

  const keys: Record<string, (event: KeyboardEvent) => () => void> = {
    ArrowUp: () => adjAngle(1),
    ArrowDown: () => adjAngle(-1),
    ArrowRight: ({ shiftKey }) => (shiftKey ? drive(1) : adjPower(1)),
    ArrowLeft: ({ shiftKey }) => (shiftKey ? drive(-1) : adjPower(-1)),
    ' ': () => fire,
    Enter: () => fire,
  }
  addEventListener('keydown', event => {
    if (!canAct() || event.ctrlKey || event.metaKey || event.altKey) return
    const isPress = event.key === ' ' || event.key === 'Enter'
    // Holding the key must not fire again and again, and on a focused button or link the key
    // belongs to that element, whose own click would come as well.
    if (isPress && (event.repeat || document.activeElement?.closest('button, a'))) return
    // Key 1 is the first weapon. Other keys give NaN or an index outside the list, and so no
    // weapon.
    const weapon = WEAPON_ORDER[Number(event.key) - 1]
    const act = weapon ? selectWeapon(weapon) : keys[event.key]?.(event)
    if (!act) return
    // Only keys with a use here are kept from the browser.
    event.preventDefault()
    act()
  })

  return {
    get aim() {
      return aim
    },
    /** The turn is over: a new drag begins the next one. */
    releaseAim,
  }
}
