/*
 * Looks people up by nickname, asking for the first ten at most; the answer may be null.
 */
import { service } from '#core/page/service.ts'
import type { DiscoverySearchRequest, DiscoverySearchResult } from '#core/records/discovery.ts'

export const findPeople = (nickname_query: string) =>
  service.post<DiscoverySearchResult | null>('/api/search/?limit=10&offset=0', {
    nickname_query,
  } satisfies DiscoverySearchRequest)
