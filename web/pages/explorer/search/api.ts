/*
 * Fetches one page of results: limit and offset go in the address, the search itself in the body.
 */
import type { DiscoverySearchRequest } from '#core/records/discovery.ts'
import { directRequest } from '#web/http/direct.ts'

export const fetchPage = (limit: number, offset: number, request: DiscoverySearchRequest) =>
  directRequest(`/api/search/?limit=${limit}&offset=${offset}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(request),
  })
