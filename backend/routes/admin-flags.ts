/*
 * Lets administrators page through flagged messages, read one and record their judgement.
 * `findFlags` gets the whole query and picks its filters from it, while the paging happens here.
 * The other two routes look up a single flag by its id.
 */
import type { FlaggedMessage, ModerationFlagPage } from '#core/records/moderation.ts'
import { routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import { findFlags, flagOf, flagView, judge } from '../service/flags.ts'

export default routes(on => {
  on.get(
    '/api/admin/moderation-flags',
    ({ world, me, query }): ModerationFlagPage => {
      needAdmin(me)
      const size = Number(query.page_size ?? 50)
      // Without a query this is page 1 of 50, so the slice runs from 0 up to, but not including,
      // 50.
      const begin = (Number(query.page ?? 1) - 1) * size
      const found = findFlags(world, query)
      return { flags: found.slice(begin, begin + size).map(flagView), total_count: found.length }
    },
    { query: ['page', 'page_size', 'category', 'source', 'reviewed'] },
  )
  on.patch('/api/admin/moderation-flags/:id', { review_outcome: 'text' }, ({ world, me, params, body }) => {
    needAdmin(me)
    const flag = flagOf(world, params.id)
    judge(world, me, flag, body.review_outcome)
    // The view is built after `judge`, so the answer can show the new outcome.
    return flagView(flag)
  })
  on.get('/api/admin/moderation-flags/:id/message', ({ world, me, params }): FlaggedMessage => {
    needAdmin(me)
    const { content, at } = flagOf(world, params.id)
    return { content, sent_at: new Date(at).toISOString() }
  })
})
