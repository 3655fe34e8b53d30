import type { OwnProfile } from '#core/records/profile.ts'

/** How much of a first impression is there, in percent. What counts as a photo differs from place to place. */
export function firstImpression(profile: OwnProfile, hasPhoto: boolean): number {
  const { nick_name, bio, email_verified, interests } = profile
  const parts: [isThere: unknown, weight: number][] = [
    [nick_name, 20],
    [bio, 25],
    [hasPhoto, 25],
    [email_verified, 15],
    [interests?.length, 15],
  ]
  return parts.reduce((sum, [isThere, weight]) => sum + (isThere ? weight : 0), 0)
}
