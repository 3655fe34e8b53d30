/*
 * Serves a person's notices, the register of their phones, and quick actions. Lists and counts
 * come from noticesFor at each request, and reading a notice sets is_read on the item it hands
 * out. Phone tokens are kept per world in one map, which registering and removing share. A quick
 * action runs without a session and is handed the token from the request instead.
 */
import { refuse, routes, slot } from '../kit.ts'
import { countUnread } from '../service/messages.ts'
import { noticesFor } from '../service/notices.ts'
import { takeAction } from '../service/quick-actions.ts'

const PLATFORMS = ['ios', 'android', 'ios_voip']

/** Push tokens and whose phone they belong to. */
const devicesOf = slot(() => new Map<string, { userId: number; platform: string }>())

export default routes(on => {
  on.get(
    '/api/notifications',
    ({ world, me, query }) => {
      const all = noticesFor(world, me)
      // Without parameters the page is the first 20; offset=40 alone gives items 40 to 59. Both
      // counts below are of the whole list, not of the page.
      const offset = Number(query.offset ?? 0)
      return {
        notifications: all.slice(offset, offset + Number(query.limit ?? 20)),
        total: all.length,
        unread_count: all.filter(item => !item.is_read).length,
      }
    },
    { query: ['limit', 'offset'] },
  )

  on.get(
    '/api/notifications/unread-count',
    // Several messages of somebody make one notice, but each of them is unread.
    ({ world, me, query: { resource_type: type } }) => ({
      count:
        type === 'message'
          ? countUnread(world, me)
          : noticesFor(world, me).filter(item => !item.is_read && (!type || item.resource_type === type))
              .length,
    }),
    { query: ['resource_type'] },
  )

  on.patch('/api/notifications/read-all', {}, ({ world, me }) => {
    for (const item of noticesFor(world, me)) item.is_read = true
  })
  on.patch('/api/notifications/:id/read', {}, ({ world, me, params }) => {
    // An id that is no number becomes NaN, equals no id and ends in the 404.
    const item = noticesFor(world, me).find(({ id }) => id === Number(params.id))
    if (!item) throw refuse(404, 'Notification not found')
    item.is_read = true
  })

  on.post(
    '/api/notifications/device-token',
    { token: 'text', platform: 'text' },
    ({ world, me, body: { token, platform } }) => {
      if (!PLATFORMS.includes(platform)) throw refuse(422, `platform is none of ${PLATFORMS.join(', ')}`)
      // The token is the key, so a phone on which somebody else registers moves to that person
      // instead of being listed twice.
      devicesOf(world).set(token, { userId: me.user_id, platform })
    },
  )
  on.delete(
    '/api/notifications/device-token',
    ({ world, me, query }) => {
      const token = query.token ?? ''
      // An unknown token, or one of another person, is left alone without an error.
      if (devicesOf(world).get(token)?.userId === me.user_id) devicesOf(world).delete(token)
    },
    { query: ['token'] },
  )

  on.post(
    '/api/notifications/quick-action',
    { action: 'text', invitation_id: 'number', action_token: 'text' },
    ({ world, body }) => takeAction(world, body.action_token, body.action, body.invitation_id),
    { open: true },
  )
})
