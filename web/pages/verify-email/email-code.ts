import { unlessDone } from '#core/errors/unless-done.ts'
import { isOwnEmail } from '#core/signup/own-contact.ts'
import { askForEmailCode, sendEmailProof } from '#web/registration/api.ts'
import { isShort } from '#web/registration/refusal-text.ts'

const answerTo = (request: Promise<Response>, noReply: string) =>
  request.catch(cause => {
    throw new Error(noReply, { cause })
  })

/** A backend in trouble, or something on the way that answers in its place, has not looked at the request. */
async function bodyOf(reply: Response, noReply: string): Promise<Record<string, unknown>> {
  const body = await reply.json().catch(() => null)
  if (!body || reply.status >= 500) throw new Error(noReply, { cause: reply.status })
  return body
}

/** Sends a code; returns what to say then, and throws what went wrong. */
export async function sendCodeTo(email: string): Promise<string> {
  const noReply = 'Network error. Please try again.'
  const reply = await answerTo(askForEmailCode({ email }), noReply)
  if (reply.ok) return 'Verification code sent successfully!'
  // The one that was sent shortly before still holds.
  if (reply.status === 429) return 'A code was just sent — check your inbox (including spam).'
  const { detail } = await bodyOf(reply, noReply)
  throw new Error(isShort(detail) ? detail : 'Failed to send verification code')
}

/** Confirms the address; returns and throws as above. */
export async function confirmEmail(email: string, code: string): Promise<string> {
  await unlessDone(
    () => sendProof(email, code),
    // The code is used up, too, when only the answer got lost.
    async () => {
      const me = await window.ProfileCache?.getProfile({ forceRefresh: true, skipAuthRedirect: true })
      return isOwnEmail(me, email)
    },
  )
  return 'Email verified successfully! Redirecting to login...'
}

async function sendProof(email: string, code: string): Promise<void> {
  const noReply = 'Network error. Please check your connection and try again.'
  const reply = await answerTo(sendEmailProof({ email, code }), noReply)
  // The code is used up now, whatever the answer's body is.
  if (!reply.ok) throw new Error(refusalIn(await bodyOf(reply, noReply)))
}

function refusalIn({ detail, error }: Record<string, unknown>): string {
  const words = detail || error
  if (isShort(words)) return words
  const { message } = Object(detail) as { message?: unknown }
  return typeof message === 'string' && message ? message : 'Verification failed'
}
