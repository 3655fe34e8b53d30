/*
 * Checks how page names and queries become addresses, which return addresses pass, and what is cut
 * from logged ones. The first test holds the route table against the addresses and aliases that
 * the page modules export, so a renamed folder shows up here.
 */
import { expect, test, vi } from 'vitest'
import type { Page } from '#web/page.ts'
import { addressOf, folderPathOf, isSafeRedirectUrl, withoutValues } from './address.ts'
import { PAGE_ROUTES } from './routes.ts'

test('every name leads to a page that is there', () => {
  const pages = import.meta.glob<Page>('../{pages,games}/**/page.ts', { eager: true, import: 'default' })
  const served = Object.values(pages).flatMap(({ address, aliases = [] }) => [address, ...aliases])
  // `discovery/?mode=findme` loses its query and becomes `/discovery//`; the replacement below
  // makes that `/discovery/`.
  const addresses = Object.entries(PAGE_ROUTES).map(([name, route]) => [name, `/${route.split('?')[0]}/`])
  const missing = addresses.filter(([, address]) => !served.includes(address!.replace('//', '/')))
  // Calls ring over every page; the other one is only fetched.
  expect(missing.map(([name]) => name)).toEqual(['incoming-call-screen', 'video-call-pip'])
})

// Null and undefined values are left out, while an empty string stays as `q=`. `constructor` must
// not find what the route table inherits from `Object`.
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

// URL parsers read a backslash as a slash and drop tabs and line breaks, so `/\t/evil.test` would
// lead to another host.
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
