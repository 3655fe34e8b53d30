/*
 * Fetches pages of users through `window.AdminUtils`, which must be there before the first call.
 */
import type { AdminUserPage } from '#core/records/admin-users.ts'

const ask = <T>(path: string) => window.AdminUtils!.adminFetch<T>(path)

export const fetchFlagged = (query: URLSearchParams) =>
  ask<AdminUserPage>(`/api/admin/users/flagged?${query}`)
export const searchUsers = (query: URLSearchParams) => ask<AdminUserPage>(`/api/admin/users?${query}`)
