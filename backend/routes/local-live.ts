/*
 * Steers live rooms by plain requests: tunes the rules, puts a host on air, makes sample people
 * act, sends room events for somebody and settles VIP requests. People are named by nickname in
 * the body, and the handlers never use `me`. A room is found through its host, so a session has to
 * be started before the routes that act in one can work. What they change lives in the world, in
 * its list of sessions and its two sets of rules.
 */
import type { LiveSessionCreateRequest } from '#core/records/live.ts'
import { refuse, routes, wrongFields } from '../kit.ts'
import listeners from '../realtime/live.ts'
import { moveOn } from '../service/live/company.ts'
import { type Live, newLive } from '../service/live/live.ts'
import { liveRules, watch } from '../service/live/presence.ts'
import { recordOf } from '../service/live/record.ts'
import { companyRules } from '../service/live/sample-host.ts'
import { plain, seatOf } from '../service/live/samples.ts'
import { hostedBy, livesOf } from '../service/live/sessions.ts'
import { tellList } from '../service/live/tell.ts'
import { grantVip, openVip, returnVip } from '../service/live/vip.ts'
import type { Person, World } from '../world.ts'

const OPEN = { open: true }

function named(world: World, nickname: string): Person {
  const person = world.find({ nickname })
  if (!person) throw refuse(404, `nobody is called "${nickname}"`)
  return person
}
/**
 * An unknown nickname is refused first, inside `named`, so "hosts nothing" tells the caller that
 * the person does exist.
 */
function sessionOf(world: World, nickname: string): Live {
  const live = hostedBy(world, named(world, nickname))
  if (!live) throw refuse(404, `${nickname} hosts nothing`)
  return live
}

/** Live rooms without a second phone. */
export default routes(on => {
  // Whether sample people act by themselves (not in tests, unless asked), and after how many milliseconds what ends.
  on.post(
    '/local/live',
    { awake: 'flag?', away: 'number?', silence: 'number?', pause: 'number?' },
    ({ world, body: { awake, ...times } }) => {
      // Compared with undefined because `false` is a real wish here: it puts the sample people to
      // sleep.
      if (awake !== undefined) companyRules(world).awake = awake
      // `awake` was taken out of `times`, so it cannot end up among the live rules.
      Object.assign(liveRules(world), times)
      // Rooms that are already running go through `watch` again, after the new times are in place.
      for (const live of livesOf(world)) watch(world, live)
      return liveRules(world)
    },
    OPEN,
  )

  // Puts somebody on air who needs no window: the session goes on until it is ended.
  on.post(
    '/local/live/session',
    { host: 'text', wish: 'record?', goal: 'record?', trailer: 'text?' },
    ({ world, body }) => {
      const host = named(world, body.host)
      // Later spreads win: `plain` may replace the first two defaults, and the caller's wish
      // replaces both. `{ title: 'Hi' }` changes the title and leaves the rest.
      const wish = { title: null, format: 'solo', ...plain, ...body.wish } as LiveSessionCreateRequest
      const live = newLive(world, { host, wish, isSample: true, trailer: body.trailer ?? null })
      // The host takes a seat like any member, under the key that `seatOf` gives;
      // `/local/live/send` uses the same key.
      live.members.set(seatOf(host), { person: host, at: world.now() })
      Object.assign(live.goal, body.goal)
      // The session joins the list before its record is made and the list is told of it.
      livesOf(world).push(live)
      const record = recordOf(world, live)
      tellList(world, live, 'live:session_started', record)
      return record
    },
    OPEN,
  )

  // The next thing that sample people would do in that host's room.
  on.post(
    '/local/live/next',
    { host: 'text', times: 'number?' },
    ({ world, body }) => {
      const live = sessionOf(world, body.host)
      // Without `times` one step is taken, with 0 none. A fraction rounds up: 2.5 gives three
      // steps.
      for (let n = 0; n < (body.times ?? 1); n++) moveOn(world, live)
    },
    OPEN,
  )

  // What somebody sends from a room, without a window: `{ as: 'ben', event: 'live:join' }`.
  on.post(
    '/local/live/send',
    { as: 'text', host: 'text', event: 'text', payload: 'record?' },
    ({ world, body }) => {
      const person = named(world, body.as)
      // A `session_id` inside the payload wins over the host's, because it is spread last. The
      // host must still be on air.
      const payload = { session_id: sessionOf(world, body.host).id, ...body.payload }
      const heard = listeners.filter(({ event }) => event === body.event)
      // Several listeners may share an event; the fields of the first decide whether the payload
      // fits, then all of them hear it.
      const fault = heard[0] ? wrongFields(heard[0].fields, payload) : 'no such event'
      if (fault) throw refuse(422, fault)
      for (const { hear } of heard) hear(person, payload, world, seatOf(person))
    },
    OPEN,
  )

  on.post(
    '/local/live/vip',
    { host: 'text', grant: 'flag' },
    ({ world, body }) => {
      // One answer settles whatever `openVip` finds for the room: `grant: false` returns those
      // requests.
      for (const request of openVip(world, sessionOf(world, body.host)))
        (body.grant ? grantVip : returnVip)(world, request)
    },
    OPEN,
  )
})
