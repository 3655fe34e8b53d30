import type { ChatMessage, GameInviteData } from '../records/chat.ts'

/** What a game challenge is about; nothing when the message doesn't say it. */
export function challengeOf({ file_url }: Pick<ChatMessage, 'file_url'>): GameInviteData | undefined {
  try {
    const data: Partial<GameInviteData> | null = JSON.parse(file_url ?? '')
    if (data?.invite_id) return data as GameInviteData
  } catch {}
}
