/*
 * Reads and changes the caller's own settings. A change is checked first against the fixed choices
 * and then against the age range, and is stored after both have passed, so a refused request
 * leaves the settings as they were.
 */
import type { UserSettings } from '#core/records/settings.ts'
import { changeSettings, settingsFields } from '../fields.ts'
import { refuse, routes } from '../kit.ts'

/** Settings that know a few values only. */
const CHOICES: Partial<Record<keyof UserSettings, unknown[]>> = {
  profile_visibility: ['public', 'friends', 'private'],
  message_privacy: ['everyone', 'matches_only'],
  explorer_call_policy: ['everyone', 'matches_only', 'nobody', 'gift_required'],
  call_gift_min_cents: [500, 1000, 2500, 5000],
  explorer_mode: ['standard', 'verified_only', 'high_trust'],
  explorer_first_message_policy: ['everyone', 'liked_only', 'matches_only'],
}

export default routes(on => {
  on.get('/api/profile/settings/me', ({ me }) => ({ settings: me.settings }))

  on.put('/api/profile/settings/me', settingsFields, ({ me, body }) => {
    const changes = body as Partial<UserSettings>
    // Checks only settings that were sent; the others keep their values.
    for (const [name, values] of Object.entries(CHOICES))
      if (name in changes && !values.includes(changes[name as keyof UserSettings]))
        throw refuse(422, `${name} is none of ${values.join(', ')}`)
    // The range is judged as it would be after the change: sending min_age 40 alone is refused if
    // the stored max_age is 35.
    const { min_age, max_age } = { ...me.settings, ...changes }
    if (min_age < 18 || max_age <= min_age) throw refuse(422, 'This age range is not possible.')
    changeSettings(me, changes)
    return { settings: me.settings }
  })
})
