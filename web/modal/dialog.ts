/*
 * Shows one dialog at a time in a shared container and offers this as `window.DialogUtils`. `show`
 * returns a promise that resolves with true on a confirm and rejects with false on a cancel.
 * `settle` holds the closing function of the open showing, through which a new dialog or the end
 * of a session cancels it.
 */
import type { DialogOptions, DialogType, DialogUtilsModule } from '#core/globals/dialogs.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { element } from '../frame/dom.ts'
import { type Attention, holdAttention } from './attention.ts'
import { nameCard } from './kind.ts'
import { type ButtonLook, button, card, cross, heading } from './parts.ts'

const types: Record<DialogType, { title: string; icon: string; look: ButtonLook }> = {
  error: { title: 'Error', icon: 'error', look: 'bad' },
  success: { title: 'Success', icon: 'check_circle', look: 'good' },
  warning: { title: 'Warning', icon: 'warning', look: 'warn' },
  info: { title: 'Information', icon: 'info', look: 'primary' },
}

/** Settles the showing that is open. */
let settle: ((confirmed: boolean) => void) | undefined
// In the app, no new page takes the question away: the next person would answer it.
atSessionEnd(() => settle?.(false))

/**
 * A container made here isn't in the page yet: `show` appends it once it is filled.
 */
function findContainer(): HTMLElement {
  const found = document.getElementById('dialog-container')
  if (found) return found
  const made = element('div', 'lu-modal')
  made.id = 'dialog-container'
  made.hidden = true
  return made
}

function show(message: string, title?: string, type: DialogType = 'info', options: DialogOptions = {}) {
  const { confirmText, cancelText, showCancel, signal, onConfirm, onCancel } = options
  // Only own keys count, so that a type such as "toString" gives the information look, not an
  // inherited function.
  const kind = Object.hasOwn(types, type) ? types[type] : types.info
  // The earlier showing must be cancelled before the container is filled anew, because its closing
  // hides that same container.
  settle?.(false)

  const container = findContainer()
  const answer = new Promise<true>((resolve, reject) => {
    let attention: Attention | undefined
    const close = (confirmed: boolean) => {
      // Each showing has its own `close`, so a late click or abort of an earlier one can't touch
      // the dialog that is open now.
      if (settle !== close) return
      settle = undefined
      attention?.release()
      container.hidden = true
      // The showing is fully closed by now, so a callback may open the next dialog. If it throws,
      // the promise still settles.
      try {
        if (confirmed) onConfirm?.()
        else onCancel?.()
      } finally {
        if (confirmed) resolve(true)
        else reject(false)
      }
    }
    settle = close
    const cancel = () => close(false)
    signal?.addEventListener('abort', cancel)

    const confirm = button(confirmText || 'OK', kind.look, () => close(true))
    confirm.id = 'dialog-confirm-btn'
    const buttons = [confirm]
    if (showCancel) {
      buttons.unshift(button(cancelText || 'Cancel', 'quiet', cancel))
      buttons[0]!.id = 'dialog-cancel-btn'
    }
    const corner = cross(cancel)
    corner.id = 'dialog-close-btn'

    const head = heading(kind.icon, title || kind.title, [message ?? ''], `centred ${kind.look}`)
    const shown = card([head], buttons)
    shown.prepend(corner)
    nameCard(shown, 'dialog')
    container.replaceChildren(shown)
    container.hidden = false
    // Last in the page, so that it lies above a modal that was opened since the first dialog.
    document.body.append(container)
    // Only now is the card visible in the document, so that the confirm button can take the focus.
    attention = holdAttention(container, shown, cancel, confirm)
  })
  // Who only tells something doesn't wait for the answer: a cancel is no error then.
  answer.catch(() => {})
  return answer
}

/**
 * The caller's title and options win over the preset ones. Without either title, `show` takes that
 * of the type.
 */
const ask =
  (type: DialogType, title?: string, preset?: DialogOptions): DialogUtilsModule['error'] =>
  (message, given, options) =>
    show(message, given ?? title, type, { ...preset, ...options })

window.DialogUtils = {
  show,
  error: ask('error'),
  success: ask('success'),
  warning: ask('warning'),
  info: ask('info'),
  confirm: ask('warning', 'Confirm', { showCancel: true }),
}
