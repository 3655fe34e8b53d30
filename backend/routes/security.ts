/*
 * Shows admins the security posture and the scans, and lets them start new ones. Each handler
 * calls needAdmin before it reads or starts anything, and a route added here needs the same call.
 */
import { refuse, routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import { postureOf, scanOf, scansSince, startScans } from '../service/security-scans.ts'

export default routes(on => {
  on.get('/api/admin/security/posture', ({ world, me }) => {
    needAdmin(me)
    return postureOf(world)
  })

  on.get(
    '/api/admin/security/scans',
    ({ world, me, query }) => {
      needAdmin(me)
      const size = Number(query.page_size ?? 50)
      // Pages count from 1: page 3 with size 50 begins at 100 and ends before 150.
      const begin = (Number(query.page ?? 1) - 1) * size
      return { items: scansSince(world, Number(query.days ?? 30)).slice(begin, begin + size) }
    },
    { query: ['days', 'page', 'page_size'] },
  )

  on.post('/api/admin/security/scans/trigger', {}, ({ world, me }) => {
    needAdmin(me)
    startScans(world, me)
  })

  on.get('/api/admin/security/scans/:id', ({ world, me, params }) => {
    needAdmin(me)
    const scan = scanOf(world, params.id!)
    if (!scan) throw refuse(404, 'Scan not found')
    return scan
  })
})
