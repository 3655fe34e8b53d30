/** Too many attempts: seconds until the next one, when the backend says. */
export interface ProviderPause {
  rateLimited: true
  retryAfterSeconds: number | null
}

/** Ends a sign-in with a provider; the message is for the person. */
export class ProviderError extends Error {
  constructor(
    message: string,
    readonly pause?: ProviderPause,
  ) {
    super(message)
  }
}

/** What the backend says with a 429: a record, a text, or nothing that can be read. */
export function pauseFrom(detail: unknown): ProviderError {
  const { message = detail, remaining_time: wait } = Object(detail)
  return new ProviderError(
    typeof message === 'string' && message.length <= 160
      ? message
      : 'Too many attempts. Please wait a moment and try again.',
    { rateLimited: true, retryAfterSeconds: Number.isFinite(wait) && wait > 0 ? wait : null },
  )
}
