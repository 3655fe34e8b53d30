/*
 * Sends the requests of the moderation page through the admin client. `window.AdminUtils` is
 * looked up at each call, so it has to exist by then, not yet at import.
 */
import type { FlaggedMessage, ModerationFlagPage } from '#core/records/moderation.ts'

const ask = <T>(path: string, options?: RequestInit) => window.AdminUtils!.adminFetch<T>(path, options)

export const fetchFlags = (query: URLSearchParams) =>
  ask<ModerationFlagPage>(`/api/admin/moderation-flags?${query}`)
export const fetchMessage = (flagId: number) =>
  ask<FlaggedMessage>(`/api/admin/moderation-flags/${flagId}/message`)
export const sendVerdict = (flagId: number, review_outcome: string) =>
  ask(`/api/admin/moderation-flags/${flagId}`, { method: 'PATCH', body: JSON.stringify({ review_outcome }) })
