import { shortText } from '#core/errors/short-text.ts'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'

/**
 * Tells that something an administrator did has failed: by the error's `detail` or `message` where it is short enough,
 * else by the given text. What may have gone through isn't told as failed.
 */
export function sayFailed(error: unknown, otherwise: string, by: 'detail' | 'message' = 'detail') {
  const words = (Object(error) as Partial<Record<typeof by, unknown>>)[by]
  useToast().show(isUnclear(error) ? UNCLEAR : shortText(words, otherwise), 'error')
}

/** The same where something was only to be read. */
export const sayNotLoaded = (error: unknown, otherwise: string) =>
  useToast().show(shortText((Object(error) as { detail?: unknown }).detail, otherwise), 'error')
