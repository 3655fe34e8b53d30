/*
 * Sends the tax requests and unwraps each reply in `bodyOf`, so callers get parsed JSON or an
 * error with the HTTP status and the service's detail.
 */
import type { Form1099Record, TaxStatus, W9Submission } from '#core/records/tax.ts'
import { segment } from '#core/text/segment.ts'
import { directPost, directRequest } from '../http/direct.ts'

async function bodyOf<T>(asked: Promise<Response>): Promise<T> {
  const reply = await asked
  // An empty or unreadable body counts as `{}`, which keeps the status of a refusal from being
  // lost to a parsing error.
  const body = await reply.json().catch(() => ({}))
  if (reply.ok) return body
  throw Object.assign(new Error('Tax compliance request failed'), {
    status: reply.status,
    detail: body?.detail,
  })
}

export const getTaxStatus = () => bodyOf<TaxStatus>(directRequest('/api/tax/status'))
export const submitW9 = (data: W9Submission) => bodyOf<unknown>(directPost('/api/tax/w9', data))
export const get1099 = (year: number) =>
  bodyOf<Form1099Record>(directRequest(`/api/tax/1099/${segment(year)}`))
