import { service } from '#core/page/service.ts'
import type { ComingDate, Conversation } from './cards.ts'

/** A reply of another shape is an empty list. */
const listOf = async <T>(answer: Promise<T[] | null | undefined>): Promise<T[]> => {
  const list = await answer
  return Array.isArray(list) ? list : []
}

export const fetchConversations = () => listOf(service.get<Conversation[]>('/api/messages/conversations'))
export const fetchDates = () =>
  listOf(service.get<ComingDate[]>('/api/schedule/scheduled?include_past=false'))
