import type { SendMessageRequest } from '#core/records/chat.ts'
import { whoIsHere } from '../../session/who-is-here.ts'
import { type SentMessage, sendMessage } from '../api.ts'

// Not of one screen: whoever leaves a chat and comes back finds what is on its way.

const onTheWay = new Map<string, Promise<SentMessage | null>>()
/** The last message to each person. */
const lanes = new Map<number, Promise<unknown>>()

/**
 * Sends messages to one person one after another, so that they arrive as they were written, and only as long as their
 * writer is signed in.
 */
export function deliver(
  writer: number,
  request: SendMessageRequest & { client_id: string },
): Promise<SentMessage | null> {
  const { client_id, recipient_id } = request
  const known = onTheWay.get(client_id)
  if (known) return known
  const send = () => {
    if (Number(whoIsHere()) !== writer) throw new Error('Signed out')
    return sendMessage(request)
  }
  const sending = (lanes.get(recipient_id) ?? Promise.resolve()).then(send)
  const end = () => {
    onTheWay.delete(client_id)
    if (lanes.get(recipient_id) === settled) lanes.delete(recipient_id)
  }
  const settled: Promise<unknown> = sending.then(end, end)
  onTheWay.set(client_id, sending)
  lanes.set(recipient_id, settled)
  return sending
}

/** Resolves when everything that was sent to that person so far is answered, in one way or another. */
export const allAnswered = (recipientId: number): Promise<unknown> =>
  lanes.get(recipientId) ?? Promise.resolve()
