/*
 * Answers the console's requests about people: finding them, showing one in detail, suspending,
 * banning and marking honey pots. Handlers check the asker first, then turn the id in the path
 * into a person through personOf, and leave the change itself to the services. Some paths carry
 * the user number and others the secure id, and byNumber and bySecureId build the matching search
 * for each.
 */
import type { AdminUserPage, ModerationHistory } from '#core/records/admin-users.ts'
import { refuse, routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import {
  adminUser,
  adminUserDetail,
  findUsers,
  flaggedUsers,
  honeyPotsOf,
  personOf,
  setHoneyPot,
} from '../service/admin-users.ts'
import { ban, lift, suspend } from '../service/sanctions.ts'
import { needStepUp } from '../service/step-up.ts'
import { trustHistory } from '../service/trust.ts'
import type { Person, World } from '../world.ts'

type Query = Record<string, string | undefined>

function pageOf(world: World, found: Person[], { page = '1', page_size = '20' }: Query): AdminUserPage {
  // Query values arrive as text, hence the conversions. Page 2 of size 20 begins at index 20 and
  // takes up to index 39; a page past the end gives an empty list but still the full total_count.
  const begin = (Number(page) - 1) * Number(page_size)
  return {
    users: found.slice(begin, begin + Number(page_size)).map(person => adminUser(world, person)),
    total_count: found.length,
  }
}

const byNumber = (id: string | undefined) => ({ user_id: Number(id) })
const bySecureId = (id: string | undefined) => ({ profile_secure_id: id ?? '' })

export default routes(on => {
  on.get(
    '/api/admin/users/flagged',
    ({ world, me, query }) => {
      needAdmin(me)
      return pageOf(world, flaggedUsers(world), query)
    },
    { query: ['page', 'page_size'] },
  )
  on.get(
    '/api/admin/users',
    ({ world, me, query }) => {
      needAdmin(me)
      return pageOf(world, findUsers(world, query.search ?? ''), query)
    },
    { query: ['search', 'page', 'page_size'] },
  )
  on.get('/api/admin/users/:id', ({ world, me, params }) => {
    needAdmin(me)
    return adminUserDetail(world, personOf(world, byNumber(params.id)))
  })

  on.post('/api/admin/users/:id/suspend', { reason: 'text', duration_hours: 'number' }, ask => {
    // Comes before personOf, so somebody without a proof gets that refusal whether or not the id
    // exists.
    needStepUp(ask)
    const { world, me, params, body } = ask
    suspend(world, me, personOf(world, byNumber(params.id)), body.reason, body.duration_hours)
  })
  on.post('/api/admin/users/:id/unsuspend', {}, ask => {
    needStepUp(ask)
    const { world, me, params } = ask
    // The last argument names which sanction to lift. This path takes no reason, unlike the one by
    // secure id below, which requires it.
    lift(world, me, personOf(world, byNumber(params.id)), 'suspension')
  })
  on.post('/api/admin/users/:id/ban', { reason: 'text' }, ask => {
    needStepUp(ask)
    const { world, me, params, body } = ask
    ban(world, me, personOf(world, byNumber(params.id)), body.reason)
  })
  on.post('/api/admin/users/:id/unban', { reason: 'text?' }, ask => {
    needStepUp(ask)
    const { world, me, params, body } = ask
    // The reason is optional here, so lift may get none.
    lift(world, me, personOf(world, byNumber(params.id)), 'ban', body.reason)
  })

  // By the id that profiles show.
  on.get(
    '/api/admin/users/by-secure-id/:id/moderation-history',
    ({ world, me, params }): ModerationHistory => {
      needAdmin(me)
      const person = personOf(world, bySecureId(params.id))
      return { user: adminUser(world, person), trust_score_history: trustHistory(world, person) }
    },
  )
  on.post(
    '/api/admin/users/by-secure-id/:id/unsuspend',
    { reason: 'text' },
    ({ world, me, params, body }) => {
      needAdmin(me)
      lift(world, me, personOf(world, bySecureId(params.id)), 'suspension', body.reason)
    },
  )

  on.get('/api/admin/honey-pots', ({ world, me }) => {
    needAdmin(me)
    return { items: honeyPotsOf(world).map(person => adminUser(world, person)) }
  })
  on.post(
    '/api/admin/users/:id/honey-pot',
    {},
    ({ world, me, params, query }) => {
      needAdmin(me)
      // Both words are compared exactly. Without this check a value such as 'maybe', or none at
      // all, would reach the comparison below as false and unmark the person.
      if (query.enable !== 'true' && query.enable !== 'false') throw refuse(422, 'On or off?')
      setHoneyPot(world, me, personOf(world, byNumber(params.id)), query.enable === 'true')
    },
    { query: ['enable'] },
  )
})
