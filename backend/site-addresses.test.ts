/*
 * Checks which file serves an address and where addresses of the app are led, as plain text in and
 * out.
 */
import { expect, test } from 'vitest'
import { fileOf, movedTo } from './site-addresses.ts'

/**
 * 32 hex digits in both cases; slice(1) leaves 31, one too few to count as somebody's page.
 */
const id = '0123456789abcdefABCDEF0123456789'
test.each([
  [`/profile/${id}`, true],
  [`/profile/${id}/`, true],
  [`/profile/view/${id}`, true],
  ['/profile/', false],
  ['/profile/explorer-preferences/', false],
  [`/profile/${id.slice(1)}`, false],
  [`/profile/${id}/more`, false],
])('%s is somebody’s page: %s', (path, isSomebodys) => {
  expect(fileOf(path)).toBe(isSomebodys ? '/profile/view/index.html' : path)
})

test('the console can be reached by a name of its own', () => {
  // The alias needs lower case and a slash after it, so the last two stay as they are.
  expect(['/admin-x7/users/', '/admin/', '/admin-x7', '/admin-X7/'].map(fileOf)).toEqual([
    '/admin/users/',
    '/admin/',
    '/admin-x7',
    '/admin-X7/',
  ])
})

test.each([
  ['/live/42', '/live/session/?id=42'],
  ['/live/42/', '/live/session/?id=42'],
  ['/live/session/', undefined],
  ['/live/new/review', undefined],
  ['/schedule/7', '/get-app/?next=%2Fschedule%2F7'],
])('%s leads to %s', (path, to) => {
  expect(movedTo(path, '')).toBe(to)
})
