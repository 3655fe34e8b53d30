/*
 * Checks the helpers that the import puts on `window.AvatarUtils`: addresses, initials and
 * colours. The colours are fixed to exact values, so a change to the hash shows up here.
 */
import { expect, test } from 'vitest'
import './avatar.ts'

const avatars = window.AvatarUtils!

test.each([
  [null, '', null],
  [5, '', null],
  [' /photos/1.svg ', 'https://api.lumora.example/', 'https://api.lumora.example/photos/1.svg'],
  ['/photos/1.svg', '', '/photos/1.svg'],
  ['//cdn/1.svg', 'https://a.example', 'https://a.example//cdn/1.svg'],
  [' data:image/png;base64,AA', 'https://a.example', 'data:image/png;base64,AA'],
  ['HTTPS://b.example/1.png ', 'https://a.example', 'HTTPS://b.example/1.png '],
  ['  ', 'https://a.example', '  '],
])('the address %j with the service at %j becomes %j', (address, base, expected) => {
  window.AppConfig = { API_BASE_URL: base } as typeof window.AppConfig
  expect(avatars.resolveAvatarUrl(address)).toBe(expected)
})

test('initials', () => {
  const names = {
    '': 'U',
    '  ': 'U',
    b: 'B',
    noor: 'NO',
    ' ana  maria  kovač ': 'AK',
    ß: 'SS',
    '🦊 fox': '🦊F',
  }
  for (const [name, initials] of Object.entries(names)) expect(avatars.getInitials(name)).toBe(initials)
})

test('colours follow from the name as they do on every other device', () => {
  expect(avatars.getAvatarColor('')).toBe('#ec1380')
  // The hash ends at -3035293564, which is beyond 32 bits. Cutting it down to 32 bits would give
  // another hue than 324.
  expect(avatars.getAvatarColor('abcdefgh')).toBe('hsl(324, 69%, 49%)')
  // The hash of "ab" is 98 + 97 * 31 = 3105, which gives 320 + 25, 65 + 5 and 45 + 0. The end
  // colour uses the plain sum 97 + 98 = 195 instead: 320 + 35, 65 + 15 and 55 + 0.
  expect(avatars.getAvatarGradient('ab')).toBe(
    'linear-gradient(135deg, hsl(345, 70%, 45%) 0%, hsl(355, 80%, 55%) 100%)',
  )
  expect(avatars.getAvatarGradient()).toBe('linear-gradient(135deg, #ec1380 0%, #d9116a 100%)')
})
