import type { Ask } from '#core/notifications/api.ts'
import type { UserSettings } from '#core/records/settings.ts'
import { fetchSettings as fetchOwnSettings } from '#core/settings/api.ts'
import { apiBase } from '#web/http/api-base.ts'
import { storedToken } from '#web/session/tokens.ts'
import { isStill } from './session.ts'

/**
 * A request of the header's own. It says nothing about the session: a refusal neither refreshes nor ends it. Null where
 * nobody is signed in.
 */
function send(method: 'GET' | 'PATCH', path: string): Promise<Response> | null {
  const token = storedToken()
  if (!token) return null
  return fetch(apiBase('keep') + path, {
    method,
    headers: { Authorization: `Bearer ${token}` },
    // After a step back, a browser takes whatever answer it has kept.
    cache: 'no-cache',
    // What is being written outlives the page.
    keepalive: method !== 'GET',
  })
}

/** What the backend says to the person who is signed in; null without a good answer, or when that person has gone. */
async function read<T>(path: string): Promise<T | null> {
  const token = storedToken()
  try {
    const reply = await send('GET', path)
    if (!reply?.ok) return null
    const body: T = await reply.json()
    return isStill(token) ? body : null
  } catch {
    return null
  }
}

/** Invitations to dates that wait for an answer. */
export const countInvitations = () => read<{ count?: number }>('/api/schedule/invitations/received/count')

/** The same for readings, which want to know of a failure. */
export const ownWay: Ask = {
  async get<T>(path: string) {
    const reply = await read<T>(path)
    if (!reply) throw new Error('No answer')
    return reply
  },
  async patch<T>(path: string) {
    const reply = await send('PATCH', path)
    if (reply && !reply.ok) throw new Error(`Refused with ${reply.status}`)
    return reply as T
  },
}

export const fetchSettings = async () =>
  (await fetchOwnSettings(ownWay).catch(() => null)) as { settings?: Partial<UserSettings> } | null
