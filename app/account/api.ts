/*
 * Sends the account's e-mail change and its deletion to the backend through the shared `service`.
 */
import { PATIENTLY } from '#core/account/api.ts'
import { deletionOf } from '#core/account/delete-account.ts'
import { service } from '#core/page/service.ts'
import { fetchOwnProfile } from '#core/profile/api.ts'
import type {
  AccountDeletionRequest,
  EmailChangeConfirmation,
  EmailChangeRequest,
} from '#core/records/account.ts'

export const requestEmailChange = (request: EmailChangeRequest) =>
  service.put('/api/account/change-email', request)
export const confirmEmailChange = (request: EmailChangeConfirmation) =>
  service.post('/api/account/confirm-email-change', request)

/**
 * The second function tells whether the account is gone, judged by reading the own profile: only
 * the failure 'Authentication required' gives true. A profile that can be read gives false, and so
 * does another failure, such as a lost network.
 */
export const deleteAccount = deletionOf(
  (password: string) => {
    const request: AccountDeletionRequest = { password, reason: 'User requested account deletion' }
    return service.post('/api/account/delete', request, PATIENTLY)
  },
  () =>
    fetchOwnProfile().then(
      () => false,
      (failure: Error) => failure.message === 'Authentication required',
    ),
)
