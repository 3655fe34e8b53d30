import { expect, test } from 'vitest'
import { fileOf } from './site-addresses.ts'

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
