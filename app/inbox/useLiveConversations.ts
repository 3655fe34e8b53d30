import { onActivated, onDeactivated, onScopeDispose, shallowReactive } from 'vue'
import { listen } from '#core/realtime/listen.ts'
import type { TypingNews } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { useSound } from '../settings/useSound.ts'
import { isReading } from './is-reading.ts'

/** Milliseconds without news after which somebody no longer counts as typing. */
const TYPING = 4000

/**
 * Tells of what happens, as long as the screen is the tab in use. There may be two such screens: a message sounds once,
 * since only one of them can be. Returns who is typing, by user id.
 */
export function useLiveConversations() {
  const toast = useToast()
  const typing = shallowReactive(new Map<number, ReturnType<typeof setTimeout>>())
  const nameOf = ({ user_id, userId }: TypingNews) => Number(user_id ?? userId)
  function stopTyping(id: number) {
    clearTimeout(typing.get(id))
    typing.delete(id)
  }

  const attach = () =>
    listen(useSocket(), {
      new_message(message) {
        if (message.is_echo) return
        stopTyping(Number(message.sender_id))
        if (message.message_type === 'gift' || isReading(message.sender_id)) return
        void useSound().playMessageSound()
        void useHaptics().notification('success')
      },
      user_typing(news) {
        const id = nameOf(news)
        stopTyping(id)
        typing.set(
          id,
          setTimeout(() => typing.delete(id), TYPING),
        )
      },
      stop_typing: news => stopTyping(nameOf(news)),
      trust_score_changed(change) {
        if (!change) return
        const { delta = 0 } = change
        const sign = delta >= 0 ? '+' : ''
        toast.show(`Your reputation ${delta > 0 ? 'improved' : 'changed'}: ${sign}${delta} points`, 'info')
      },
      report_outcome(outcome) {
        if (outcome) toast.show(outcome.message || 'Action was taken on a user you reported.', 'success')
      },
    })

  let detach: (() => void) | undefined
  function start() {
    detach ??= attach()
  }
  function stop() {
    detach?.()
    detach = undefined
    // Nobody would hear that they have stopped.
    for (const id of typing.keys()) stopTyping(id)
  }
  start()
  onActivated(start)
  onDeactivated(stop)
  onScopeDispose(stop)
  return typing
}
