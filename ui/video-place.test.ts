/*
 * Builds small videos out of nested boxes as strings, sends them through `videoWithoutPlace` and
 * compares the result byte for byte. The first table holds files whose place has to be blanked,
 * the second holds files that have to come back untouched.
 */
import { expect, test } from 'vitest'
import { videoWithoutPlace } from './video-place.ts'

/**
 * One character stands for one byte, so codes must stay below 256; `©` is 169.
 */
const bytes = (text: string) => Uint8Array.from(text, sign => sign.charCodeAt(0))
/**
 * Four bytes, the highest first: 5000 gives 0, 0, 19, 136.
 */
const number = (value: number) =>
  String.fromCharCode(value >>> 24, (value >> 16) & 255, (value >> 8) & 255, value & 255)
/**
 * The length counts its own four bytes and the four of the name: a box around the 18 characters of
 * `HOME` says 26.
 */
const box = (name: string, ...inside: string[]) => {
  const content = inside.join('')
  return number(content.length + 8) + name + content
}
/**
 * A length of 1 means that the real one follows the name in eight bytes, which makes the header 16
 * bytes long.
 */
const long = (name: string, content: string) =>
  `${number(1)}${name}${number(0)}${number(content.length + 16)}${content}`
const blank = (length: number) => '\0'.repeat(length)

const HOME = '+52.5200+013.4050/'
const START = box('ftyp', 'mp42')
/**
 * The pictures hold bytes that look like a place box. They have to survive, since film data is not
 * searched.
 */
const FILM = box('mdat', `pictures ${box('©xyz', HOME)}`)
const END = blank(4)

/** As iPhones write it: keys, and items with the keys' numbers for names. */
const apple = (flags: string, place: string) =>
  box(
    'meta',
    flags,
    box('hdlr', 'mdta'),
    box(
      'keys',
      number(0),
      number(2),
      box('mdta', 'com.apple.make'),
      box('mdta', 'com.apple.quicktime.location.ISO6709'),
    ),
    box(
      'ilst',
      box(number(1), box('data', number(1), number(0), 'Apple')),
      box(number(2), box('data', number(1), number(0), place)),
    ),
  )
const whole = (...inside: string[]) => START + FILM + box('moov', box('mvhd', 'length'), ...inside)

async function sent(given: string) {
  const file = new File([bytes(given)], 'party.mov', { type: 'video/quicktime' })
  const left = await videoWithoutPlace(file)
  // The name and type have to stay, whether or not the content was changed.
  expect([left.name, left.type]).toEqual([file.name, file.type])
  return { file, left }
}

// A place box is renamed to `free` and its 18 bytes become zeros, while a place under a key loses
// just its text. Lengths stay as they were, so nothing behind them moves. The broken track holds a
// box that claims 5000 bytes, far more than the track has, and the search still has to reach the
// box after it.
test.each([
  [
    'of the film',
    whole(box('udta', box('©day', '2030'), box('©xyz', HOME), box('loci', HOME), END), box('trak', 'x')),
    whole(
      box('udta', box('©day', '2030'), box('free', blank(18)), box('free', blank(18)), END),
      box('trak', 'x'),
    ),
  ],
  [
    'of a track',
    whole(box('trak', box('tkhd', HOME), box('udta', box('©xyz', HOME)), apple('', HOME))),
    whole(box('trak', box('tkhd', HOME), box('udta', box('free', blank(18))), apple('', blank(18)))),
  ],
  ['under a key, in a MOV', whole(apple('', HOME)), whole(apple('', blank(18)))],
  ['under a key, in an MP4', whole(apple(END, HOME)), whole(apple(END, blank(18)))],
  [
    'before a film of many gigabytes',
    START + box('moov', box('udta', long('©xyz', HOME))) + long('mdat', HOME),
    START + box('moov', box('udta', long('free', blank(18)))) + long('mdat', HOME),
  ],
  [
    'behind a track that is broken',
    whole(box('trak', number(5000), 'udta'), box('udta', box('©xyz', HOME))),
    whole(box('trak', number(5000), 'udta'), box('udta', box('free', blank(18)))),
  ],
])('the place %s goes, and no other byte changes', async (_, given, expected) => {
  const { left } = await sent(given)
  expect(String.fromCharCode(...new Uint8Array(await left.arrayBuffer()))).toBe(expected)
})

test.each([
  ['without a place', whole(box('udta', box('©day', '2030')))],
  ['cut off', whole(box('udta', box('©xyz', HOME))).slice(0, -1)],
  ['of another kind', `\x1a\x45\xdf\xa3webm${box('moov', box('udta', box('©xyz', HOME)))}`],
  ['with a length that leads nowhere', `${START}${number(1)}wide${blank(8)}${whole()}`],
  ['that ends within a length', `${START}${number(1)}wide`],
  ['of nothing but boxes', box('free').repeat(100_000)],
  ['that is empty', ''],
])('a file %s goes as it is', async (_, given) => {
  const { file, left } = await sent(given)
  // The very same object, not an equal copy.
  expect(left).toBe(file)
})
