/*
 * Checks the address rules with plain URL objects, which carry the location fields those functions
 * read, so no real page is needed. Each table row pairs an address with the expected results,
 * where undefined means that the page may stay. The sign-in table passes the result of
 * canonicalOrigin on to signInAddress; a separate test leaves that argument out.
 */
import { expect, test } from 'vitest'
import { hashOf } from './fingerprint.ts'
import { backendOrigin, canonicalOrigin, misplacedPage, signInAddress } from './origins.ts'

const LOCAL = 'http://localhost:8000'

test.each([
  ['https://localhost/a/?b=1#c', 'https://localhost:8443/a/?b=1', LOCAL, 'https://localhost:8443'],
  ['http://127.0.0.1:8080/', undefined, 'http://127.0.0.1:8080', 'http://127.0.0.1:8080'],
  ['http://localhost:3000/x', 'http://localhost:8080/x', LOCAL, 'http://localhost:8080'],
  ['http://localhost:5173/', undefined, LOCAL, 'http://localhost:8080'],
  [
    'http://site-3.localhost:4100/',
    undefined,
    'http://site-3.localhost:4100',
    'http://site-3.localhost:4100',
  ],
  ['https://lumora.test/x', undefined, 'https://lumora.test', 'https://lumora.test'],
  ['file:///index.html', undefined, LOCAL, 'null'],
])('a page at %s', (address, moved, backend, canonical) => {
  const place = new URL(address)
  expect(misplacedPage(place, false)).toBe(moved)
  expect(backendOrigin(place, false)).toBe(backend)
  expect(canonicalOrigin(place)).toBe(canonical)
})

test('the phone’s own page stays where it is and asks the local backend', () => {
  const place = new URL('https://localhost/')
  expect(misplacedPage(place, true)).toBeUndefined()
  expect(backendOrigin(place, true)).toBe(LOCAL)
})

// The query survives and the hash doesn't. The last row shows that `index` must end the path.
test.each([
  ['http://127.0.0.1:3000/auth/login/?return=/a#b', 'http://127.0.0.1:8080/auth/login/?return=/a'],
  ['https://lumora.test/auth/login/index?return=/a', 'https://lumora.test/auth/login/?return=/a'],
  ['http://localhost:8080/auth/login/index.html', 'http://localhost:8080/auth/login/'],
  ['http://localhost:8080/auth/login/', undefined],
  ['https://lumora.test/auth/login/indexes', undefined],
])('a sign-in page at %s belongs to %s', (address, right) => {
  const place = new URL(address)
  expect(signInAddress(place, canonicalOrigin(place))).toBe(right)
})

test('without the configuration, all local sign-in pages belong to one host', () => {
  expect(signInAddress(new URL('https://127.0.0.1/auth/login/'))).toBe('https://localhost:8443/auth/login/')
})

test('the fingerprint is a 32-bit hash in hexadecimal digits', () => {
  // 96354 in hexadecimal: 31 * hash + character code, over 97, 98 and 99.
  expect(hashOf('abc')).toBe('17862')
  expect(hashOf('')).toBe('0')
  expect(hashOf('Device fingerprint '.repeat(50))).toMatch(/^[0-9a-f]{1,8}$/)
})
