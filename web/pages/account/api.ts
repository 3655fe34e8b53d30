import { passwordChange } from '#core/account/change-password.ts'
import { deletionOf } from '#core/account/delete-account.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type {
  AccountDeactivationRequest,
  ActivityLogEntry,
  DataExport,
  MfaSettingRequest,
  OAuthLinkStartReply,
  PasswordChangeRequest,
} from '#core/records/account.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { ask, askToStay } from '#web/settings/ask.ts'
import type { LinkedProvider } from './account.ts'

const jsonOf = async <T>(asked: Promise<Response>): Promise<T> => (await asked).json()

export const changePassword = (request: PasswordChangeRequest) =>
  passwordChange(() => ask('PUT', '/api/account/change-password', request), fetchActivity)

/** Where the answer got lost, or an earlier one did, the profile tells what is. */
const unlessSo = (send: () => Promise<unknown>, isSo: (me: Partial<OwnProfile>) => boolean) =>
  unlessDone(send, async () => isSo(await jsonOf(askToStay('GET', '/api/profile/me'))))

export const setSecondFactor = (request: MfaSettingRequest) =>
  unlessSo(
    () => ask('PUT', '/api/account/mfa', request),
    me => me.mfa_enabled === request.enabled,
  )

export const startLink = (provider: LinkedProvider) =>
  jsonOf<OAuthLinkStartReply>(ask('GET', `/api/account/oauth/${provider}/authorize`))
export const removeLink = (provider: LinkedProvider) =>
  unlessSo(
    () => ask('DELETE', `/api/account/oauth/${provider}`),
    me => me[`has_${provider}_linked`] === false,
  )

export const fetchOwnData = () => jsonOf<DataExport>(ask('GET', '/api/account/download-data'))
export async function fetchActivity(): Promise<ActivityLogEntry[]> {
  const reply = await jsonOf<{ events?: ActivityLogEntry[] } | null>(
    ask('GET', '/api/account/activity-log?limit=50'),
  )
  return reply?.events ?? []
}
export const endOtherSessions = () => ask('POST', '/api/account/logout-all-devices')

export const deactivate = (request: AccountDeactivationRequest) =>
  ask('PUT', '/api/account/deactivate', request)
export const deleteAccount = deletionOf(
  password => askToStay('DELETE', '/api/account/delete', { password }),
  () =>
    askToStay('GET', '/api/profile/me').then(
      () => false,
      ({ status }: ApiErrorShape) => status === 401,
    ),
)
