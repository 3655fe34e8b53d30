import { routes } from '../kit.ts'

export default routes(on => {
  // Nobody can go live yet; the tab bar asks all the same.
  on.get('/api/live/sessions/active', () => ({ sessions: [], total_count: 0 }), { query: ['skip', 'limit'] })
  on.post('/api/live/sessions/:id/redeem-link', { token: 'text' }, () => ({ status: 'ended' }))
})
