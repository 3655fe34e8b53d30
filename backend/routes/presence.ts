/*
 * Tells the asker the online status of up to 50 people at once.
 */
import { refuse, routes } from '../kit.ts'
import { presenceOf } from '../service/activity.ts'

export default routes(on => {
  on.post('/api/messages/update-online-status', {}, () => {})

  on.post('/api/messages/batch-online-status', { profile_secure_ids: 'list' }, ({ world, me, body }) => {
    // Ids that match nobody are left out, and the statuses follow the order of world.people, not
    // of the list.
    const ids = new Set(body.profile_secure_ids)
    if (body.profile_secure_ids.length > 50) throw refuse(422, 'more than 50 people')
    const people = world.people.filter(person => ids.has(person.profile_secure_id))
    return { statuses: people.map(person => presenceOf(world, person, me)) }
  })
})
