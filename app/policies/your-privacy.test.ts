/*
 * Checks the figures of `glanceOf` by value alone, so labels and icons may change freely. An
 * absent flag counts as not passed, an absent conversation count gives dashes, and 0 stays 0.
 */
import { expect, it } from 'vitest'
import type { OwnProfile } from '#core/records/profile.ts'
import { glanceOf } from './your-privacy.ts'

const photo = { photo_url: '/a.jpg', is_primary: true }

it.each<[Partial<OwnProfile>, unknown[]]>([
  [{}, ['0/4', 0, '--', 'AES']],
  [
    { email_verified: true, phone_verified: true, liveness_verified: false, photos: [photo, photo] },
    ['2/4', 2, '--', 'AES'],
  ],
  [{ is_verified_identity: true, photos: [], conversation_count: 0 }, ['1/4', 0, 0, 'AES']],
])('%j is told as %j', (profile, values) => {
  expect(glanceOf(profile as OwnProfile).map(({ value }) => value)).toEqual(values)
})
