/*
 * Gives the tax screens typed calls for the status, the W-9 and a year's 1099, and passes each
 * answer on unchanged.
 */
import type { Form1099Record, TaxStatus, W9Submission } from '#core/records/tax.ts'
import { segment } from '#core/text/segment.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const fetchTaxStatus = () => api.get<TaxStatus | null>('/api/tax/status')
export const sendW9 = (form: W9Submission) => api.post<unknown>('/api/tax/w9', form)
export const fetch1099 = (year: number) => api.get<Form1099Record>(`/api/tax/1099/${segment(year)}`)
