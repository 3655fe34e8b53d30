/*
 * Checks the small pure helpers behind a profile: texts for facts, times for date fields, the
 * choice of photos and the arithmetic of zooming.
 */
import { expect, test } from 'vitest'
import { fieldTime } from '#core/time/field-time.ts'
import { nextFullHour, toInstant } from './local-time.ts'
import { detailsOf, heightText } from './person-facts.ts'
import { doubleTap, isZoomed, pinch, whole } from './photo-zoom.ts'
import { galleryOf } from './shown-person.ts'

// 182 / 2.54 is 71.65, which rounds to 72 inches and so 6'0"; rounding only the rest after 5 feet
// would give 12.
test.each([
  [170, `170 centimeters (5'7")`],
  [182, `182 centimeters (6'0")`],
  [182.4, `182 centimeters (6'0")`],
  [0, ''],
  [null, ''],
])('%s cm read "%s"', (cm, text) => expect(heightText(cm)).toBe(text))

test('details leave out what somebody does not tell, but not a no', () => {
  const person = { gender: 'Female', career: '', smoking: 'Prefer not to say', want_kids: false, height: 0 }
  expect(detailsOf(person)).toEqual([
    ['Gender', 'Female'],
    ['Wants kids', 'No'],
  ])
  expect(detailsOf({ want_kids: null })).toEqual([])
})

// Strings without an offset are read as local time, and the last case carries over into the next
// year.
test.each([
  ['2025-06-02T14:20', '2025-06-02T15:00'],
  ['2025-06-02T15:00', '2025-06-02T16:00'],
  ['2025-12-31T23:59', '2026-01-01T00:00'],
])('after %s, the next full hour is %s by the clock of the place', (now, then) => {
  expect(fieldTime(nextFullHour(new Date(now)))).toBe(then)
  expect(Date.parse(toInstant(then))).toBe(new Date(then).getTime())
})

test('a gallery keeps the order of its photos and skips what is none', () => {
  const single = ['', null, '/one.svg', '/two.svg']
  expect(galleryOf(['/a.svg', { photo_url: 'https://x/b.jpg' }, '', { photo_url: '' }], ...single)).toEqual([
    '/a.svg',
    'https://x/b.jpg',
  ])
  // Single photos count only when the list yields none, and then just the first usable one.
  expect(galleryOf([], ...single)).toEqual(['/one.svg'])
  expect(galleryOf(undefined)).toEqual([])
})

test('a photo keeps to the fingers, grows four times at most, and never leaves its frame', () => {
  const frame = { x: 400, y: 800 }
  const at = (x: number) => ({ x, y: 0 })
  const near = pinch(whole, [at(50), at(150)], [at(0), at(200)], frame)
  // What lay between the fingers, at 100, still does.
  expect(near).toMatchObject({ scale: 2, x: -100 })
  // The fingers spread from 10 to 190, nineteenfold on top of 2, which is cut to 4.
  const far = pinch(near, [at(0), at(10)], [at(0), at(190)], frame)
  expect(far.scale).toBe(4)
  // At scale 4 a frame of 400 is covered by 1600, so (1600 - 400) / 2 = 600 lies beyond either
  // side.
  expect(Math.abs(far.x)).toBeLessThanOrEqual(600)
  expect(pinch(far, [at(0), at(200)], [at(0), at(20)], frame)).toMatchObject({ scale: 1 })
  const tapped = doubleTap(whole, at(-200), frame)
  expect([isZoomed(tapped), tapped.x, doubleTap(tapped, at(0), frame)]).toEqual([true, 200, whole])
})
