/*
 * Fetches a person's public profile and trust score, both found by the secure id.
 */
import { segment } from '#core/text/segment.ts'
import { directRequest } from '../http/direct.ts'

export const fetchPerson = (profileSecureId: string) =>
  directRequest(`/api/profile/public/${segment(profileSecureId)}`)
export const fetchTrust = (profileSecureId: string) =>
  directRequest(`/api/trust/score/${segment(profileSecureId)}`)
