/*
 * Lists the caller's calls; a limit that is missing, zero or not numeric becomes undefined, so
 * slice returns them all.
 */
import { routes } from '../kit.ts'
import { callsWith } from '../service/call-history.ts'

export default routes(on => {
  on.get(
    '/api/messages/call-history',
    ({ world, me, query }) => callsWith(world, me).slice(0, Number(query.limit) || undefined),
    { query: ['limit'] },
  )
})
