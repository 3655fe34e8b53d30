import { shortText } from '#core/errors/short-text.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import type { EmailCodeRequest } from '#core/records/auth.ts'
import { isOwnEmail } from '#core/signup/own-contact.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useProfile } from '../session/useProfile.ts'
import { refusal, type Sending, SignInError } from '../signin/request.ts'
import { askForEmailCode, sendEmailProof } from './api.ts'

type Call = (request: EmailCodeRequest, sending: Sending) => Promise<Response>
async function post(call: Call, request: EmailCodeRequest, noReply: string): Promise<Response> {
  if (window.AppConfig?.API_CONFIG_ERROR) throw new SignInError(noReply)
  return call(request, { credentials: 'same-origin' }).catch(cause => {
    throw new SignInError(noReply, { cause })
  })
}

/** Confirms an address with the code that was sent to it. A refusal is thrown in words for the person. */
export const confirmEmail = (email: string, code: string): Promise<void> =>
  // An earlier try may have used the code up, and only its answer got lost.
  unlessDone(
    () => sendProof(email, code),
    async () => {
      // An address can be confirmed before anybody signs in.
      const isIn = localStorage.getItem(sessionKeys.accessToken)
      return !!isIn && isOwnEmail(await useProfile().loadProfile(true), email)
    },
  )

async function sendProof(email: string, code: string): Promise<void> {
  const noReply = 'Network error. Please try again.'
  const reply = await post(sendEmailProof, { email, code }, noReply)
  // The code is used up now, whatever the answer's body is.
  if (reply.ok) return
  // Something on the way that answers in the backend's place has not looked at the code.
  const body = await reply.json().catch(cause => {
    throw new SignInError(noReply, { cause })
  })
  throw refusal(reply.status, body, 'Invalid verification code.')
}

/** Sends a code to an address. True when the one sent shortly before still holds. */
export async function sendEmailCode(email: string): Promise<boolean> {
  const noReply = 'Network error — check your connection and try again.'
  const reply = await post(askForEmailCode, { email }, noReply)
  if (reply.ok || reply.status === 429) return reply.status === 429
  const { detail } = (await reply.json().catch(() => null)) ?? {}
  throw new SignInError(shortText(detail, 'Could not send a new code. Please try again.'))
}
