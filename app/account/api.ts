import { passwordChange } from '#core/account/change-password.ts'
import { deletionOf } from '#core/account/delete-account.ts'
import type {
  AccountDeletionRequest,
  ActivityLogEntry,
  DataExport,
  EmailChangeConfirmation,
  EmailChangeRequest,
  MfaSettingRequest,
  PasswordChangeRequest,
} from '#core/records/account.ts'
import { fetchOwnProfile } from '../profile/api.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const requestEmailChange = (request: EmailChangeRequest) =>
  api.put('/api/account/change-email', request)
export const confirmEmailChange = (request: EmailChangeConfirmation) =>
  api.post('/api/account/confirm-email-change', request)
export const changePassword = (request: PasswordChangeRequest) =>
  passwordChange(() => api.put('/api/account/change-password', request), fetchActivity)
export const setSecondFactor = (request: MfaSettingRequest) => api.put('/api/account/mfa', request)

export async function fetchActivity(): Promise<ActivityLogEntry[]> {
  const reply = await api.get<{ events?: ActivityLogEntry[] } | null>('/api/account/activity-log?limit=30')
  return reply?.events ?? []
}
export const fetchOwnData = () => api.get<DataExport>('/api/account/download-data')

export const endAllSessions = () => api.post('/api/account/logout-all-devices')
export const deleteAccount = deletionOf(
  (password: string) => {
    const request: AccountDeletionRequest = { password, reason: 'User requested account deletion' }
    return api.post('/api/account/delete', request)
  },
  () =>
    fetchOwnProfile().then(
      () => false,
      (failure: Error) => failure.message === 'Authentication required',
    ),
)
