/*
 * Posts a report about a user by way of `directPost`.
 */
import type { UserReport } from '#core/records/reports.ts'
import { directPost } from '../http/direct.ts'

export const sendReport = (report: UserReport) => directPost('/api/trust/report', report)
