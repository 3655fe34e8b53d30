import { makeInert } from '#core/page/inert.ts'
import { goOnBeside, placesOf } from '#core/page/keep-place.ts'
import { keepTabInside } from '#core/page/keep-tab-inside.ts'
import { onEscape, openLayer } from '#core/page/open-layers.ts'
import { openersNow } from '#core/page/opener.ts'

export interface Attention {
  onKey: (event: KeyboardEvent) => void
  /** Gives scrolling and focus back to the page. */
  release: () => void
}

/** Keeps the page still and the focus inside `card`. `dismiss` follows Escape, the way back, or a click on the layer itself. */
export function holdAttention(
  layer: HTMLElement,
  card: HTMLElement,
  dismiss: () => void,
  first: HTMLElement = card,
): Attention {
  const openers = openersNow(layer)
  const places = placesOf(openers[0])

  // A text selection that ends outside the card clicks the layer, too.
  let pressedInside = false
  const onPress = (event: Event) => {
    pressedInside = event.target !== layer
  }
  const onClick = (event: Event) => {
    if (event.target === layer && !pressedInside) dismiss()
    pressedInside = false
  }
  const onKey = (event: KeyboardEvent) => {
    if (event.isComposing || !isOnTop(layer)) return
    onEscape(event)
    keepTabInside(card, event)
  }
  // A page swap takes the layer away without asking anybody.
  const leave = openLayer(dismiss, orderOf(layer))
  const removal = new MutationObserver(() => layer.isConnected || dismiss())

  layer.addEventListener('pointerdown', onPress)
  layer.addEventListener('click', onClick)
  document.addEventListener('keydown', onKey)
  removal.observe(document.body, { childList: true })
  document.body.style.overflow = 'hidden'
  first.focus({ preventScroll: true })
  const page = [...document.querySelectorAll('main, header, footer, .screens, .bottom-sheet')].filter(
    part => !part.closest('.lu-modal, [aria-modal="true"]'),
  )
  // A call may lie above.
  const dialogs = [...document.querySelectorAll('.dialog-layer')].filter(
    dialog => orderOf(dialog) <= orderOf(layer),
  )
  const behind = [...page, ...dialogs].filter(part => !part.contains(layer)).map(makeInert)
  window.dispatchEvent(new Event('lu:modal-opened'))

  return {
    onKey,
    release() {
      leave()
      for (const free of behind) free()
      layer.removeEventListener('pointerdown', onPress)
      layer.removeEventListener('click', onClick)
      document.removeEventListener('keydown', onKey)
      removal.disconnect()
      const others = [...document.querySelectorAll('.lu-modal:not([hidden])')].some(other => other !== layer)
      if (!others && !window.__luScrollLocks) document.body.style.overflow = ''
      const { activeElement } = document
      if (activeElement && activeElement !== document.body && !card.contains(activeElement)) return
      const opener = openers.find(
        element => element.isConnected && !layer.contains(element) && !element.closest('[inert]'),
      )
      if (opener) opener.focus({ preventScroll: true })
      else goOnBeside(places)
    },
  }
}

const orderOf = (layer: Element) => Number(getComputedStyle(layer).zIndex) || 0

/** Whether no other open modal lies above this one. */
function isOnTop(layer: HTMLElement) {
  const open = [...document.querySelectorAll<HTMLElement>('.lu-modal:not([hidden])')]
  return open.reduce((top, next) => (orderOf(next) >= orderOf(top) ? next : top), layer) === layer
}
