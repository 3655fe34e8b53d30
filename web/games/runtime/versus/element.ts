/*
 * Makes a button that submits no form and looks loud unless told otherwise.
 */
import { element } from '#web/frame/dom.ts'

export function button(label: string, press: () => void, quiet = false): HTMLButtonElement {
  const made = element('button', quiet ? 'mp-button quiet' : 'mp-button', label)
  made.type = 'button'
  made.addEventListener('click', press)
  return made
}
