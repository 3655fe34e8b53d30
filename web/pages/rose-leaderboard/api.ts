import type { RoseLeaderboard } from '#core/records/roses.ts'
import type { UserSettings } from '#core/records/settings.ts'
import { apiBase } from '#web/http/api-base.ts'
import { jsonOf } from '#web/http/api-error.ts'
import { directRequest } from '#web/http/direct.ts'

export const PAGE_SIZE = 20

/** The same for everybody: nobody has to say who they are. */
export const fetchLeaderboard = async (page: number) =>
  jsonOf<Partial<RoseLeaderboard>>(
    await fetch(`${apiBase('local')}/api/roses/leaderboard?page=${page}&limit=${PAGE_SIZE}`),
    '',
  )

type OwnSettings = Partial<UserSettings>
export async function fetchIsShown(): Promise<boolean | undefined> {
  const reply = await jsonOf<OwnSettings & { settings?: OwnSettings }>(
    await directRequest('/api/profile/settings/me'),
    '',
  )
  const { show_on_leaderboard } = reply.settings ?? reply
  return typeof show_on_leaderboard === 'boolean' ? show_on_leaderboard : undefined
}

export async function saveIsShown(show_on_leaderboard: boolean): Promise<void> {
  const reply = await directRequest('/api/roses/leaderboard/privacy', {
    method: 'PATCH',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ show_on_leaderboard }),
  })
  if (!reply.ok) throw new Error(`${reply.status}`)
}
