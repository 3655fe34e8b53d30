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

export function closeOtherPanels(spared: string) {
  for (const [name, close] of Object.entries(header._dropdowns)) if (name !== spared) close()
}

function closeOnClickElsewhere({ target }: MouseEvent) {
  for (const [name, ids] of Object.entries(places))
    if (!ids.some(id => byId(id)?.contains(target as Node))) header._dropdowns[name]?.()
}

/** Where an arrow key, Home or End leads in a list of controls; after the last one comes the first. */
export function stepTo(key: string, controls: HTMLElement[]): HTMLElement | undefined {
  const at = controls.indexOf(document.activeElement as HTMLElement)
  if (key === 'ArrowDown') return controls[(at + 1) % controls.length]
  if (key === 'ArrowUp') return controls.at(at > 0 ? at - 1 : -1)
  if (key === 'Home') return controls[0]
  if (key === 'End') return controls.at(-1)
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
