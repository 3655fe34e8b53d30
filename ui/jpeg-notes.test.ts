/*
 * Builds tiny JPEGs out of strings, one character per byte, and checks which bytes `withoutNotes`
 * leaves. A row gives the segments behind the start marker and those that should remain, or null
 * where the whole file is to be turned down.
 */
import { expect, test } from 'vitest'
import { withoutNotes } from './jpeg-notes.ts'

const bytes = (text: string) => Uint8Array.from(text, sign => sign.charCodeAt(0))
/**
 * The length counts its own two bytes but not the two of the marker: 'JFIF' gets 0 and 6, so the
 * next segment begins 8 bytes on. Texts must stay below 254 characters to fit the low byte.
 */
const segment = (marker: number, text: string) =>
  `\xff${String.fromCharCode(marker, 0, text.length + 2)}${text}`
const START = '\xff\xd8'
const END = '\xff\xd9'
const place = segment(0xe1, 'Exif 52.5 N')
/** With the signs in it that look like a new segment and are none. */
const picture = `${segment(0xda, 'scan')}a\xff\x00b\xff\xd0c`

test.each([
  [
    'place, comment and press notes go, colours stay',
    [
      segment(0xe0, 'JFIF'),
      place,
      segment(0xe2, 'ICC'),
      segment(0xed, 'Berlin'),
      segment(0xfe, 'Home'),
      segment(0xee, 'Adobe'),
      picture,
      END,
    ],
    [segment(0xe0, 'JFIF'), segment(0xe2, 'ICC'), segment(0xee, 'Adobe'), picture, END],
  ],
  [
    'between two scans',
    [picture, place, segment(0xc4, 'table'), picture, END],
    [picture, segment(0xc4, 'table'), picture, END],
  ],
  ['behind the end', [picture, END, START, place, picture, END], [picture, END]],
  ['after filling', ['\xff\xff', place, picture, END], [picture, END]],
  ['cut off', [place, picture], null],
  ['broken', [segment(0xdb, 'table'), 'x', place, picture, END], null],
])('%s', async (_, given, kept) => {
  const parts = withoutNotes(bytes([START, ...given].join('')))
  // The parts are views into the input; a Blob joins them for comparing.
  const left = parts && new Uint8Array(await new Blob(parts).arrayBuffer())
  expect(left).toEqual(kept ? bytes([START, ...kept].join('')) : undefined)
})

test('what is no JPEG is not cut', () => {
  expect(withoutNotes(bytes(`\x89PNG${place}${END}`))).toBeUndefined()
  expect(withoutNotes(bytes(''))).toBeUndefined()
})
