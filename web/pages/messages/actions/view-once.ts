import { shallowReactive } from 'vue'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { countRead } from '../conversations/list.ts'
import { dropFile, loadFile } from '../files/loaded.ts'
import { whenClosed } from '../of-conversation.ts'
import { changeMessage, findMessage } from '../timeline/messages.ts'

/** Seconds for which the service keeps what was looked at. */
const KEPT = 30

/** Seconds left, by message. */
const countdownTimers = shallowReactive(new Map<string, number>())
export const secondsLeft = ({ id }: Pick<ChatMessage, 'id'>) => countdownTimers.get(String(id))

/** What has been uncovered in the open conversation. Whoever comes back to that finds no copy here. */
const looked = new Set<ChatMessage['id']>()
whenClosed(() => {
  for (const id of looked) dropFile({ id })
  looked.clear()
})

/** Its writer sees it as it is. */
export const isCovered = ({
  is_mine,
  is_self_destruct,
  read_at,
  _revealed,
}: Readonly<ChatMessage>): boolean => !is_mine && !!is_self_destruct && !read_at && !_revealed

/** Uncovers what can be looked at once. The service hears of the look, and deletes the file soon after. */
export async function revealSelfDestructMessage({ id }: Pick<ChatMessage, 'id'>) {
  const message = findMessage(id)
  if (!message || !isCovered(message)) return
  try {
    // Told before the file is here, the look would be lost with the connection.
    await loadFile(message)
  } catch (error) {
    if ((error as ApiErrorShape).status !== 404) return useToast().show('Could not open file', 'error')
  }
  // A second press was quicker.
  if (findMessage(id)?._revealed) return
  changeMessage(id, { _revealed: true })
  looked.add(id)
  countDown(String(id))
  // Without a network, the service hears of it later.
  if (!(await window.Outbox!.look(id))) return
  changeMessage(id, { status: 'read', read_at: new Date().toISOString() })
  countRead(message.sender_id, 1)
}

function countDown(id: string) {
  countdownTimers.set(id, KEPT)
  const ticking = setInterval(() => {
    const left = countdownTimers.get(id)! - 1
    if (left > 0) return countdownTimers.set(id, left)
    clearInterval(ticking)
    countdownTimers.delete(id)
  }, 1000)
}
