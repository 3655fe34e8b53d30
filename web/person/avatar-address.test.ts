/*
 * Checks which photo addresses may stand in a style value and which become null.
 */
import { expect, test } from 'vitest'
import { avatarAddress } from './avatar-address.ts'

// A space may stay inside an address, but quotes, backslashes and line breaks could end the quoted
// value and give null.
test.each([
  [' /photos/1.svg ', 'https://api.test/photos/1.svg'],
  ['https://cdn.test/a b.jpg', 'https://cdn.test/a b.jpg'],
  ['DATA:image/png;base64,AA==', 'DATA:image/png;base64,AA=='],
  ['data:text/html,x', null],
  ['javascript:alert', null],
  ['blob:https://site.test/1', null],
  ['https://cdn.test/a\\29', null],
  ['https://cdn.test/a"b', null],
  ["https://cdn.test/a'b", null],
  ['/a\n.png', null],
  ['photo.png', null],
  ['', null],
  [42, null],
])('%j stands in a style as %j', (given, address) => {
  window.AppConfig = { API_BASE_URL: 'https://api.test/' } as never
  expect(avatarAddress(given)).toBe(address)
})
