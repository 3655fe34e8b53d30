import { expect, test, vi } from 'vitest'
import { addressOf, folderPathOf, isSafeRedirectUrl, withoutValues } from './address.ts'
import { folderRoutes, PAGE_ROUTES } from './routes.ts'

test('the tables are whole', () => {
  expect(Object.keys(PAGE_ROUTES)).toHaveLength(53)
  expect(folderRoutes.size).toBe(42)
})

test.each([
  ['login', {}, '/auth/login/'],
  ['explorer', {}, '/explorer/'],
  ['spotlight', {}, '/live/'],
  ['games-add-up', {}, '/games/add-up'],
  ['games-findme', { mode: 'list' }, '/discovery/?mode=list'],
  ['/messages', { user: 5, with: null, tab: undefined, q: '' }, '/messages?user=5&q='],
  ['constructor', {}, '/constructor'],
  ['login', { return: '/a b?c=1' }, '/auth/login/?return=%2Fa+b%3Fc%3D1'],
])('%s with %j leads to %s', (page, query, address) => {
  vi.stubGlobal('getCanonicalOrigin', () => 'https://localhost:8443')
  expect(addressOf(folderPathOf(page), query)).toBe(address)
})

test.each([
  ['/home', true],
  ['/messages?with=abc', true],
  ['/', false],
  ['//evil.test', false],
  ['/\\evil.test', false],
  ['\\evil', false],
  ['/\t/evil.test', false],
  ['/a\n', false],
  ['https://evil.test', false],
  ['javascript:alert(1)', false],
  ['', false],
  [['/home'], false],
])('%j is a safe return address: %s', (url, safe) => {
  expect(isSafeRedirectUrl(url)).toBe(safe)
})

test('what a query says is not logged', () => {
  expect(withoutValues('/register/verify-mfa/?pending_id=s3cret&email=a%40b')).toBe(
    '/register/verify-mfa/?pending_id&email',
  )
})
