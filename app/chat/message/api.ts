import * as api from '#core/chat/api.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { isSpent } from './looks.ts'

/** Milliseconds until the service must have begun to answer. */
const PATIENCE = 10_000

type File = Pick<ChatMessage, 'id' | 'file_id'>

/** The file of a message. */
export const fetchFile = ({ id, file_id }: File, signal?: AbortSignal): Promise<Blob> =>
  api.fetchFile(file_id ?? id, isSpent(id), { timeoutMs: PATIENCE, signal })

/** Whether a file that was fetched has been deleted since: its reader has looked at it on another device. */
export async function isDeleted({ id, file_id }: File, signal: AbortSignal): Promise<boolean> {
  const reply = await api.requestFile(file_id ?? id, { timeoutMs: PATIENCE, signal }).catch(() => undefined)
  void reply?.body?.cancel()
  return reply?.status === 404
}
