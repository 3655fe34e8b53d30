/*
 * Reads one page of the rose ranking, and reads or saves whether the person appears in it. The
 * ranking is fetched with plain `fetch`, while the person's own setting goes through the request
 * helpers.
 */
import { service } from '#core/page/service.ts'
import type { RoseLeaderboard } from '#core/records/roses.ts'
import type { UserSettings } from '#core/records/settings.ts'
import { PAGE_SIZE } from '#core/roses/ranking.ts'
import { apiBase } from '#web/http/api-base.ts'
import { jsonOf } from '#web/http/api-error.ts'
import { directRequest } from '#web/http/direct.ts'

/** The same for everybody: nobody has to say who they are. */
export const fetchLeaderboard = async (page: number) =>
  jsonOf<Partial<RoseLeaderboard>>(
    await fetch(`${apiBase('local')}/api/roses/leaderboard?page=${page}&limit=${PAGE_SIZE}`),
    '',
  )

type OwnSettings = Partial<UserSettings>
export async function fetchIsShown(): Promise<boolean> {
  const reply = await jsonOf<OwnSettings & { settings?: OwnSettings }>(
    await directRequest('/api/profile/settings/me'),
    '',
  )
  // The settings may come wrapped in `settings` or bare. Only a literal true counts as shown, so a
  // missing field means hidden.
  const { show_on_leaderboard } = reply.settings ?? reply
  return show_on_leaderboard === true
}

export const saveIsShown = (show_on_leaderboard: boolean) =>
  service.patch('/api/roses/leaderboard/privacy', { show_on_leaderboard })
