/*
 * Checks that `readEntry` accepts a way back only within this site's origin, and gives null for
 * the rest.
 */
import { expect, test, vi } from 'vitest'
import { readEntry } from './entry.ts'

test.each([
  [
    '?returnTo=%2Fmessages%2F%3Fto%3D7%26resumeAction%3Dmessage%23end',
    '/messages/?to=7&resumeAction=message#end',
  ],
  ['?returnTo=https%3A%2F%2Fsite.test%2Fhome%2F', '/home/'],
  ['?returnTo=https%3A%2F%2Fsite.test.evil.example%2F', null],
  ['?returnTo=%2F%2Fevil.example%2F', null],
  ['?returnTo=%2F%5Cevil.example', null],
  ['?returnTo=javascript%3Aalert(1)', null],
  ['?returnTo=blob%3Ahttps%3A%2F%2Fsite.test%2F1', null],
  ['?returnTo=https%3A%2F%2F%5B', null],
  ['', null],
])('%s leads back to %s', (query, path) => {
  // Both the query and the origin are read from `location`, and a URL object has the two.
  vi.stubGlobal('location', new URL(`https://site.test/register/x/${query}`))
  expect(readEntry().safeReturnTo).toBe(path && `https://site.test${path}`)
})
