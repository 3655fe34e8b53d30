/*
 * Connects the shared conversation store to the app's socket and passes the store's exports on.
 * The listening starts as a side effect of loading the module, so whoever imports the store from
 * here gets it with the events attached.
 */
import { changeConversation, conversationEvents, showMessage } from '#core/chat/own-conversations.ts'
import { previewTextForMessage } from '#core/chat/preview.ts'
import { listen } from '#core/realtime/listen.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { isReading } from './is-reading.ts'

export * from '#core/chat/own-conversations.ts'

listen(useSocket(), {
  ...conversationEvents,
  // This handler and the next stand after the spread, so they win over any of the same name in
  // `conversationEvents`.
  new_message: message =>
    showMessage({
      message,
      preview: previewTextForMessage({ ...message, is_mine: !!message.is_echo }),
      isReading: isReading(message.sender_id),
    }),
  user_status_changed: ({ user_id, online, status }) =>
    changeConversation(user_id, { online, status, in_call: status === 'in_call' }),
})
