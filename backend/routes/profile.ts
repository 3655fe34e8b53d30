/*
 * Serves a person's own profile and lets them change it, and shows others the public side. Changes
 * are merged straight into the record in the world, so later requests see them at once.
 */
import type { OwnProfile } from '#core/records/profile.ts'
import { profileFields } from '../fields.ts'
import { refuse, routes } from '../kit.ts'
import { hasBlocked } from '../service/blocks.ts'
import { cardOf } from '../service/cards.ts'
import { conversationsOf } from '../service/messages.ts'
import { publicProfile } from '../service/public-profile.ts'

export default routes(on => {
  on.get('/api/profile/me', ({ world, me }) => ({
    ...me.profile,
    conversation_count: conversationsOf(world, me).length,
  }))

  on.put('/api/profile/me', profileFields, ({ me, body }) => {
    const changes = body as Partial<OwnProfile>
    // The name may be left out, but not sent as null, empty or blank.
    if ('nick_name' in changes && !changes.nick_name?.trim()) throw refuse(400, 'Please tell us your name.')
    // Both checks throw before anything is merged, so an age of 17 changes nothing, while 18 also
    // marks the age as verified.
    if (changes.age != null) {
      if (changes.age < 18) throw refuse(400, 'You must be at least 18 years old.')
      me.profile.age_verified = true
    }
    return Object.assign(me.profile, changes)
  })

  on.put('/api/profile/location', { latitude: 'number', longitude: 'number' }, ({ me, body }) => {
    Object.assign(me.profile, body)
  })

  on.get('/api/profile/public/:id', ({ world, me, params }) => {
    const person = world.find({ profile_secure_id: params.id })
    // A block looks just like an unknown id to the one who asks.
    if (!person || hasBlocked(world, person, me)) throw refuse(404, 'Profile not found')
    const { online_status, distance_label, compatibility_score } = cardOf(world, me, person, {})
    return { ...publicProfile(world, person, me), online_status, distance_label, compatibility_score }
  })
})
