declare global {
  interface Window {
    /** The button or link that was pressed last, until a key is. One for the page, whoever listens. */
    __luPressed?: HTMLElement | null
  }
}

if (window.__luPressed === undefined) {
  window.__luPressed = null
  const remember = ({ target }: Event) => {
    window.__luPressed =
      target instanceof Element ? target.closest<HTMLElement>('button, a[href], summary') : null
  }
  const forget = () => {
    window.__luPressed = null
  }
  document.addEventListener('pointerdown', remember, { capture: true, passive: true })
  document.addEventListener('keydown', forget, { capture: true, passive: true })
}

/**
 * What a dialog that opens now gives the focus back to. Safari gives a pressed button no focus: it stays with
 * whatever lies around the button.
 */
export function openerNow(): HTMLElement | null {
  const { activeElement } = document
  const pressed = window.__luPressed
  return pressed && activeElement?.contains(pressed) ? pressed : (activeElement as HTMLElement | null)
}

/** A dialog, whichever script has opened it. */
interface Opened extends Element {
  luOpeners?: HTMLElement[]
}

/**
 * What `dialog`, which opens now, gives the focus back to, the best first: the button that opened it may lie in a sheet
 * that closes at once, then comes the one that opened the sheet.
 */
export function openersNow(dialog: Opened): HTMLElement[] {
  const opener = openerNow()
  const openers = opener && opener !== document.body ? [opener] : []
  for (let around: Opened | null = opener; around; around = around.parentElement)
    openers.push(...(around.luOpeners ?? []))
  dialog.luOpeners = openers
  return openers
}
