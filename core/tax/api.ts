/*
 * Asks the backend for tax records and sends the W-9; a caller may pass its own way there, else
 * the shared service carries the request.
 */
import { service, type Way } from '../page/service.ts'
import type { Form1099Record, TaxStatus, W9Submission } from '../records/tax.ts'
import { segment } from '../text/segment.ts'

export const fetchTaxStatus = ({ get }: Way = service) => get<TaxStatus>('/api/tax/status')
export const sendW9 = (form: W9Submission, { post }: Way = service) => post<unknown>('/api/tax/w9', form)
export const fetch1099 = (year: number, { get }: Way = service) =>
  get<Form1099Record>(`/api/tax/1099/${segment(year)}`)
