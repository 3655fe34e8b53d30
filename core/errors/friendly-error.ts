import { isMachineTalk } from './machine-words.ts'

/** Longest text of the backend that people get to see, in UTF-16 units. */
const DETAIL_LIMIT = 240
/** The same for the message of an error that carries nothing better. */
const MESSAGE_LIMIT = 120

export const DEFAULT_MESSAGE = 'Something went wrong. Please try again.'

/** Lines for codes that come without a text of their own. */
const codeLines = new Map([
  ['invalid_credentials', 'Incorrect email or password.'],
  ['account_suspended', 'Your account has been suspended. Please contact support.'],
  ['account_locked', 'Your account is temporarily locked. Please try again later.'],
  ['email_not_verified', 'Please verify your email address to continue.'],
  ['too_many_attempts', 'Too many attempts. Please wait a moment and try again.'],
])

const isText = (value: unknown): value is string => typeof value === 'string'
const fits = (value: unknown): value is string =>
  isText(value) && value.length <= DETAIL_LIMIT && !isMachineTalk(value)
const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Finds the text written for people in the `detail` of a refusal, whatever its shape. */
export function friendlyDetail(detail: unknown): string | null {
  if (isText(detail)) {
    const text = detail.trim()
    return text && fits(text) ? text : null
  }
  if (Array.isArray(detail)) {
    const first = detail.find(item => isRecord(item) && isText(item.msg))
    return fits(first?.msg) ? first.msg : null
  }
  return isRecord(detail) ? fromRecord(detail) : null
}

function fromRecord(detail: Record<string, unknown>): string | null {
  const { messages, message, reason, error } = detail
  const rules = Array.isArray(messages) ? messages.filter(isText) : []
  if (rules.length) {
    const joined = rules.join(' • ')
    return fits(joined) ? joined : rules[0]!
  }
  if (fits(message)) return message
  const nested = detail.detail || detail.description || detail.label
  if (fits(nested)) return nested
  // A reason without a blank is a code, not a sentence.
  if (fits(reason) && reason !== error && /\s/.test(reason)) return reason
  const code = error || reason
  return isText(code) ? (codeLines.get(code) ?? null) : null
}

/** One line for people about whatever was caught: an error, a refusal's body or its bare detail. */
export function friendlyError(source: unknown, fallback?: unknown): string {
  const otherwise = isText(fallback) ? fallback : DEFAULT_MESSAGE
  if (source === null || source === undefined) return otherwise
  // A lost connection, in the browser's own words: "Failed to fetch", "Load failed".
  // Or an answer that was none: "Unexpected token '<'".
  if (source instanceof TypeError || source instanceof SyntaxError) return otherwise
  const error = isRecord(source) && isErrorLike(source) ? source : null
  const line = friendlyDetail(error ? (error.rawDetail ?? error.detail ?? error) : source)
  if (line) return line
  const message = isRecord(source) ? source.message : null
  const isTelling = isText(message) && !['', 'Request failed', '[object Object]'].includes(message)
  return isTelling && message.length <= MESSAGE_LIMIT && !isMachineTalk(message) ? message : otherwise
}

const isErrorLike = (source: object) =>
  source instanceof Error || ['rawDetail', 'detail', 'message', 'status'].some(name => name in source)
