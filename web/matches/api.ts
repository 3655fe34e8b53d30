/*
 * Reads mutual matches and received likes from the backend's search.
 */
import { directRequest } from '#web/http/direct.ts'

export const fetchMutualMatches = () => directRequest('/api/search/mutual-matches')
export const fetchLikesReceived = () => directRequest('/api/search/likes-received')
