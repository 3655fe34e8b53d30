import type { ChatMessage } from '#core/records/chat.ts'
import { segment } from '#core/text/segment.ts'
import { within } from '#core/time/within.ts'

/** Milliseconds. Fetched files wait for each other: one that hangs would hold up the others. */
const LONGEST_FETCH = 60_000

const failure = (status?: number) => Object.assign(new Error('The file cannot be had'), { status })

/** What was there for one look only is refused as missing, with `status` 404. */
export async function fetchFile(id: ChatMessage['id']): Promise<Blob> {
  if (window.Outbox?.isSpent(id)) throw failure(404)
  const address = `/api/messages/file/${segment(id)}`
  const reply = await window.ApiUtils!.request(address, { timeoutMs: LONGEST_FETCH })
  const bytes = reply.ok ? await within(LONGEST_FETCH, reply.blob()) : undefined
  if (!bytes) throw failure(reply.status)
  return bytes
}
