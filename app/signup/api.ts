/*
 * Holds the requests that signing up sends to the backend. Registration and mail codes go through
 * `sendForm` and resolve to the raw reply, which the caller has to read; phone codes go through
 * the session's `useApi`.
 */
import { unlessDone } from '#core/errors/unless-done.ts'
import type { EmailCodeRequest, PhoneOtpRequest, RegistrationRequest } from '#core/records/auth.ts'
import { isOwnPhone } from '#core/signup/own-contact.ts'
import { useApi } from '../session/useApi.ts'
import { useProfile } from '../session/useProfile.ts'
import { type Sending, sendForm } from '../signin/request.ts'

export const sendRegistration = (request: RegistrationRequest, sending: Sending) =>
  sendForm('/api/auth/register', request, sending)

export const askForEmailCode = (request: EmailCodeRequest, sending: Sending) =>
  sendForm('/api/auth/send-verification', request, sending)
export const sendEmailProof = (request: EmailCodeRequest, sending: Sending) =>
  sendForm('/api/auth/verify-email', request, sending)

export const askForPhoneCode = (request: Omit<PhoneOtpRequest, 'code'>) =>
  useApi().post('/api/auth/send-phone-otp', request)
/**
 * `Required` makes the code mandatory here. A failed call still counts as done when the profile
 * shows this number as the person's own.
 */
export const sendPhoneProof = (request: Required<PhoneOtpRequest>) =>
  unlessDone(
    () => useApi().post('/api/auth/verify-phone-otp', request),
    // The code is used up, too, when only the answer got lost.
    async () => isOwnPhone(await useProfile().loadProfile(true), request.phone),
  )
