/*
 * Connects the socket events of a match to the relay. Pings, scores, inputs and results go through
 * `pass` with their whole payload, and a score or a result then goes to a second call that takes
 * only its number. Joining, leaving and a lost connection also hand over the connection concerned.
 */
import { finish, join, keepScore, leave, lose, pass } from '../games/relay.ts'
import { events } from '../kit.ts'

const MATCH = { match_id: 'text' } as const

export default events(on => {
  on('match_join', MATCH, (me, { match_id }, world, connection) => join(world, me, match_id, connection))
  // `intentional` may be missing, and `!!` turns that into false.
  on('match_leave', { ...MATCH, intentional: 'flag?' }, (me, { match_id, intentional }, world, connection) =>
    leave(world, me, match_id, connection, !!intentional),
  )
  on('match_ping', MATCH, (me, payload, world) => pass(world, me, 'match_ping', payload))
  on('match_score', { ...MATCH, score: 'number', meta: 'any?' }, (me, payload, world) => {
    pass(world, me, 'match_score', payload)
    keepScore(world, me, payload.match_id, payload.score)
  })
  on('match_input', { ...MATCH, action: 'text', payload: 'any?' }, (me, payload, world) =>
    pass(world, me, 'match_input', payload),
  )
  on('match_finish', { ...MATCH, final_score: 'number', meta: 'any?' }, (me, payload, world) => {
    pass(world, me, 'match_finish', payload)
    finish(world, me, payload.match_id, payload.final_score)
  })
  // A disconnect names no match, so `lose` gets only the person and the connection.
  on('disconnect', {}, (me, _, world, connection) => lose(world, me, connection))
})
