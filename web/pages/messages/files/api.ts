import * as api from '#core/chat/api.ts'
import type { ChatMessage } from '#core/records/chat.ts'

/** Milliseconds. Fetched files wait for each other: one that hangs would hold up the others. */
const PATIENCE = 60_000

export const fetchFile = async (id: ChatMessage['id']): Promise<Blob> =>
  api.fetchFile(id, window.Outbox?.isSpent(id), { timeoutMs: PATIENCE })
