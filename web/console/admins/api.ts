/*
 * Asks the console's backend for administrators and users, through `AdminUtils`, which must be on
 * the window by then. `rightsPath` merely builds an address.
 */
import type { AdminUser, AdminUserPage } from '#core/records/admin-users.ts'

const ask = <T>(path: string) => window.AdminUtils!.adminFetch<T>(path)

export const fetchAdmins = () => ask<AdminUser[]>('/api/admin/admins')
export const searchUsers = (search: string) =>
  ask<AdminUserPage>(`/api/admin/users?${new URLSearchParams({ search, page: '1', page_size: '10' })}`)
export const rightsPath = (userId: number, kind: 'grant-admin' | 'revoke-admin') =>
  `/api/admin/users/${userId}/${kind}`
