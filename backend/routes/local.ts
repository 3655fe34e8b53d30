import { refuse, routes } from '../kit.ts'
import { startSession } from '../sessions.ts'
import type { Person, World } from '../world.ts'

const named = (world: World, nickname: string): Person => {
  const person = world.find({ nickname })
  if (!person) throw refuse(404, `nobody is called "${nickname}"`)
  return person
}

/** How people at work and tests steer this backend. Nothing outside this machine reaches it. */
export default routes(on => {
  on.get(
    '/local/people',
    ({ world }) =>
      world.people.map(({ nickname, email, password, user_id, profile_secure_id }) => ({
        nickname,
        email,
        password,
        user_id,
        profile_secure_id,
      })),
    { open: true },
  )
  on.post('/local/session', { of: 'text' }, ({ world, body }) => startSession(world, named(world, body.of)), {
    open: true,
  })
  on.post(
    '/local/clock',
    { ahead_ms: 'number' },
    ({ world, body }) => {
      world.moveClock(body.ahead_ms)
      return { now: world.now() }
    },
    { open: true },
  )
  on.post('/local/reset', {}, ({ world }) => world.startAnew(), { open: true })
  on.get('/local/log', ({ world, query }) => world.log.filter(entry => entry.n > Number(query.since ?? 0)), {
    open: true,
  })
  on.post(
    '/local/emit',
    { to: 'text', event: 'text', payload: 'any?' },
    ({ world, body }) => world.emit(named(world, body.to), body.event, body.payload),
    { open: true },
  )
  on.post(
    '/local/reply',
    { method: 'text', path: 'text', status: 'number?', body: 'any?', delay_ms: 'number?', times: 'number?' },
    ({ world, body }) => {
      world.replies.push({ ...body, method: body.method.toUpperCase(), times: body.times ?? 1 })
    },
    { open: true },
  )
  on.post(
    '/local/connection',
    { of: 'text', up: 'flag' },
    ({ world, body }) => {
      const person = named(world, body.of)
      if (body.up) world.cutOff.delete(person.user_id)
      else {
        world.cutOff.add(person.user_id)
        world.disconnect(person)
      }
    },
    { open: true },
  )
})
