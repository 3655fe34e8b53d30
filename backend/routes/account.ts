/*
 * Serves what people do with their own account: a new address or password, the second factor, the
 * activity log, a copy of their data, a pause and the end. Changing the address takes two
 * requests, joined by an entry in `changesOf` that holds the wanted address until it is confirmed
 * or too old. Steps that need the password or a free address call a helper that throws, so nothing
 * after it runs on a refusal.
 */
import type { DataExport } from '#core/records/account.ts'
import { isEmailAddress } from '#core/signup/email-address.ts'
import { refuse, routes, slot } from '../kit.ts'
import { activityOf, noteActivity } from '../service/account-log.ts'
import { changeEmail, cleanEmail, closeAccount, isPassword, setPassword } from '../service/accounts.ts'
import { checkNewPassword } from '../service/passwords.ts'
import { CODE } from '../service/second-factor.ts'
import { endSessionsOf, sessionOf } from '../sessions.ts'
import type { Person, World } from '../world.ts'

/**
 * Ten minutes, 600,000 ms.
 */
const VALID_MS = 10 * 60_000

/** New addresses whose code is on its way, by the person who wants them. */
const changesOf = slot(() => new Map<Person, { email: string; until: number }>())

function needPassword(me: Person, password: string) {
  if (!isPassword(me, password)) throw refuse(400, 'This password is wrong.')
}
function needFree(world: World, email: string) {
  if (world.find({ email })) throw refuse(409, 'This address already has an account.')
}

/** What somebody signs in with, what happened to the account, and its end. */
export default routes(on => {
  on.put('/api/account/change-email', { new_email: 'text', password: 'text' }, ({ world, me, body }) => {
    needPassword(me, body.password)
    const email = cleanEmail(body.new_email)
    if (!isEmailAddress(email)) throw refuse(422, 'This address looks unfinished.')
    needFree(world, email)
    // There is one entry per person, so asking again replaces the address wanted before and starts
    // the time anew.
    changesOf(world).set(me, { email, until: world.now() + VALID_MS })
  })
  on.post('/api/account/confirm-email-change', { code: 'text' }, ask => {
    const { world, me, body } = ask
    const change = changesOf(world).get(me)
    // The end itself is already too late: a change asked for at 0 can be confirmed at 599,999 ms
    // but not at 600,000. A wrong code leaves the entry in place, so the person can try again.
    if (!change || change.until <= world.now() || body.code !== CODE)
      throw refuse(400, 'This code is wrong or too old.')
    // Checked a second time, because somebody else may have taken the address since the change was
    // asked for.
    needFree(world, change.email)
    changesOf(world).delete(me)
    changeEmail(me, change.email)
    noteActivity(ask, me, 'EMAIL_VERIFIED')
  })

  on.put(
    '/api/account/change-password',
    { current_password: 'text', new_password: 'text', confirm_password: 'text' },
    ask => {
      // The current password is checked before the new one is looked at, and the log entry comes
      // last, so a refused change is not noted as done.
      needPassword(ask.me, ask.body.current_password)
      checkNewPassword(ask.body)
      setPassword(ask.me, ask.body.new_password)
      noteActivity(ask, ask.me, 'PASSWORD_CHANGED')
    },
  )
  // The site sends no password.
  on.put('/api/account/mfa', { enabled: 'flag', password: 'text?' }, ({ me, body }) => {
    if (body.password !== undefined) needPassword(me, body.password)
    me.profile.mfa_enabled = body.enabled
  })
  on.post('/api/account/logout-all-devices', {}, ask => endSessionsOf(ask.world, ask.me, sessionOf(ask)))

  on.get(
    '/api/account/activity-log',
    ({ world, me, query }) => ({ events: activityOf(world, me).slice(0, Number(query.limit ?? 50)) }),
    { query: ['limit'] },
  )
  on.get('/api/account/download-data', ({ world, me }): DataExport => {
    // Takes the photos out of the copy; `profile` is whatever remains.
    const { photos, primary_photo_url, ...profile } = me.profile
    // The first ten characters of the ISO text are the day in UTC, such as 2031-04-09, which may
    // differ from the person's local day.
    const day = new Date(world.now()).toISOString().slice(0, 10)
    return { data: { profile, settings: me.settings }, filename: `lumora-${me.nickname}-${day}.json` }
  })

  on.put('/api/account/deactivate', { password: 'text', reason: 'text' }, ({ me, body }) => {
    needPassword(me, body.password)
    me.isAway = true
  })
  on.post('/api/account/delete', { password: 'text', reason: 'text?' }, ({ world, me, body }) => {
    needPassword(me, body.password)
    closeAccount(world, me)
  })
  // The same from the site.
  on.delete('/api/account/delete', async ({ world, me, http }) => {
    // The body is read by hand here. One that can't be parsed doesn't fail by itself but goes on
    // to the same password check as the others.
    const { password } = await http.req.json<{ password?: string }>().catch(() => ({ password: '' }))
    needPassword(me, password ?? '')
    closeAccount(world, me)
  })
})
