import { isStored } from '#core/chat/thread.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ReplyPreview } from '#core/records/chat.ts'
import { useToast } from '#ui/useToast.ts'
import { isStillHere } from '../start/current-user.ts'
import { postMessage } from './api.ts'
import type { Partner } from './drafts.ts'
import {
  beginSending,
  dropSending,
  endSending,
  failureLine,
  findSending,
  keepFailed,
  markSending,
  type Outgoing,
  restoreWritten,
  type WrittenKind,
  waitingMessages,
} from './outgoing.ts'

type PersonId = Partner['other_user_id']

/** The line in the list of conversations, where it isn't the message itself, and what a refusal is told with. */
const kinds: Record<WrittenKind, { preview?: string; refused: string }> = {
  text: { refused: 'Failed to send message' },
  gif: { preview: '🎬 GIF', refused: 'Failed to send GIF' },
  sticker: { preview: '🏷️ Sticker', refused: 'Failed to send sticker' },
}

/** People to whom messages are going out, and whether the network has come back meanwhile. */
const busy = new Map<PersonId, boolean>()

/** Sends a message behind those to the same person that wait already. */
export function deliver(
  to: Partner,
  message: { content: string; message_type: WrittenKind; reply_data?: ReplyPreview | null },
) {
  beginSending(to, message)
  return sendWaiting(to.other_user_id)
}

/** Sends what waits for somebody, oldest first, until there is no answer: so it arrives once, and as it was written. */
async function sendWaiting(id: PersonId, tell = true) {
  if (busy.has(id)) return void (tell || busy.set(id, true))
  busy.set(id, false)
  const next = () => waitingMessages().find(({ to }) => to.other_user_id === id)
  for (let message = next(); message; message = next()) if (!(await send(message, tell))) break
  const isBack = busy.get(id)
  busy.delete(id)
  // The answer got lost with the old connection.
  if (isBack) await sendWaiting(id, false)
}

/** Tells whether there was an answer. */
async function send({ to, message }: Outgoing, tell: boolean): Promise<boolean> {
  // It waits for its writer.
  if (!isStillHere()) return false
  markSending(message)
  const { client_id, recipient_id, content, reply_data } = message
  const message_type = message.message_type as WrittenKind
  const { preview = content, refused } = kinds[message_type]
  const answered = reply_data && isStored(reply_data) && { reply_to_id: reply_data.id }
  const request = { recipient_id, content, message_type, client_id, ...answered }
  try {
    endSending(to, message, await postMessage(request, { now: true }), preview)
  } catch (error) {
    const { status, isOffline } = error as ApiErrorShape
    if (isOffline) return false
    // The service has it after all: its writer's own copy has come.
    if (!findSending(message)) return true
    const mayHaveArrived = !status || isUnclear(error)
    if (mayHaveArrived) keepFailed(message, () => sendWaiting(to.other_user_id))
    else if (message_type === 'text') keepFailed(message)
    // It is picked again.
    else dropSending(message)
    const isBack = mayHaveArrived && busy.get(to.other_user_id)
    if (tell && !isBack) useToast().show(failureLine(error, refused), 'error')
    return !mayHaveArrived
  }
  return true
}

/** The network or the service may be back. Nobody has asked for it now, so failures aren't told. */
export function sendAllWaiting() {
  for (const id of new Set(waitingMessages().map(({ to }) => to.other_user_id))) void sendWaiting(id, false)
}

/** At the start of the page: what an earlier one has left goes out. */
export function resumeSending() {
  restoreWritten()
  sendAllWaiting()
}
