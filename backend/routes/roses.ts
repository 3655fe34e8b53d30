/*
 * Passes roses and their leaderboard on to the service and stores whether somebody appears there.
 * Reading the leaderboard is open; the other routes act for the caller.
 */
import { routes } from '../kit.ts'
import { roseLeaderboard, sendRoses } from '../service/roses.ts'

export default routes(on => {
  on.post(
    '/api/roses',
    { recipient_profile_secure_id: 'text', quantity: 'number', tip_coins: 'number' },
    ({ world, me, body }) => sendRoses(world, me, body),
  )

  // Without parameters this is page 1 with 20 entries.
  on.get(
    '/api/roses/leaderboard',
    ({ world, maybeMe, query }) =>
      roseLeaderboard(world, maybeMe, Number(query.page ?? 1), Number(query.limit ?? 20)),
    { open: true, query: ['page', 'limit'] },
  )
  on.patch('/api/roses/leaderboard/privacy', { show_on_leaderboard: 'flag' }, ({ me, body }) => {
    me.settings.show_on_leaderboard = body.show_on_leaderboard
  })
})
