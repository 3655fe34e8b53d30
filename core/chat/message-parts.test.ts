/*
 * Checks the helpers that read places, voice notes, game challenges and GIF addresses out of a
 * message. They are plain functions, so each test compares a result with given input, and much of
 * that input is malformed on purpose.
 */
import { expect, test } from 'vitest'
import { challengeOf } from './challenge.ts'
import { gifPicture } from './gifs.ts'
import { placeOf } from './place.ts'
import { playedPart, voiceBars, voiceSeconds } from './voice-note.ts'

// Zero is a valid coordinate and must not pass for a missing one, while null must not turn into
// zero.
test.each([
  ['{"lat":40.7,"lng":-74,"label":"The Green Kettle"}', { lat: 40.7, lng: -74, label: 'The Green Kettle' }],
  ['{"lat":0,"lng":0}', { lat: 0, lng: 0 }],
  ['{"lat":"1&z=//evil","lng":2}', undefined],
  ['{"lat":null,"lng":2}', undefined],
  ['Location: 40.7,-74.0', { lat: 40.7, lng: -74 }],
  ['Main square', undefined],
])('the place in "%s" is %j', (content, place) => {
  expect(placeOf({ content })).toEqual(place)
})

test('coordinates of their own count before those in the text', () => {
  expect(placeOf({ content: 'Location: 1,2', latitude: 3, longitude: 4 })).toEqual({ lat: 3, lng: 4 })
})

test('the bars of a voice note follow its loudest moments', () => {
  // 2400 samples make 100 for each of the 24 bars: sample 0 falls into the first, 150 into the
  // second and 2399 into the last.
  const sound = new Float32Array(24 * 100)
  sound[0] = -0.5
  sound[150] = 0.05
  sound[2399] = 0.25
  const bars = voiceBars(sound)
  // Bars are measured against the loudest moment, whatever its sign: 0.5 gives 1 and 0.25 gives
  // 0.5. 0.05 would give 0.1 but is raised to the least height, 0.2.
  expect([bars.length, bars[0], bars[1], bars[23]]).toEqual([24, 1, 0.2, 0.5])
  expect(voiceBars(new Float32Array(5))).toEqual(Array(24).fill(0.2))
})

test('bars fill one after the other', () => {
  const at = (position: number, length: number) => [11, 12, 13].map(bar => playedPart(bar, position, length))
  expect(at(5, 10)).toEqual([1, 0, 0])
  // 5.3125 of 10 is 12.75 of 24 bars, so bar 12, counted from 0, is three quarters full.
  expect(at(5.3125, 10)[1]).toBeCloseTo(0.75)
  // A length of zero must give empty bars, not NaN.
  expect(at(5, 0)).toEqual([0, 0, 0])
  expect(['Voice: 75', 'Voice:7', 'Voice: long'].map(voiceSeconds)).toEqual([75, 7, 0])
})

test('a challenge that can’t be read has no data', () => {
  expect(challengeOf({ file_url: '{"invite_id":3,"game_id":"lines"}' })?.game_id).toBe('lines')
  // In turn: JSON without an object, an object without an invite, text that isn't JSON, and no
  // text.
  for (const file_url of ['null', '{"game_id":"lines"}', 'https://a.test', null])
    expect(challengeOf({ file_url })).toBeUndefined()
})

// The whole host must match: what stands before "@" is a user name, and a longer host is a
// different one. A local path allows just one plain file name, so dots that lead to other folders
// don't match.
test.each([
  ['https://media.gifs.test/a.gif', true],
  ['http://media.gifs.test/a.gif', false],
  ['https://media.gifs.test@evil.test/a.gif', false],
  ['https://media.gifs.test.evil.test/a.gif', false],
  ['/local/gifs/1f600.svg', true],
  ['/local/gifs/../../api/auth/logout', false],
  ['//evil.test/local/gifs/a.svg', false],
  ['javascript:alert(1)', false],
])('the GIF at %s is loaded: %s', (address, isSafe) => {
  expect(!!gifPicture(address, ['media.gifs.test'], '')).toBe(isSafe)
})
