import { stacking } from '#core/look/stacking.ts'
import { openLayer } from '#core/page/open-layers.ts'
import { byId } from './elements.ts'
import { header } from './state.ts'

/** Each panel with the button that opens it. */
const places: Record<string, string[]> = {
  'mobile-menu': ['mobile-menu-toggle', 'mobile-menu'],
  profile: ['user-profile-btn', 'user-dropdown'],
  notifications: ['notifications-btn', 'notification-dropdown'],
}

export function registerPanel(name: string, close: () => void) {
  header._dropdowns[name] = close
  document.addEventListener('click', closeOnClickElsewhere)
  // An iPhone sends no click for a press on plain text.
  document.addEventListener('pointerdown', closeOnClickElsewhere)
}

const layers = new Map<string, () => void>()

/** To be told of every change: the way back and Escape close an open panel. */
export function layPanel(name: string, isOpen: boolean) {
  if (isOpen === layers.has(name)) return
  layers.get(name)?.()
  layers.delete(name)
  if (!isOpen) return
  const close = () => {
    header._dropdowns[name]?.()
    byId(places[name]![0]!)?.focus()
  }
  layers.set(name, openLayer(close, stacking.POPOVER))
}

export function closeOtherPanels(spared: string) {
  for (const [name, close] of Object.entries(header._dropdowns)) if (name !== spared) close()
}

function closeOnClickElsewhere({ target }: MouseEvent) {
  for (const [name, ids] of Object.entries(places))
    if (!ids.some(id => byId(id)?.contains(target as Node))) header._dropdowns[name]?.()
}

/** Enter and Space, without the click that a button would make of them. */
export function onPressKey(button: HTMLElement, press: () => void) {
  button.addEventListener('keydown', event => {
    if (event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    if (!event.repeat) press()
  })
  // Firefox makes the click at the release of the space bar.
  button.addEventListener('keyup', event => event.key === ' ' && event.preventDefault())
}
