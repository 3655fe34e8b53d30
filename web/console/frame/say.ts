import { shortText } from '#core/errors/short-text.ts'
import { unclearOr } from '#core/errors/unclear.ts'
import { useToast } from '#ui/useToast.ts'

type Words = 'detail' | 'message'

const wordsOf = (error: unknown, otherwise: string, by: Words = 'detail', limit?: number) =>
  shortText((Object(error) as Partial<Record<Words, unknown>>)[by], otherwise, limit)

/**
 * Tells that something an administrator did has failed: by the error's `detail` or `message` where it is short enough,
 * else by the given text. What may have gone through isn't told as failed.
 */
export const sayFailed = (error: unknown, ...words: [string, Words?, number?]) =>
  useToast().show(unclearOr(error, wordsOf(error, ...words)), 'error')

/** The same where something was only to be read. */
export const sayNotLoaded = (error: unknown, ...words: [string, Words?, number?]) =>
  useToast().show(wordsOf(error, ...words), 'error')
