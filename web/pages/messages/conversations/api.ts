import { service } from '#core/page/service.ts'
import type { FoundUser } from './new.ts'

/** At most eight people whose names hold the text. The list may come in a record. */
export async function searchUsers(text: string): Promise<FoundUser[]> {
  const reply = await service.get<FoundUser[] | { users?: FoundUser[]; results?: FoundUser[] } | null>(
    `/api/search/users?q=${encodeURIComponent(text)}&limit=8`,
  )
  return (Array.isArray(reply) ? reply : (reply?.users ?? reply?.results)) ?? []
}
