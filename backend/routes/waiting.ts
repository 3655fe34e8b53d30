import { routes } from '../kit.ts'

/**
 * Counts that the app's frame shows before their subjects stand. A subject's own file is joined earlier and
 * answers in place of the line here, which goes then.
 */
export default routes(on => {
  on.get('/api/live/sessions/active', () => ({ sessions: [], total_count: 0 }), { query: ['skip', 'limit'] })
  on.get('/api/games/findme/invites/pending', () => ({ invites: [] }))
})
