/*
 * Account requests, each sent through a Way that the caller can hand in, or else through the
 * page's service. Most pass the reply on as it comes; the password change goes through
 * passwordChange, which may read the activity log to settle a failure.
 */
import type { RequestOptions } from '../globals/session.ts'
import { service, type Way } from '../page/service.ts'
import type {
  ActivityLogEntry,
  DataExport,
  MfaSettingRequest,
  PasswordChangeRequest,
} from '../records/account.ts'
import { passwordChange } from './change-password.ts'

/** The latest first. */
export async function fetchActivity(limit: number, { get }: Way = service): Promise<ActivityLogEntry[]> {
  const reply = await get<{ events?: ActivityLogEntry[] } | null>(`/api/account/activity-log?limit=${limit}`)
  return reply?.events ?? []
}
export const fetchOwnData = ({ get }: Way = service) => get<DataExport>('/api/account/download-data')

/** For what can't be tried twice: nobody is to wonder whether their old password, or their account, is still there. */
export const PATIENTLY: RequestOptions = { timeoutMs: 60_000 }

/**
 * The log is read by the same way as the change was sent. The change must be among the latest 30
 * entries to be recognised.
 */
export const changePassword = (request: PasswordChangeRequest, way: Way = service) =>
  passwordChange(
    () => way.put('/api/account/change-password', request, PATIENTLY),
    () => fetchActivity(30, way),
  )
export const setSecondFactor = (request: MfaSettingRequest, { put }: Way = service) =>
  put('/api/account/mfa', request)
export const endAllSessions = ({ post }: Way = service) => post('/api/account/logout-all-devices')
