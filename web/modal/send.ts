import { shortText } from '#core/errors/short-text.ts'
import type { ToastType } from '#core/globals/interface.ts'
import { directRequest } from '../http/direct.ts'
import type { ModalKind } from './kind.ts'

export const toast = (message: string, type: ToastType) => window.ToastUtils?.showToast(message, type)

/** The reply's own words for the user, where they are short enough to be meant for one. */
export async function refusalText(reply: Response, otherwise: string): Promise<string> {
  const body = (await reply.json().catch(() => null)) as { detail?: unknown } | null
  return shortText(body?.detail, otherwise)
}

interface SendForm<Result> {
  modal: ModalKind
  button: HTMLButtonElement
  /** The button's words while the request is under way. */
  busy: string
  /** Whether the form is complete. The button is off while it isn't. */
  ready: () => boolean
  path: string
  body: () => unknown
  /** Reads a good reply. */
  read?: (reply: Response) => Promise<Result>
  done: (result: Result) => string
  after?: (result: Result) => void
  refused: string
  unreachable: string
  /** Begins the console line about a request that failed. */
  log?: string
}

/** Makes the button send its form; returns a function to call whenever the form has changed. */
export function sendForm<Result = undefined>(form: SendForm<Result>): () => void {
  const { modal, button, ready } = form
  const label = button.textContent
  let sending = false
  const update = () => {
    button.disabled = sending || !ready()
    button.textContent = sending ? form.busy : label
  }

  async function send() {
    if (sending || !ready()) return
    const card = modal._overlay
    const body = JSON.stringify(form.body())
    sending = true
    update()
    const failed = (message: string) => {
      toast(message, 'error')
      sending = false
      update()
      if (document.activeElement === document.body) button.focus()
    }
    let result: Result
    let message: string
    try {
      const headers = { 'Content-Type': 'application/json' }
      const reply = await directRequest(form.path, { method: 'POST', headers, body })
      if (!reply.ok) return failed(await refusalText(reply, form.refused))
      result = (await form.read?.(reply)) as Result
      message = form.done(result)
    } catch (error) {
      if (form.log) console.error(form.log, error)
      return failed(form.unreachable)
    }
    toast(message, 'success')
    // The user may have closed this card meanwhile and be writing in the next one.
    if (modal._overlay === card) modal.close()
    form.after?.(result)
  }

  button.addEventListener('click', send)
  update()
  return update
}
