/*
 * Sends the requests of a sign-up: the registration, its draft, the captcha check, and the codes
 * for phone, email and second factor. Email codes and the second factor use a plain fetch that
 * resolves to the raw reply even when refused, so callers have to look at its status. The phone
 * calls share `phonePath`, which picks their address by the draft kept for this tab.
 */
import { unlessDone } from '#core/errors/unless-done.ts'
import { service } from '#core/page/service.ts'
import type {
  AuthTokenResponse,
  EmailCodeRequest,
  PhoneOtpRequest,
  RegistrationRequest,
} from '#core/records/auth.ts'
import { isOwnPhone } from '#core/signup/own-contact.ts'
import { tabKeys } from '#core/storage/session.ts'
import { apiBase } from '#web/http/api-base.ts'

const json = (body: unknown): RequestInit => ({
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify(body),
})
const postPlain = (path: string, body: unknown) => fetch(apiBase('local') + path, json(body))

export async function sendRegistration(request: RegistrationRequest): Promise<AuthTokenResponse> {
  const path = '/api/auth/register'
  // Without `ApiUtils` on the page the request goes out by hand, and a refusal becomes an error
  // with `status` and `detail` on it.
  if (window.ApiUtils) return service.post(path, request)
  const reply = await fetch(apiBase('local') + path, { ...json(request), credentials: 'include' })
  if (reply.ok) return reply.json()
  const { detail, message } = await reply.json().catch(() => ({ detail: 'Request failed' }))
  // `detail` may be a list or an object. The first of the two that is a text becomes the message:
  // `{ detail: [], message: 'No' }` gives 'No'. The raw `detail` still goes along on the error.
  const words = [detail, message].find(text => typeof text === 'string') ?? 'Request failed'
  throw Object.assign(new Error(words), { status: reply.status, detail })
}

export const checkCaptcha = (token: string, email: string) =>
  service.post('/api/auth/verify-turnstile', { token, email })

/** A registration without an account so far: the backend keeps it under the returned name. */
export const startDraft = () => service.post<{ draft_token: string }>('/api/auth/draft/start', {})
export const fillDraft = (draft: string, data: { email: string; password: string }) =>
  service.patch(`/api/auth/draft/${draft}`, { step: 1, data })

/** A phone belongs to the registration that this tab has begun, else to whoever is signed in. */
function phonePath(call: string) {
  // Read anew at each call: with the draft `abc` a code is asked for at
  // `/api/auth/draft/abc/send-phone-otp`, without one at `/api/auth/send-phone-otp`.
  const draft = sessionStorage.getItem(tabKeys.draftToken)
  return draft ? `/api/auth/draft/${draft}/${call}` : `/api/auth/${call}`
}
export const askForPhoneCode = (request: PhoneOtpRequest) =>
  service.post(phonePath('send-phone-otp'), request)
export const sendPhoneProof = (request: Required<PhoneOtpRequest>) =>
  unlessDone(
    () => service.post(phonePath('verify-phone-otp'), request),
    // The code is used up, too, when only the answer got lost.
    async () => {
      // A profile kept from before the attempt could not show the newly confirmed phone, hence the
      // forced refresh.
      const me = await window.ProfileCache?.getProfile({ forceRefresh: true, skipAuthRedirect: true })
      return isOwnPhone(me, request.phone)
    },
  )

export const askForEmailCode = (request: EmailCodeRequest) =>
  postPlain('/api/auth/send-verification', request)
export const sendEmailProof = (request: Required<EmailCodeRequest>) =>
  postPlain('/api/auth/verify-email', request)

export const sendSecondFactor = (request: { pending_id: string; code: string; fingerprint: string }) =>
  postPlain('/api/auth/mfa/verify', request)
