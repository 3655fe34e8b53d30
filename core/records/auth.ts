/** Reply of the token endpoints: either tokens, or a pending sign-in that waits for a second factor. */
export interface AuthTokenResponse {
  access_token?: string
  refresh_token?: string
  user_id?: number
  nickname?: string
  mfa_required?: boolean
  pending_id?: string
  email?: string
}

/** Payload of the access token. */
export interface AccessTokenClaims {
  /** Seconds since the epoch. */
  exp?: number
  uid?: number | string
  sub?: number | string
  [claim: string]: unknown
}

/** Detail of a 429. */
export interface RateLimitDetail {
  error: 'rate_limited'
  /** Seconds. */
  remaining_time: number
  /** The same in words. */
  remaining_time_formatted?: string
  message?: string
}

/** What the popup window at the end of a provider sign-in tells the window that opened it. */
export type ProviderSignInMessage =
  | { type: 'oauth-success'; access_token: string; refresh_token: string | null; state?: string }
  /** The account has a second factor: the sign-in goes on under this id. */
  | { type: 'oauth-mfa'; pending_id: string; email: string; state: string }
  | { type: 'oauth-error'; message: string }

/** Asks for an account. The reply is an `AuthTokenResponse`. */
export interface RegistrationRequest {
  nickname: string
  email: string
  password: string
  /** "1990-04-07" */
  birthday: string
  tos_accepted?: boolean
  turnstile_token?: string
}

/** Asks for a code by mail; with the code, confirms the address. */
export interface EmailCodeRequest {
  email: string
  code?: string
}

/** Asks for a code by text message; with the code, confirms the number. */
export interface PhoneOtpRequest {
  /** As the backend calls it, where the United Kingdom is "UK"; or a dialling code, such as "+44". */
  country: string
  /** Without the dialling code. */
  phone: string
  code?: string
}
