import { element } from '#web/frame/dom.ts'

/**
 * Apple's screen reader hears nothing from outside an open dialog: there, the notice is also said inside, unseen. The
 * others would read it twice.
 */
export function sayInDialog(message: string, stack: HTMLElement): HTMLElement | undefined {
  // The app's lock covers notices, too.
  if (!/^(iP|Mac)/.test(navigator.platform) || stack.closest('[inert]')) return
  const modal = '[aria-modal="true"]'
  const open = [...document.querySelectorAll(modal)].filter(
    dialog => !dialog.closest('[inert], [hidden], [aria-hidden="true"]'),
  )
  const top = document.activeElement?.closest(modal) ?? open.at(-1)
  if (!top) return
  const said = element('div', 'lu-toast-said', message)
  said.setAttribute('role', 'alert')
  top.append(said)
  return said
}
