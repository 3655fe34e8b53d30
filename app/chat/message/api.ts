import type { ChatMessage } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'
import { within } from '#core/time/within.ts'

/** Milliseconds until the service must have begun to answer, and until all of a file must be here. */
const PATIENCE = 10_000
const LONGEST = 60_000

/** The file of a message. What was there for one look only is refused as missing, with `status` 404. */
export async function fetchFile(id: ChatMessage['id'], signal?: AbortSignal): Promise<Blob> {
  const address = `/api/messages/file/${segment(id)}`
  const reply = await window.ApiUtils?.request(address, { timeoutMs: PATIENCE, signal })
  const bytes = reply?.ok ? await within(LONGEST, reply.blob()) : undefined
  if (!bytes) throw Object.assign(new Error('The file could not be fetched'), { status: reply?.status })
  return bytes
}
