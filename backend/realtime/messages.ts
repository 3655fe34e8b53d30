/*
 * Passes typing notices between two people and, when somebody connects, marks the messages that
 * waited for them as delivered and tells the writers.
 */
import { events } from '../kit.ts'
import { isBlocked } from '../service/blocks.ts'
import { messagesOf } from '../service/messages.ts'

export default events(on => {
  const passOn = { typing: 'user_typing', stop_typing: 'stop_typing' } as const
  // Both events differ only in the name they go out under: `typing` leaves as `user_typing`,
  // `stop_typing` keeps its name.
  for (const event of ['typing', 'stop_typing'] as const)
    on(event, { recipient_id: 'number' }, (me, { recipient_id }, world) => {
      const to = world.find({ user_id: recipient_id })
      // An unknown or blocked recipient is passed over silently; the sender gets no error.
      if (to && !isBlocked(world, me, to)) world.emit(to, passOn[event], { user_id: me.user_id })
    })

  // The request that deletes has told everybody.
  on('delete_message', { message_id: 'number' }, () => {})

  on('connect', {}, (me, _, world) => {
    // Messages held back by a block keep no delivery time, so a later connect can still pick them
    // up once the block is gone.
    const waited = messagesOf(world).filter(
      ({ from, to, delivered_at }) => to === me && !delivered_at && !isBlocked(world, me, from),
    )
    for (const message of waited) message.delivered_at = world.now()
    // The set gives one event per writer: messages 4 and 7 from one person and 5 from another
    // become two batches, [4, 7] and [5].
    for (const writer of new Set(waited.map(({ from }) => from))) {
      const message_ids = waited.filter(({ from }) => from === writer).map(({ id }) => id)
      world.emit(writer, 'message_status_batch', { message_ids, status: 'delivered' })
    }
  })
})
