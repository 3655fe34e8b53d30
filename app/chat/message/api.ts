import type { ChatMessage } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'
import { within } from '#core/time/within.ts'
import { isSpent } from './looks.ts'

/** Milliseconds until the service must have begun to answer, and until all of a file must be here. */
const PATIENCE = 10_000
const LONGEST = 60_000

const failure = (status?: number) => Object.assign(new Error('The file could not be fetched'), { status })

/** The file of a message. What was there for one look only is refused as missing, with `status` 404. */
export async function fetchFile(
  { id, file_id }: Pick<ChatMessage, 'id' | 'file_id'>,
  signal?: AbortSignal,
): Promise<Blob> {
  if (isSpent(id)) throw failure(404)
  const address = `/api/messages/file/${segment(file_id ?? id)}`
  const reply = await window.ApiUtils?.request(address, { timeoutMs: PATIENCE, signal })
  const bytes = reply?.ok ? await within(LONGEST, reply.blob()) : undefined
  if (!bytes) throw failure(reply?.status)
  return bytes
}
