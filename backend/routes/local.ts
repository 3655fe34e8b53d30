/*
 * Gives direct control over the backend's world: reads and changes people, starts sessions, moves
 * the clock, starts anew, reads the log, emits events, plans replies and cuts connections. The
 * handlers work on the shared `world`, so a change holds for the requests that follow. People are
 * found by nickname, and an unknown one gives a 404 before anything is touched.
 */
import type { ServerEvents } from '#core/records/events.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { changeSettings, settingsFields } from '../fields.ts'
import { decline, received } from '../games/challenges.ts'
import { type Fields, refuse, routes, wrongFields } from '../kit.ts'
import { offerAction } from '../service/quick-actions.ts'
import { tierOf } from '../service/trust.ts'
import { startSession } from '../sessions.ts'
import type { Person, World } from '../world.ts'

const METHODS = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE']
const OPEN = { open: true }

/**
 * Builds entries such as `can_like: 'flag?'`, so a change of gates may name any subset of the
 * seven.
 */
const GATES: Fields = Object.fromEntries(
  ['like', 'message', 'schedule_date', 'accept_date', 'host_party', 'join_party', 'go_live'].map(name => [
    `can_${name}`,
    'flag?',
  ]),
)

const named = (world: World, nickname: string): Person => {
  const person = world.find({ nickname })
  if (!person) throw refuse(404, `nobody is called "${nickname}"`)
  return person
}

/** Fields whose value now tells their type; whatever was empty so far takes anything. */
const fieldsLike = (record: object): Fields =>
  Object.fromEntries(
    Object.entries(record).map(([name, value]) => [
      name,
      Array.isArray(value)
        ? 'list?'
        : value === null
          ? 'any?'
          : ({ string: 'text?', number: 'number?', boolean: 'flag?' } as const)[typeof value as 'string'],
    ]),
  )

/**
 * `wrongFields` gives a text when something does not fit. The part's name goes in front, since one
 * request may change four records.
 */
const check = (part: string, fields: Fields, changes: Record<string, unknown>) => {
  const fault = wrongFields(fields, changes)
  if (fault) throw refuse(422, `${part}: ${fault}`)
}

/** How people at work and tests steer this backend. Nothing outside this machine reaches it. */
export default routes(on => {
  // The crowd and people who are gone are left out. Without a main picture `photo` is null, so the
  // key is still there in JSON.
  on.get(
    '/local/people',
    ({ world }) =>
      world.people
        .filter(person => !person.crowd && !person.isGone)
        .map(({ nickname, email, password, user_id, profile_secure_id, profile }) => ({
          nickname,
          email,
          password,
          user_id,
          profile_secure_id,
          photo: profile.primary_photo_url ?? null,
        })),
    OPEN,
  )

  on.patch(
    '/local/people/:nickname',
    { profile: 'record?', settings: 'record?', gates: 'record?', wallet: 'record?', tips: 'list?' },
    ({ world, params, body }) => {
      const person = named(world, params.nickname!)
      const { profile, settings, gates, wallet, tips } = body
      // All is checked before anything changes.
      if (profile) check('profile', fieldsLike(person.profile), profile)
      if (settings) check('settings', { id: 'number?', ...settingsFields }, settings)
      // Gates are checked against a fixed list, while profile and wallet are checked against the
      // types of their present values.
      if (gates) check('gates', GATES, gates)
      if (wallet) check('wallet', fieldsLike(person.wallet), wallet)
      if (profile) changeProfile(person, profile)
      if (settings) changeSettings(person, settings)
      // Gates and wallet are merged key by key, and `Object.assign` ignores a part that was not
      // sent. Tips, in contrast, are replaced as a whole list.
      Object.assign(person.gates, gates)
      Object.assign(person.wallet, wallet)
      if (tips) person.tips = tips as string[]
      // The spread makes a copy, so the person keeps the password; JSON drops a key whose value is
      // undefined.
      return { ...person, password: undefined }
    },
    OPEN,
  )

  on.post(
    '/local/session',
    { of: 'text' },
    ({ world, body }) => startSession(world, named(world, body.of)),
    OPEN,
  )

  on.post(
    '/local/clock',
    { ahead_ms: 'number' },
    ({ world, body }) => {
      world.moveClock(body.ahead_ms)
      return { now: world.now() }
    },
    OPEN,
  )

  on.post('/local/reset', {}, ({ world }) => world.startAnew(), OPEN)

  // A reader passes the last `n` it has seen and gets what came after: `since=5` starts at 6.
  // Without `since` it counts from 0, and a value that is no number matches nothing.
  on.get('/local/log', ({ world, query }) => world.log.filter(entry => entry.n > Number(query.since ?? 0)), {
    open: true,
    query: ['since'],
  })

  on.post(
    '/local/emit',
    { to: 'text', event: 'text', payload: 'any?' },
    // Also what the service never tells: clients must bear it.
    ({ world, body }) => world.emit(named(world, body.to), body.event as keyof ServerEvents, body.payload),
    OPEN,
  )

  // What a notification about the latest challenge carries for its button.
  on.post(
    '/local/decline-button',
    { of: 'text' },
    ({ world, body }) => {
      const person = named(world, body.of)
      const latest = received(world, person).at(-1)
      if (!latest) throw refuse(404, 'nobody has challenged them')
      const { id } = latest
      // This handler declines nothing itself. It hands over a closure bound to this person and
      // this challenge, to go with the token.
      const act = () => decline(world, person, String(id))
      return { invite_id: String(id), action_token: offerAction(world, { action: 'game_decline', id, act }) }
    },
    OPEN,
  )

  on.post(
    '/local/reply',
    { method: 'text', path: 'text', status: 'number?', body: 'any?', delay_ms: 'number?', times: 'number?' },
    ({ world, body }) => {
      // Upper case is both checked and stored, so "get" and "GET" plan the same reply.
      const method = body.method.toUpperCase()
      if (!METHODS.includes(method)) throw refuse(422, `no such method: ${body.method}`)
      // "/api/block" passes; "api/block" and "/api/block?x=1" do not.
      if (!/^\/[^?]*$/.test(body.path)) throw refuse(422, 'a path begins with "/" and has no query')
      if (body.status === undefined && body.body !== undefined) throw refuse(422, 'a body needs a status')
      // A delay alone is enough, but a delay of 0 counts as none. A body of null is still a body
      // and needs a status.
      if (body.status === undefined && !body.delay_ms) throw refuse(422, 'neither a status nor a delay')
      // `method` stands after the spread so that the upper-case form replaces what was sent. A
      // planned reply serves once unless `times` says otherwise.
      world.replies.push({ ...body, method, times: body.times ?? 1 })
    },
    OPEN,
  )

  on.post(
    '/local/connection',
    { of: 'text', up: 'flag' },
    ({ world, body }) => {
      const person = named(world, body.of)
      if (body.up) world.cutOff.delete(person.user_id)
      else {
        // The mark is set before the connection is dropped, so a client that comes back at once
        // already finds it. Going up again merely removes the mark; nothing here reconnects
        // anybody.
        world.cutOff.add(person.user_id)
        world.disconnect(person)
      }
    },
    OPEN,
  )
})

/**
 * The trust tier follows the score unless the caller sets a tier too. The tier is worked out after
 * the assignment, from the new score, and a score of null counts as 0.
 */
function changeProfile(person: Person, changes: Partial<OwnProfile>) {
  const { profile } = person
  Object.assign(profile, changes)
  if ('reputation_score' in changes && !('trust_tier' in changes))
    profile.trust_tier = tierOf(profile.reputation_score ?? 0)
}
