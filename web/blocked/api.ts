/*
 * Asks the backend for the people blocked here, and makes or lifts one block.
 */
import { service } from '#core/page/service.ts'
import type { BlockedUser, BlockRequest } from '#core/records/blocks.ts'
import { segment } from '#core/text/segment.ts'

/**
 * Null, or anything else that isn't an array, counts as nobody; a rejected request is passed on.
 */
export async function fetchBlocked(): Promise<BlockedUser[]> {
  const reply = await service.get<BlockedUser[] | null>('/api/block')
  return Array.isArray(reply) ? reply : []
}
export const sendBlock = (request: BlockRequest) => service.post('/api/block', request)
export const removeBlock = (profileSecureId: string) => service.del(`/api/block/${segment(profileSecureId)}`)
