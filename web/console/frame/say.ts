import { shortText } from '#core/errors/short-text.ts'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'

type Words = 'detail' | 'message'

/**
 * Tells that something an administrator did has failed: by the error's `detail` or `message` where it is short enough,
 * else by the given text. What may have gone through isn't told as failed.
 */
export function sayFailed(error: unknown, otherwise: string, by?: Words, limit?: number) {
  if (isUnclear(error)) useToast().show(UNCLEAR, 'error')
  else sayNotLoaded(error, otherwise, by, limit)
}

/** The same where something was only to be read. */
export const sayNotLoaded = (error: unknown, otherwise: string, by: Words = 'detail', limit?: number) =>
  useToast().show(
    shortText((Object(error) as Partial<Record<Words, unknown>>)[by], otherwise, limit),
    'error',
  )
