import type { ApiErrorShape } from '#core/globals/session.ts'
import type { PhoneOtpRequest } from '#core/records/auth.ts'
import { shortDetail } from '../verification/api.ts'
import { askForPhoneCode, sendPhoneProof } from './api.ts'

type Number = Omit<PhoneOtpRequest, 'code'>

/** Both throw what went wrong, in words for the person. */
export const sendPhoneCode = (number: Number) =>
  post(askForPhoneCode, number, 'Failed to send code. Please try again.')
export const confirmPhone = (number: Number, code: string) =>
  post(sendPhoneProof, { ...number, code }, 'Invalid or expired code.')

/** Whether the backend has had enough requests for a while. */
export const isTooSoon = (error: unknown) =>
  ((error as Error).cause as ApiErrorShape | undefined)?.status === 429

async function post(call: typeof askForPhoneCode, request: PhoneOtpRequest, otherwise: string) {
  // A code is good for minutes: neither it nor the wish for one may wait in a queue for the network.
  if (window.ApiUtils?._isOffline) throw new Error(otherwise)
  try {
    await call(request)
  } catch (cause) {
    throw new Error(shortDetail(cause, otherwise), { cause })
  }
}
