import { service } from '#core/page/service.ts'
import type { BlockedUser } from '#core/records/blocks.ts'
import { segment } from '#core/text/segment.ts'

export async function fetchBlocked(): Promise<BlockedUser[]> {
  const reply = await service.get<BlockedUser[] | null>('/api/block')
  return Array.isArray(reply) ? reply : []
}
export const removeBlock = (profileSecureId: string) => service.del(`/api/block/${segment(profileSecureId)}`)
