/*
 * Takes the socket events of live sessions and hands them to the services for the room, the chat,
 * gifts and the stage. Little is decided here: apart from the host check on the heartbeat, the
 * handlers unpack the payload and choose what goes along. Room, chat and gift calls carry the
 * connection, while the calls about guests and raised hands carry only the person.
 */
import { events } from '../kit.ts'
import { say } from '../service/live/chat.ts'
import { liven } from '../service/live/company.ts'
import { giveLive, thankSender } from '../service/live/gifts.ts'
import { beat, join, leave, lose } from '../service/live/room.ts'
import { runningLive } from '../service/live/sessions.ts'
import {
  answerInvite,
  cancelInvite,
  invite,
  lowerHand,
  raiseHand,
  removeGuest,
} from '../service/live/stage.ts'

// The site knows a session's id as text only.
const ROOM = { session_id: 'any' } as const
const ONE = { ...ROOM, target_profile_secure_id: 'text' } as const

export default events(on => {
  on('live:join', ROOM, (me, { session_id }, world, connection) => {
    join(world, me, session_id, connection)
    liven(world, session_id)
  })
  // Leaving goes by connection alone, as `lose` does below, so the person is not passed on.
  on('live:leave', ROOM, (_, { session_id }, world, connection) => leave(world, session_id, connection))
  on('disconnect', {}, (_, __, world, connection) => lose(world, connection))
  // Who sees a session in the list only is not in its room, and isn't announced there.
  on('live:preview_join', ROOM, () => {})
  on('live:preview_leave', ROOM, () => {})
  // Only the host's heartbeat counts. Without a running session `live` is undefined, the
  // comparison fails, and the event is dropped without an answer.
  on('live:host_heartbeat', ROOM, (me, { session_id }, world) => {
    const live = runningLive(world, session_id)
    if (live?.host === me) beat(world, live)
  })

  on('live:chat_message', { ...ROOM, text: 'text', msg_id: 'text' }, (me, line, world, connection) =>
    say(world, me, line.session_id, connection, line.text, line.msg_id),
  )

  // The recipient and `client_id` may be left out. The request goes on whole, so `giveLive` has to
  // deal with their absence.
  on(
    'live:send_gift',
    {
      ...ROOM,
      item_id: 'number',
      tip_coins: 'number',
      target_profile_secure_id: 'text?',
      client_id: 'text?',
    },
    (me, request, world, connection) => giveLive(world, me, connection, request),
  )
  on('live:thank_sender', ONE, (me, { session_id, target_profile_secure_id }, world) =>
    thankSender(world, me, session_id, target_profile_secure_id),
  )

  on('live:raise_hand', ROOM, (me, { session_id }, world) => raiseHand(world, me, session_id))
  on('live:lower_hand', ROOM, (me, { session_id }, world) => lowerHand(world, me, session_id))
  on('live:invite_guest', ONE, (me, { session_id, target_profile_secure_id }, world) =>
    invite(world, me, session_id, target_profile_secure_id),
  )
  on('live:cancel_invite', ONE, (me, { session_id, target_profile_secure_id }, world) =>
    cancelInvite(world, me, session_id, target_profile_secure_id),
  )
  // Yes and no arrive as the same event; `accept` tells them apart.
  on('live:guest_response', { ...ROOM, accept: 'flag' }, (me, { session_id, accept }, world) =>
    answerInvite(world, me, session_id, accept),
  )
  on('live:remove_guest', ONE, (me, { session_id, target_profile_secure_id }, world) =>
    removeGuest(world, me, session_id, target_profile_secure_id),
  )
})
