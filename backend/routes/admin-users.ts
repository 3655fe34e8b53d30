import { refuse, routes } from '../kit.ts'
import { ban, lift, suspend } from '../service/sanctions.ts'
import { needStepUp } from '../service/step-up.ts'
import type { World } from '../world.ts'

const personOf = (world: World, id: string | undefined) => {
  const person = world.find({ user_id: Number(id) })
  if (!person) throw refuse(404, 'Nobody has this number.')
  return person
}

export default routes(on => {
  on.post('/api/admin/users/:id/suspend', { reason: 'text', duration_hours: 'number' }, ask => {
    needStepUp(ask)
    const { world, me, params, body } = ask
    suspend(world, me, personOf(world, params.id), body.reason, body.duration_hours)
  })
  on.post('/api/admin/users/:id/unsuspend', {}, ask => {
    needStepUp(ask)
    const { world, me, params } = ask
    lift(world, me, personOf(world, params.id), 'suspension')
  })
  on.post('/api/admin/users/:id/ban', { reason: 'text' }, ask => {
    needStepUp(ask)
    const { world, me, params, body } = ask
    ban(world, me, personOf(world, params.id), body.reason)
  })
  on.post('/api/admin/users/:id/unban', { reason: 'text?' }, ask => {
    needStepUp(ask)
    const { world, me, params, body } = ask
    lift(world, me, personOf(world, params.id), 'ban', body.reason)
  })
})
