/*
 * Builds the requests for moderation history, unsuspension and honey-pots, all sent through the
 * console's `adminFetch`.
 */
import type { AdminUser, ModerationHistory } from '#core/records/admin-users.ts'

const ask = <T>(path: string, options?: RequestInit) => window.AdminUtils!.adminFetch<T>(path, options)
/**
 * The id may be typed by hand; encoding keeps it one path segment, so `a/b` becomes `a%2Fb`.
 */
const userPath = (secureId: string) => `/api/admin/users/by-secure-id/${encodeURIComponent(secureId)}`

export const fetchHistory = (secureId: string) =>
  ask<ModerationHistory>(`${userPath(secureId)}/moderation-history`)
export const unsuspend = (secureId: string, reason: string) =>
  ask(`${userPath(secureId)}/unsuspend`, { method: 'POST', body: JSON.stringify({ reason }) })

export const fetchHoneyPots = () => ask<AdminUser[] | { items?: AdminUser[] }>('/api/admin/honey-pots')
/**
 * Names the wanted state instead of flipping it.
 */
export const setHoneyPot = (userId: number, enable: boolean) =>
  ask(`/api/admin/users/${encodeURIComponent(userId)}/honey-pot?enable=${enable}`, { method: 'POST' })
