/*
 * Two direct requests: a POST that asks for many people's presence at once, and one for the
 * boost's status.
 */
import { directPost, directRequest } from '#web/http/direct.ts'

export const fetchPresences = (profile_secure_ids: string[]) =>
  directPost('/api/messages/batch-online-status', { profile_secure_ids })

export const fetchBoost = () => directRequest('/api/explorer-boost/status')
