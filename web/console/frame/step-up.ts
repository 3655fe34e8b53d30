import { reactive } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { unclearOr } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'
import { detailOf } from '#web/session/after-refusal.ts'
import { isOver } from '#web/session/end-warning.ts'
import { type AdminFetchError, refusalOf, send } from './admin-fetch.ts'
import { verifyPassword, verifyTotp } from './api.ts'

// What decides who may use the service needs a fresh proof of who decides: the password, then a code. It holds for the
// browser tab.

type Action = () => unknown

export const stepUp = reactive({
  mfaSessionToken: window.AdminMFA?.getSessionToken() ?? null,
  mfaModal: false,
  /** 1: password, 2: code. */
  mfaStep: 1 as 1 | 2,
  mfaPassword: '',
  mfaCode: '',
  /** Says that the password was right. */
  mfaToken: null as string | null,
  /** Runs once the proof is complete. */
  mfaAction: null as Action | null,
  mfaError: '',
  /** What the server said to the try without a proof. */
  mfaWhy: '',
  mfaSaving: false,
})

/** Counts the times that the dialog was opened or closed: an answer from before is no longer wanted. */
let turn = 0
/** Milliseconds in which a proof can't have run out: whatever is refused then is refused for itself. */
const FRESH = 60_000
let provedAt = Number.NEGATIVE_INFINITY

/** `why`: what was said when it was refused. It may be no proof that is missing. */
export function startMfa(action: Action, why = ''): undefined {
  turn++
  Object.assign(stepUp, {
    mfaAction: action,
    mfaStep: 1,
    mfaPassword: '',
    mfaCode: '',
    mfaToken: null,
    mfaError: '',
    mfaWhy: why,
    mfaSaving: false,
    mfaModal: true,
  })
}

/** Leaves the action undone. */
export function closeMfa() {
  turn++
  Object.assign(stepUp, {
    mfaAction: null,
    mfaPassword: '',
    mfaCode: '',
    mfaToken: null,
    mfaSaving: false,
    mfaModal: false,
  })
}

function refusedText(status: number, refused: string) {
  if (status === 429) return 'Too many attempts. Please wait a moment and try again.'
  return status < 500 ? refused : 'Network error'
}

/** The account was signed in elsewhere, for instance: no proof helps then. */
async function endsSession(reply: Response): Promise<boolean> {
  const detail = await detailOf(reply.clone())
  if (!isOver(detail)) return false
  window.ApiUtils?._handleAuthFailure(detail)
  return true
}

/** One step of the dialog: `accept` gets the reply, unless somebody closed the dialog meanwhile. */
async function submit(ask: () => Promise<Response>, refused: string, accept: (reply: object) => unknown) {
  if (stepUp.mfaSaving) return
  const mine = turn
  stepUp.mfaError = ''
  stepUp.mfaSaving = true
  try {
    const reply = await ask()
    const body: unknown = reply.ok && (await reply.json())
    if (mine !== turn) return
    if (reply.ok) await accept(Object(body))
    else if (!(await endsSession(reply))) stepUp.mfaError = refusedText(reply.status, refused)
  } catch {
    if (mine === turn) stepUp.mfaError = 'Network error'
  } finally {
    if (mine === turn) stepUp.mfaSaving = false
  }
}

export const mfaSubmitPassword = () =>
  submit(
    () => verifyPassword(stepUp.mfaPassword),
    'Invalid password',
    ({ mfa_token }: { mfa_token?: string }) => {
      stepUp.mfaToken = mfa_token ?? null
      stepUp.mfaPassword = ''
      stepUp.mfaStep = 2
    },
  )

export const mfaSubmitTotp = () =>
  submit(
    () => verifyTotp(stepUp.mfaToken, stepUp.mfaCode),
    'Invalid TOTP code',
    async ({ mfa_session_token }: { mfa_session_token?: string }) => {
      keepSession(mfa_session_token || null)
      provedAt = Date.now()
      stepUp.mfaModal = false
      await stepUp.mfaAction?.()
    },
  )

function keepSession(token: string | null) {
  stepUp.mfaSessionToken = token
  window.AdminMFA?.setSessionToken(token)
}

export const mfaHeaders = () => ({ 'X-MFA-Session': stepUp.mfaSessionToken ?? '' })

export interface Sensitive {
  method?: 'POST' | 'PATCH' | 'DELETE'
  body?: unknown
  /** Said of a refusal that has no short words of its own. */
  failed: string
  /** What of a refusal is shown: its text as it came, or the one that was made readable from whatever came. */
  by?: 'detail' | 'message'
  /** The whole action: it starts anew after the proof. */
  again: Action
  /** Asks what is, after a refusal or a lost answer: an earlier try may have done it. */
  isDone?: () => Promise<boolean>
}

/**
 * Sends what needs the proof. Resolves to the reply once it is done. Otherwise to undefined: then it has been told why,
 * or the dialog is open and `again` runs after it.
 */
export async function sendSensitive<T extends object>(
  path: string,
  { method = 'POST', body = {}, failed, by = 'detail', again, isDone = async () => false }: Sensitive,
): Promise<T | undefined> {
  if (!stepUp.mfaSessionToken) return startMfa(again)
  try {
    const sent = method === 'DELETE' ? {} : { body: JSON.stringify(body) }
    const reply = await send(path, { method, headers: mfaHeaders(), ...sent })
    if (reply.ok) return Object(await reply.json().catch(() => null))
    if (await endsSession(reply)) return
    if ([401, 403].includes(reply.status) && Date.now() - provedAt > FRESH) {
      keepSession(null)
      return startMfa(again, shortText((await refusalOf(reply)).detail, ''))
    }
    throw await refusalOf(reply)
  } catch (error) {
    if (await isDone().catch(() => false)) return {} as T
    const { detail, message } = Object(error) as Partial<AdminFetchError>
    const words = shortText(by === 'detail' && detail ? detail : message, failed)
    useToast().show(unclearOr(error, words), 'error')
  }
}
