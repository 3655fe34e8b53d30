/*
 * Checks how a wanted address is shown, which app link follows from it, and which platform a
 * browser counts as.
 */
import { expect, test } from 'vitest'
import { appSchemeUrl, detectPlatform, safeNextPath } from './address.ts'

// An id needs 6 to 64 characters, so `abc` and 65 letters open just the app. A slash and 99
// letters are cut to 80 characters plus the ellipsis.
test.each([
  ['/profile/AbC123_-', '/profile/AbC123_-', 'lumora://profile?id=AbC123_-'],
  ['/profile/abcdef/', '/profile/abcdef/', 'lumora://profile?id=abcdef'],
  ['/profile/abc', '/profile/abc', 'lumora://'],
  [`/profile/${'a'.repeat(65)}`, `/profile/${'a'.repeat(65)}`, 'lumora://'],
  [`/${'a'.repeat(99)}`, `/${'a'.repeat(79)}…`, 'lumora://'],
  ['//elsewhere.example', '', 'lumora://'],
  ['https://elsewhere.example', '', 'lumora://'],
  ['/a\\b', '', 'lumora://'],
])('%s is shown as "%s"', (next, path, app) => {
  const shown = safeNextPath(`?next=${encodeURIComponent(next)}`)
  expect([shown, appSchemeUrl(shown)]).toEqual([path, app])
})

// The same Macintosh text means iOS with 5 touch points and desktop with 0.
test.each([
  ['Mozilla/5.0 (Linux; ANDROID 14)', 5, 'android'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_0)', 5, 'ios'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X)', 5, 'ios'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X)', 0, 'desktop'],
])('%s with %i touch points is %s', (userAgent, maxTouchPoints, platform) =>
  expect(detectPlatform({ userAgent, maxTouchPoints })).toBe(platform),
)
