import { onActivated, onDeactivated, onScopeDispose, shallowReactive } from 'vue'
import { countUnread, withChange } from '#core/chat/conversations.ts'
import { listen } from '#core/realtime/listen.ts'
import type { TypingNews } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { useSound } from '../settings/useSound.ts'
import { sharedConversations, showMessage } from './conversations.ts'
import { isReading } from './is-reading.ts'

/** Milliseconds without news after which somebody no longer counts as typing. */
const TYPING = 4000
/** Reconnections come in bursts: the list is read anew once, so many milliseconds after the last. */
const SETTLE = 1500

/**
 * Keeps the list as things happen, as long as its screen is the tab in use. There may be two such screens: a message
 * counts once, since only one of them can be. Returns who is typing, by user id.
 */
export function useLiveConversations(reload: () => unknown) {
  const toast = useToast()
  const typing = shallowReactive(new Map<number, ReturnType<typeof setTimeout>>())
  const nameOf = ({ user_id, userId }: TypingNews) => Number(user_id ?? userId)
  function stopTyping(id: number) {
    clearTimeout(typing.get(id))
    typing.delete(id)
  }

  let waiting: ReturnType<typeof setTimeout> | undefined
  function reloadSoon() {
    clearTimeout(waiting)
    waiting = setTimeout(reload, SETTLE)
  }

  const attach = () =>
    listen(useSocket(), {
      new_message(message) {
        if (showMessage(message)) void reload()
        if (message.is_echo) return
        stopTyping(Number(message.sender_id))
        if (message.message_type === 'gift' || isReading(message.sender_id)) return
        void useSound().playMessageSound()
        void useHaptics().notification('success')
      },
      user_status_changed({ user_id, online, status }) {
        sharedConversations.value = withChange(sharedConversations.value, user_id, {
          online,
          status,
          in_call: status === 'in_call',
        })
      },
      call_log_notification: reload,
      // It may be the one that the list shows.
      message_deleted: reload,
      user_typing(news) {
        const id = nameOf(news)
        stopTyping(id)
        typing.set(
          id,
          setTimeout(() => typing.delete(id), TYPING),
        )
      },
      stop_typing: news => stopTyping(nameOf(news)),
      unread_count(event) {
        const count = event?.unread_count
        if (count === 0)
          sharedConversations.value = sharedConversations.value.map(entry => ({ ...entry, unread_count: 0 }))
        // Read on another device: only the backend knows whose messages those were.
        else if (typeof count === 'number' && count < countUnread(sharedConversations.value)) reloadSoon()
      },
      trust_score_changed(change) {
        if (!change) return
        const { delta = 0 } = change
        const sign = delta >= 0 ? '+' : ''
        toast.show(`Your reputation ${delta > 0 ? 'improved' : 'changed'}: ${sign}${delta} points`, 'info')
      },
      report_outcome(outcome) {
        if (outcome) toast.show(outcome.message || 'Action was taken on a user you reported.', 'success')
      },
      connect: reloadSoon,
      sync_required: reloadSoon,
    })

  let detach: (() => void) | undefined
  function start() {
    detach ??= attach()
  }
  function stop() {
    detach?.()
    detach = undefined
    clearTimeout(waiting)
    // Nobody would hear that they have stopped.
    for (const id of typing.keys()) stopTyping(id)
  }
  start()
  onActivated(start)
  onDeactivated(stop)
  onScopeDispose(stop)
  return typing
}
