import { failureText, unclearOr } from '#core/errors/unclear.ts'
import type { ToastType } from '#core/globals/interface.ts'
import type { ModalKind } from './kind.ts'

export const toast = (message: string, type: ToastType) => window.ToastUtils?.showToast(message, type)

interface Press {
  button: HTMLButtonElement
  /** The button's words while it works. */
  busy: string
  /** Its other words, where they change with the form. */
  words?: () => string
  /** Whether the form is complete. The button is off while it isn't. */
  ready: () => boolean
}
interface SendForm extends Press {
  modal: ModalKind
  /** Sends what the form holds. */
  send: () => Promise<unknown>
  done: () => string
  after?: () => void
  refused: string
  unreachable: string
  /** Begins the console line about a request that failed. */
  log?: string
}

/**
 * Makes the button do something that takes a while, once at a time; returns a function to call whenever the form has
 * changed.
 */
export function workOnPress({ button, busy, words, ready }: Press, work: () => Promise<unknown>): () => void {
  const label = button.textContent
  let isBusy = false
  const update = () => {
    button.disabled = isBusy || !ready()
    button.textContent = isBusy ? busy : (words?.() ?? label)
  }
  button.addEventListener('click', async () => {
    if (isBusy || !ready()) return
    isBusy = true
    update()
    await work()
    isBusy = false
    update()
    if (document.activeElement === document.body) button.focus()
  })
  update()
  return update
}

/** Makes the button send its form; returns a function to call whenever the form has changed. */
export function sendForm(form: SendForm): () => void {
  const { modal } = form
  return workOnPress(form, async () => {
    const card = modal._overlay
    try {
      await form.send()
    } catch (error) {
      if (form.log) console.error(form.log, error)
      if (Object(error).status) return toast(failureText(error, form.refused), 'error')
      return toast(unclearOr(error, form.unreachable), 'error')
    }
    toast(form.done(), 'success')
    // The user may have closed this card meanwhile and be writing in the next one.
    if (modal._overlay === card) modal.close()
    form.after?.()
  })
}
