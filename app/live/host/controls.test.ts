/*
 * Checks which controls a host gets, in which order, and how many stand on the rail. `all`
 * switches on the three controls that depend on the situation, `plain` switches them off.
 */
import { expect, it } from 'vitest'
import { controlsOf, splitRail } from './controls.ts'

const plain = {
  hasOneGuest: false,
  isMuted: false,
  hasMusic: false,
  isMusicOn: false,
  isPrivate: false,
  isPaused: false,
}
const all = { ...plain, hasOneGuest: true, hasMusic: true, isPrivate: true }
const keys = (now: Parameters<typeof controlsOf>[0]) => controlsOf(now).map(({ key }) => key)

it.each([
  ['solo', 'effects gifts flip mic music share-private pause'],
  ['multi', 'invite effects gifts flip music share-private pause'],
  ['date', 'effects gifts flip music share-private pause'],
  ['audio', 'invite mic gifts music share-private pause'],
  ['karaoke', 'effects gifts flip mic music share-private pause'],
] as const)('a host of "%s" has %s', (format, order) => {
  // "karaoke" has no order of its own and gets the one of "solo"; the cast lets it past the type.
  expect(keys({ ...all, format: format as 'solo' }).join(' ')).toBe(order)
})

it('leaves out what makes no sense now', () => {
  expect(keys(plain)).toEqual(['effects', 'flip', 'mic', 'pause'])
  expect(controlsOf({ ...plain, isPaused: true, isMuted: true }).slice(2)).toEqual([
    { key: 'mic', icon: 'mic_off', label: 'Mic', muted: true },
    { key: 'pause', icon: 'play_circle', label: 'Resume', filled: true },
  ])
})

it.each([
  [5, 320, 5],
  [6, 390, 5],
  [6, 800, 6],
  [7, 800, 5],
])('of %i controls in %i pixels, %i stand on the rail', (count, width, shown) => {
  // Six controls fit whole from 700 pixels on. Seven are too many at any width, so 800 pixels
  // still show five.
  const rail = splitRail(controlsOf({ ...all, format: 'solo' }).slice(0, count), width)
  expect([rail.shown.length, rail.more.length]).toEqual([shown, count - shown])
})
