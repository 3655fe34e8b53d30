/*
 * Serves the safety alerts of a conversation and the caller's switch for AI moderation.
 */
import { routes } from '../kit.ts'
import { isBlocked } from '../service/blocks.ts'
import { alertsFor } from '../service/safety-alerts.ts'

export default routes(on => {
  on.get(
    '/api/messages/safety-alerts/:user',
    ({ world, me, params, query }) => {
      const other = world.find({ user_id: Number(params.user) })
      // An unknown or blocked person yields an empty list, not an error.
      if (!other || isBlocked(world, me, other)) return []
      // "4,9" becomes the texts "4" and "9", hence the String() below. Without the parameter the
      // set is empty and nothing is dropped.
      const dismissed = new Set(query.dismissed_ids?.split(','))
      return alertsFor(world, me, other).filter(({ message_id }) => !dismissed.has(String(message_id)))
    },
    { query: ['dismissed_ids'] },
  )

  on.get('/api/messages/moderation-settings', ({ me }) => ({
    ai_moderation_enabled: me.settings.ai_moderation_enabled,
  }))
  on.put('/api/messages/moderation-settings', { ai_moderation_enabled: 'flag' }, ({ me, body }) => {
    Object.assign(me.settings, body)
    return body
  })
})
