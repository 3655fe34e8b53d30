/*
 * Lets one account list the administrators, appoint them and dismiss them. The right itself is the
 * `is_admin` flag in the profile. Both changes run in the same order: the caller's standing, the
 * step-up, the state of the person concerned, then the flag and the audit entry, so a refused
 * request changes no flag and leaves no entry.
 */
import { refuse, routes } from '../kit.ts'
import { needAdmin } from '../service/admin.ts'
import { adminUser, personOf } from '../service/admin-users.ts'
import { audit } from '../service/audit.ts'
import { standingOf } from '../service/sanctions.ts'
import { needStepUp } from '../service/step-up.ts'
import type { Person } from '../world.ts'

/** The first account: whoever has it says who else looks after the service. */
const SUPER = 1

/**
 * Having the first account isn't enough; it must pass `needAdmin` as well.
 */
function needSuper(me: Person) {
  needAdmin(me)
  if (me.user_id !== SUPER) throw refuse(403, 'Only the super administrator may do this.')
}

export default routes(on => {
  on.get('/api/admin/admins', ({ world, me }) => {
    needSuper(me)
    return world.people
      .filter(({ profile, isGone }) => profile.is_admin && !isGone)
      .map(person => adminUser(world, person))
  })
  on.post('/api/admin/users/:id/grant-admin', {}, ask => {
    const { world, me, params } = ask
    needSuper(me)
    needStepUp(ask)
    const person = personOf(world, { user_id: Number(params.id) })
    if (person.profile.is_admin) throw refuse(409, 'They are an administrator already.')
    // Whoever is under a sanction has to be `active` again before they can be appointed.
    if (standingOf(world, person) !== 'active') throw refuse(409, 'They are kept out of the service.')
    person.profile.is_admin = true
    audit(world, me, 'grant_admin', person)
  })
  on.post('/api/admin/users/:id/revoke-admin', {}, ask => {
    const { world, me, params } = ask
    needSuper(me)
    needStepUp(ask)
    const person = personOf(world, { user_id: Number(params.id) })
    // Only the super administrator gets this far, so this keeps their own flag from being removed
    // here.
    if (person === me) throw refuse(409, 'Somebody has to look after the others.')
    if (!person.profile.is_admin) throw refuse(409, 'They are no administrator.')
    person.profile.is_admin = false
    audit(world, me, 'revoke_admin', person)
  })
})
