/*
 * Writes small PNGs as text, one character to a byte, and checks that notes and whatever follows
 * the end are left out, while a file cut off within a part gives nothing.
 */
import { expect, test } from 'vitest'
import { pngWithoutNotes } from './png-notes.ts'

const bytes = (text: string) => Uint8Array.from(text, sign => sign.charCodeAt(0))
/**
 * Only the lowest byte of the length is filled, so `text` may have 255 characters at most.
 * `pngWithoutNotes` doesn't read the checksum: any four characters do.
 */
const part = (name: string, text = '') => `\0\0\0${String.fromCharCode(text.length)}${name}${text}CRC.`
const START = '\x89PNG\r\n\x1a\n'

test.each([
  [
    'place and words go, the picture stays as it is',
    [part('IHDR', 'size'), part('eXIf', '52.5 N'), part('IDAT', 'eXIf'), part('iTXt', 'Home'), part('IEND')],
    [part('IHDR', 'size'), part('IDAT', 'eXIf'), part('IEND')],
  ],
  ['behind the end', [part('IDAT'), part('IEND'), part('eXIf', '52.5 N')], [part('IDAT'), part('IEND')]],
  ['cut off', [part('IHDR', 'size'), part('IDAT', 'pixels').slice(0, 15)], null],
])('%s', async (_, given, kept) => {
  const parts = pngWithoutNotes(bytes([START, ...given].join('')))
  const left = parts && new Uint8Array(await new Blob(parts).arrayBuffer())
  expect(left).toEqual(kept ? bytes([START, ...kept].join('')) : undefined)
})
