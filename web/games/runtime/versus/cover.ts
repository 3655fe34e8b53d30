import { element } from '#web/frame/dom.ts'

/** A screen over the whole page. Nothing below it can be pressed, by finger or by key. */
export function cover(className: string, label: string) {
  const root = element('div', `mp-cover ${className}`)
  root.role = 'dialog'
  root.ariaModal = 'true'
  root.ariaLabel = label
  // The screen itself takes the focus: a player who still hammers on a key presses no button with it.
  root.tabIndex = -1
  // A call to another match lies above it.
  const below = [...document.body.children].filter(
    (part): part is HTMLElement =>
      part instanceof HTMLElement && !part.inert && !part.matches('.mp-root, #lu-qm-prompt'),
  )
  return {
    root,
    lay(onto: Element) {
      for (const part of below) part.inert = true
      onto.append(root)
      root.focus({ preventScroll: true })
    },
    /** Fades out; the page below can be used at once. */
    lift() {
      for (const part of below) part.inert = false
      root.classList.add('is-leaving')
      root.inert = true
      setTimeout(() => root.remove(), 350)
    },
  }
}
