import { element, icon } from '../frame/dom.ts'

type Content = Node | string
export type ButtonLook = 'primary' | 'quiet' | 'good' | 'warn' | 'bad'

export function button(label: string, look: ButtonLook, press?: () => void): HTMLButtonElement {
  const made = element('button', `button ${look}`, label)
  made.type = 'button'
  if (press) made.addEventListener('click', press)
  return made
}

/** The round button in the card's corner. */
export function cross(close: () => void): HTMLButtonElement {
  const made = element('button', 'cross', icon('close'))
  made.type = 'button'
  made.ariaLabel = 'Close'
  made.addEventListener('click', close)
  return made
}

/** The content scrolls; the buttons stay at the card's foot. */
export function card(content: Content[], buttons: Content[], className = ''): HTMLElement {
  return element(
    'div',
    `card ${className}`.trim(),
    element('div', 'content', ...content),
    element('div', 'foot', ...buttons),
  )
}

/** Head of a form: what it is for, and whom it concerns. */
export function heading(iconName: string, title: string, line: Content[], look = ''): HTMLElement {
  const words = element('div', 'words', element('h2', '', title), element('p', '', ...line))
  return element('header', `heading ${look}`.trim(), icon(iconName, 'filled disc'), words)
}

/** A labelled group of a form: the label belongs to the first control in it. */
export function field(label: string, ...controls: HTMLElement[]): HTMLLabelElement {
  return element('label', 'group', element('span', 'label', label), ...controls)
}

export function textArea(rows: number, limit: number, placeholder: string, text = ''): HTMLTextAreaElement {
  const made = element('textarea', 'field')
  made.rows = rows
  made.maxLength = limit
  made.placeholder = placeholder
  // The attribute binds only what is typed.
  made.value = text.slice(0, limit)
  return made
}

export function textField(placeholder: string, limit?: number): HTMLInputElement {
  const made = element('input', 'field')
  made.type = 'text'
  made.placeholder = placeholder
  if (limit) made.maxLength = limit
  return made
}
