/*
 * Sends the account page's changes to the service. Switching the second factor and removing a link
 * go through `unlessSo`, which can compare the profile with the wish when a send fails; deletion
 * brings a profile check of its own. Starting a link and deactivating have no such check.
 */
import * as api from '#core/account/api.ts'
import { deletionOf } from '#core/account/delete-account.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { fetchOwnProfile } from '#core/profile/api.ts'
import type {
  AccountDeactivationRequest,
  MfaSettingRequest,
  OAuthLinkStartReply,
} from '#core/records/account.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { askToStay, forms, formsToStay } from '#web/settings/ask.ts'
import type { LinkedProvider } from './account.ts'

/** Where the answer got lost, or an earlier one did, the profile tells what is. */
const unlessSo = (send: () => Promise<unknown>, isSo: (me: Partial<OwnProfile>) => boolean) =>
  unlessDone(send, async () => isSo((await fetchOwnProfile(formsToStay)) ?? {}))

/**
 * The comparison is strict, so a profile that lacks `mfa_enabled` confirms neither on nor off.
 */
export const setSecondFactor = (request: MfaSettingRequest) =>
  unlessSo(
    () => api.setSecondFactor(request, forms),
    me => me.mfa_enabled === request.enabled,
  )

const linkTo = (provider: LinkedProvider) => `/api/account/oauth/${provider}`
export const startLink = (provider: LinkedProvider) =>
  forms.get<OAuthLinkStartReply>(`${linkTo(provider)}/authorize`)
/**
 * For `google` this reads `has_google_linked`. Only an explicit false counts as removed: the empty
 * object that stands in for a missing profile gives undefined.
 */
export const removeLink = (provider: LinkedProvider) =>
  unlessSo(
    () => forms.del(linkTo(provider)),
    me => me[`has_${provider}_linked`] === false,
  )

export const deactivate = (request: AccountDeactivationRequest) =>
  forms.put('/api/account/deactivate', request)
/** Unlike the app's, with the method that deletes. */
export const deleteAccount = deletionOf(
  password => askToStay('DELETE', '/api/account/delete', { password }),
  () =>
    fetchOwnProfile(formsToStay).then(
      () => false,
      ({ status }: ApiErrorShape) => status === 401,
    ),
)
