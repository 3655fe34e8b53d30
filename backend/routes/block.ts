/*
 * Lists, sets and lifts blocks. Each change is made first and followed by tellUnread, so that the
 * unread messages are told as they stand after it.
 */
import { routes } from '../kit.ts'
import { block, blockedBy, unblock } from '../service/blocks.ts'
import { part } from '../service/live/room.ts'
import { tellUnread } from '../service/messages.ts'

export default routes(on => {
  on.get('/api/block', ({ world, me }) => blockedBy(world, me))
  on.post(
    '/api/block',
    { profile_secure_id: 'text', reason: 'text', evidence_url: 'text?' },
    ({ world, me, body }) => {
      block(world, me, body)
      // Their messages wait for nobody any more.
      tellUnread(world, me)
      // Only a new block calls this; taking one back has no counterpart.
      part(world, me, world.find({ profile_secure_id: body.profile_secure_id })!)
    },
  )
  on.delete('/api/block/:id', ({ world, me, params }) => {
    unblock(world, me, params.id)
    tellUnread(world, me)
  })
})
