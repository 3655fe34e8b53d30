import type { ChatMessage } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'
import { within } from '#core/time/within.ts'
import { isSpent } from './looks.ts'

/** Milliseconds until the service must have begun to answer, and until all of a file must be here. */
const PATIENCE = 10_000
const LONGEST = 60_000

const addressOf = ({ id, file_id }: Pick<ChatMessage, 'id' | 'file_id'>) =>
  `/api/messages/file/${segment(file_id ?? id)}`

const failure = (status?: number) => Object.assign(new Error('The file could not be fetched'), { status })

/** The file of a message. What was there for one look only is refused as missing, with `status` 404. */
export async function fetchFile(
  message: Pick<ChatMessage, 'id' | 'file_id'>,
  signal?: AbortSignal,
): Promise<Blob> {
  if (isSpent(message.id)) throw failure(404)
  const reply = await window.ApiUtils?.request(addressOf(message), { timeoutMs: PATIENCE, signal })
  const bytes = reply?.ok ? await within(LONGEST, reply.blob()) : undefined
  if (!bytes) throw failure(reply?.status)
  return bytes
}

/** Whether a file that was fetched has been deleted since: its reader has looked at it on another device. */
export async function isDeleted(message: ChatMessage, signal: AbortSignal): Promise<boolean> {
  const reply = await window.ApiUtils?.request(addressOf(message), { timeoutMs: PATIENCE, signal }).catch(
    () => undefined,
  )
  void reply?.body?.cancel()
  return reply?.status === 404
}
