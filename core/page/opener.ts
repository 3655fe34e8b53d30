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
