import type { ActiveUpdateBundle, UpdateRollbackRequest } from '#core/records/updates.ts'
import { apiBase } from '#web/http/api-base.ts'
import { fetchWithin } from '#web/http/fetch-within.ts'

/** Milliseconds that the backend has to answer. */
const LIMIT = 30_000

/** What the publisher's token opens. Who is signed in doesn't matter here. */
export function updatesApi(token: string) {
  const ask = (path: string, init: RequestInit = {}) =>
    fetchWithin(LIMIT, `${apiBase('keep')}/api/updates/${path}`, {
      ...init,
      headers: { ...init.headers, 'X-Update-Publish-Token': token },
    })
  return {
    async fetchActive(): Promise<ActiveUpdateBundle[]> {
      const reply = await ask('health')
      if (!reply.ok) throw new Error(`Health check failed: ${reply.status}`)
      return reply.json()
    },
    rollBack: (request: UpdateRollbackRequest) =>
      ask('rollback', {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(request),
      }),
  }
}
