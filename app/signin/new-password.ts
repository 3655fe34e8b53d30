import { SAVED_PERHAPS } from '#core/signup/reset-link.ts'
import { setNewPassword } from './api.ts'
import { type Sending, SignInError } from './request.ts'

const SPENT = 'This link is too old, or used already. Ask for a new one at "Forgot Password?".'

/** Sends new passwords with the link from one mail, which is good for one of them. */
export function newPasswordSender() {
  /** The link may have done its work. */
  let isUnanswered = false
  return async (fields: object, sending: Sending): Promise<Response> => {
    const reply = await setNewPassword(fields, sending).catch(error => {
      isUnanswered = true
      throw error
    })
    if (reply.ok) return reply
    const { detail } = Object(
      await reply
        .clone()
        .json()
        .catch(() => null),
    )
    if (Object(detail).error === 'invalid_token') throw new SignInError(isUnanswered ? SAVED_PERHAPS : SPENT)
    return reply
  }
}
