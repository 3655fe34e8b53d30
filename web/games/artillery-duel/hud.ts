/*
 * Shows the state of a battle in the page's elements: health, wind, time, fuel and weapons. The
 * weapon buttons are built once, when the module loads, and keep their elements for later updates.
 * `updateHud` can run in every frame, because it compares a text of the state with the last one
 * and returns early if nothing differs.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { aimText } from './aim-text.ts'
import { type Battle, seenWind } from './battle.ts'
import { ammoOf, FUEL_PER_TURN, HP_MAX } from './tank.ts'
import { turnTimeLeft } from './turns.ts'
import { WEAPON_ORDER, WEAPONS } from './weapons.ts'

/** In a box of 24: what the weapon looks like when it flies. */
const ICONS = {
  shell: '<circle cx="12" cy="12" r="6.5"/>',
  bigbomb:
    '<path fill-rule="evenodd" d="M12 1.5a10.5 10.5 0 1 1 0 21 10.5 10.5 0 0 1 0-21Zm0 3a7.5 7.5 0 1 0 0 15 7.5 7.5 0 0 0 0-15Z"/><circle cx="12" cy="12" r="4.6"/>',
  cluster:
    '<circle cx="12" cy="12" r="3.4"/><circle cx="12" cy="3.6" r="2.5"/><circle cx="20" cy="9.4" r="2.5"/><circle cx="17" cy="18.8" r="2.5"/><circle cx="7" cy="18.8" r="2.5"/><circle cx="4" cy="9.4" r="2.5"/>',
  roller:
    '<path fill-rule="evenodd" d="M12 2.5a9.5 9.5 0 1 1 0 19 9.5 9.5 0 0 1 0-19Zm-1.3 3v13h2.6v-13ZM6.6 8v8h2V7Zm8.8-1v10h2V8Z"/>',
}
export const weaponIcon = (id: keyof typeof ICONS) =>
  `<svg viewBox="0 0 24 24" fill="${WEAPONS[id].colour}" aria-hidden="true">${ICONS[id]}</svg>`

const chips = WEAPON_ORDER.map(id => {
  const stock = element('b')
  const chip = element('button', '', stock, element('span', '', WEAPONS[id].name))
  chip.id = `wpn-${id}`
  chip.type = 'button'
  chip.insertAdjacentHTML('afterbegin', weaponIcon(id))
  return { id, chip, stock }
})
byId('weaponBar').append(...chips.map(({ chip }) => chip))

/**
 * 1 is a full bar and 0 an empty one; only the width is scaled.
 */
const fill = (id: string, share: number) => {
  byId(id).style.scale = `${share} 1`
}

interface Turn {
  isMine: boolean
  /** Nobody knows yet who begins. */
  isOpen: boolean
}

/** What it showed last: a figure that stands costs nothing. */
let shown = ''

export function updateHud(battle: Battle, { isMine, isOpen }: Turn) {
  const { phase, tanks, wind } = battle
  // Time goes in as whole seconds, so the clock alone causes one update a second. Whatever is
  // shown has to depend on this list, or it stays stale until something in the list changes.
  const next = JSON.stringify([isMine, isOpen, phase, tanks, wind, Math.ceil(turnTimeLeft(battle))])
  if (next === shown) return
  shown = next
  const isAiming = phase === 'aiming'
  const canAct = isAiming && isMine
  // What a shot has cost is counted when its smoke has gone.
  if (isAiming || phase === 'ended')
    for (const key of ['host', 'rival'] as const) {
      setText(byId(`${key}Hp`), tanks[key].hp)
      fill(`${key}HpFill`, tanks[key].hp / HP_MAX)
    }
  const blows = seenWind(battle, wind)
  setText(byId('windVal'), Math.abs(wind).toFixed(1))
  // The arrow follows the wind as this page sees it, the number only its strength. A wind of 0.2
  // shows a dot, yet still names a side in `data-to`.
  setText(byId('windArrow'), blows > 0.3 ? '→' : blows < -0.3 ? '←' : '·')
  byId('windArrow').dataset.to = blows > 0 ? 'rival' : blows < 0 ? 'host' : ''

  setText(byId('turnTimer'), canAct ? Math.ceil(turnTimeLeft(battle)) : 22)
  const whose = canAct ? 'YOUR SHOT' : 'RIVAL AIMING'
  // The order matters: an open start hides the phase, and whatever is neither aiming nor flying
  // ends up as the last word.
  const label = isOpen ? 'WAITING…' : isAiming ? whose : phase === 'flying' ? 'IN FLIGHT' : 'BOOM'
  setText(byId('turnLabel'), label)
  byId('turnBox').dataset.of = isOpen || !isAiming ? '' : isMine ? 'host' : 'rival'
  byId('turnBox').classList.toggle('hurry', canAct && turnTimeLeft(battle) <= 5)

  // The own tank's fuel and weapons stay in view during the rival's turn, too.
  const { fuel, weapon } = tanks.host
  setText(byId('aimReadout'), aimText(battle))
  fill('fuelFill', fuel / FUEL_PER_TURN)
  for (const { id, chip, stock } of chips) {
    const left = ammoOf(tanks.host, id)
    // Endless ammunition is Infinity, which is truthy, so such a weapon never counts as empty
    // below.
    setText(stock, left === Number.POSITIVE_INFINITY ? '∞' : left)
    chip.classList.toggle('active', id === weapon)
    chip.classList.toggle('empty', !left)
    chip.ariaPressed = String(id === weapon)
    chip.disabled = !left
  }
  const cluster = byId('controlCluster')
  cluster.classList.toggle('disabled', !canAct)
  byId('hint').classList.toggle('hidden', !canAct)
  cluster.style.setProperty('--weapon', WEAPONS[weapon].colour)
}
