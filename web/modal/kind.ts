import { stacking } from '#core/look/stacking.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { typedWords } from '#core/page/typed-words.ts'
import { element } from '../frame/dom.ts'
import { askFirst } from './ask-first.ts'
import { type Attention, holdAttention } from './attention.ts'

interface Look {
  /** The layer's element id. */
  id?: string
  /** Stacking order. */
  order?: number
  /** Shows without fading in. */
  atOnce?: boolean
  /** Ends what runs for an open card. */
  closing?: () => void
}

/** The window global of one kind of modal starts from this: a page has at most one open modal of each kind. */
export function modalKind(name: string, { id, order = stacking.MODAL, atOnce, closing }: Look = {}) {
  let attention: Attention | undefined
  let stopHearing: (() => void) | undefined
  /** Until the open modal is closed, perhaps by its answer. */
  let shown: AbortController | undefined
  const kind = {
    /** The open modal's dimmed layer. */
    _overlay: null as HTMLElement | null,
    _escHandler: null as ((event: KeyboardEvent) => void) | null,

    close() {
      stopHearing?.()
      shown?.abort()
      closing?.()
      const overlay = kind._overlay
      kind._overlay = null
      kind._escHandler = null
      attention?.release()
      attention = undefined
      overlay?.remove()
    },

    /** Puts the card on the page. Whoever opens a modal has closed the one before. */
    _show(card: HTMLElement) {
      const overlay = element('div', atOnce ? 'lu-modal at-once' : 'lu-modal', card)
      if (id) overlay.id = id
      overlay.style.zIndex = String(order)
      nameCard(card, name)
      document.body.append(overlay)
      shown = new AbortController()
      const { signal } = shown
      const words = typedWords()
      card.addEventListener('focusin', words.onFocus)
      attention = holdAttention(overlay, card, async () => {
        if (overlay.isConnected && words.areIn(card) && !(await mayGo(signal))) return
        if (kind._overlay === overlay) kind.close()
      })
      // In the app, no new page takes it away for the next person.
      stopHearing = atSessionEnd(kind.close)
      kind._overlay = overlay
      kind._escHandler = attention.onKey
      return overlay
    },
  }
  return kind
}
export type ModalKind = ReturnType<typeof modalKind>

/** Escape, the way back and a click beside a card are easily done, and what was written there would go with it. */
const mayGo = (signal: AbortSignal) =>
  askFirst('What you have written here will be lost.', 'Leave without sending?', {
    confirmText: 'Leave',
    cancelText: 'Keep Writing',
    signal,
  })

/** Tells screen readers what the card is: a dialog called by its heading. */
export function nameCard(card: HTMLElement, name: string) {
  card.role = 'dialog'
  card.ariaModal = 'true'
  card.tabIndex = -1
  const title = card.querySelector('h2')
  if (!title) return
  title.id ||= `${name}-title`
  card.setAttribute('aria-labelledby', title.id)
}
