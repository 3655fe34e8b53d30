import { shortText } from '#core/errors/short-text.ts'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'

/** Why something wasn't done, in the backend's own words where they are short. What may have worked never reads as failed. */
export function sayFailed(error: unknown, otherwise: string) {
  const { detail } = Object(error) as Partial<ApiErrorShape>
  window.ToastUtils?.show(isUnclear(error) ? UNCLEAR : shortText(detail, otherwise), 'error')
}
