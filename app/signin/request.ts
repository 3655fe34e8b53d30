import { friendlyError } from '#core/errors/friendly-error.ts'
import { isDecided } from '#core/errors/unclear.ts'
import { isNative } from '../native/phone.ts'

/** Milliseconds until the backend must have begun to answer. */
const PATIENCE = 15_000
const LATER = 'Server is not responding. Please try again later.'

/** The backend's origin; with none configured, where it listens on a developer's machine. */
export const apiBase = (): string => window.AuthUtils?.getAPI() ?? window.AppConfig?.API_BASE_URL ?? ''

/** A failure that can be told to the person as it stands. */
export class SignInError extends Error {
  declare status?: number
  /** What the backend says of a refusal. */
  declare detail?: unknown
  /** Nothing came back: what was asked may be done all the same. */
  declare isTimeout?: boolean
}

/** Whether the backend has looked at what was typed, and doesn't take it: here, 401 is its word for a wrong password. */
export const isRefusal = (error: unknown): boolean => Object(error).status === 401 || isDecided(error)

/** What came in place of a yes. `fault` is what it says of the person's input where the backend has no words of its own. */
export function refusal(status: number, body: unknown, fault: string): SignInError {
  const text = friendlyError(body, isRefusal({ status }) ? fault : LATER)
  return Object.assign(new SignInError(text), { status, detail: Object(body).detail })
}

export interface Reply {
  ok: boolean
  status: number
  body: Record<string, unknown>
}

export interface Sending {
  headers?: Record<string, string>
  /** Cookies go along unless it says otherwise. */
  credentials?: RequestCredentials
  /** Gives up when it is aborted. */
  leaving?: AbortSignal
  /** What to tell when nothing comes back, in place of hints for the app's builder. */
  noReply?: string
}

/**
 * Sends one of the sign-in forms: straight to the backend, without a token, the offline queue or the handling of
 * refused sessions.
 */
export async function postForm(path: string, fields: object, options?: Sending): Promise<Reply> {
  const reply = await sendForm(path, fields, options)
  const { ok, status } = reply
  const body = await reply.json().catch(cause => {
    throw Object.assign(new SignInError(LATER, { cause }), { status })
  })
  return { ok, status, body }
}

/** The same for replies that may be no JSON. */
export async function sendForm(
  path: string,
  fields: object,
  { headers, credentials = 'include', leaving, noReply: unreachable }: Sending = {},
): Promise<Response> {
  const ending = new AbortController()
  const leave = () => ending.abort()
  leaving?.addEventListener('abort', leave)
  let tooLate = false
  const timer = setTimeout(() => {
    tooLate = true
    ending.abort()
  }, PATIENCE)
  try {
    return await fetch(apiBase() + path, {
      method: 'POST',
      credentials,
      headers: { 'Content-Type': 'application/json', ...headers },
      body: JSON.stringify(fields),
      signal: ending.signal,
    }).catch(cause => {
      const text = tooLate ? LATER : (unreachable ?? noReply())
      throw Object.assign(new SignInError(text, { cause }), { isTimeout: true })
    })
  } finally {
    clearTimeout(timer)
    leaving?.removeEventListener('abort', leave)
  }
}

const isPrivate = (host: string) => /^(192\.168|10\.\d+|172\.(1[6-9]|2\d|3[01]))\.\d+\.\d+$/.test(host)
/** The service's own domain, whatever stands in front of it. */
const domain = new URL(__SITE_ORIGIN__).hostname.replace(/^www\./, '')

/** Says why nothing came back. On a phone the reason may be how the app was built, so its builder gets a hint. */
export function noReply(onPhone = isNative(), base = apiBase()): string {
  if (!onPhone || !URL.canParse(base)) return 'Network error. Please check your connection.'
  const { hostname, host } = new URL(base)
  if (['localhost', '127.0.0.1', '[::1]'].includes(hostname))
    return 'Cannot reach the API on the local machine. Build the app again and copy its web files into the native shell.'
  if (isPrivate(hostname))
    return `Cannot reach ${host}. On a cellular connection, join the Wi-Fi of the development server, or build the app with a remote HTTPS API.`
  if (hostname === domain || hostname.endsWith(`.${domain}`))
    return 'Cannot reach the server. Please check your connection and try again.'
  return `Cannot reach API at ${host}. Is the server running?`
}
