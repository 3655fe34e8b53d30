import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'

/** Why the server didn't take a party, in words for people. */
export function refusalOf(error: unknown, otherwise: string): string {
  const { status, rawDetail, detail = rawDetail, message } = Object(error) as Partial<ApiErrorShape>
  if (status !== 422 || !Array.isArray(detail) || !detail.length)
    return shortText(detail, shortText(message, otherwise))
  // An item of a list is named by its number, after the list's own name.
  const path: unknown[] = Object(detail[0]).loc ?? []
  const field = path.findLast(part => typeof part === 'string' && part !== 'body')
  const name = String(field ?? '')
    .replaceAll('_', ' ')
    .trim()
  return name ? `Please check the "${name}" field` : otherwise
}
