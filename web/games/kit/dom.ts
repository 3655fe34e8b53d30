import { tellPlaying } from './playing.ts'

/** An element that the page's body is known to hold. */
export function byId<T extends HTMLElement = HTMLElement>(id: string): T {
  const element = document.getElementById(id)
  if (!element) throw new Error(`The page has no element "${id}"`)
  return element as T
}

/** Runs once the page has been parsed: the versus overlay has started by then, and its handlers come first. */
export { whenParsed } from '#web/frame/dom.ts'

/** Writes a text only when it changed: a page that is drawn sixty times a second lays nothing out anew. */
export function setText(element: HTMLElement, text: string | number) {
  const value = String(text)
  if (element.textContent !== value) element.textContent = value
}

/**
 * Shows one of the page's panels (`lobby`, `gameOver` …) and hides the others by the class `hidden`. Without one, or on
 * one that is neither of the class `lobby` nor `result`, somebody plays.
 */
export function panels<const Id extends string>(...ids: Id[]) {
  const all = ids.map(id => [id, byId(id)] as const)
  const show = (shown?: NoInfer<Id>) => {
    for (const [id, panel] of all) {
      panel.classList.toggle('hidden', id !== shown)
      // The browser takes keys from a hidden button only with its next picture: until then they would press it again.
      const focused = document.activeElement
      if (id !== shown && focused instanceof HTMLElement && panel.contains(focused)) focused.blur()
    }
    tellPlaying(!shown || !byId(shown).matches('.lobby, .result'))
  }
  const isShown = (id: NoInfer<Id>) => !byId(id).classList.contains('hidden')
  return { show, isShown }
}
