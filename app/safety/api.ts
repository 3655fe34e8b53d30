import type { UserReport } from '#core/records/reports.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const sendReport = (report: UserReport) => api.post('/api/trust/report', report)

/** Now or not at all: the screen waits for it. */
export const acceptTerms = () => api.post('/api/auth/accept-terms', {})
