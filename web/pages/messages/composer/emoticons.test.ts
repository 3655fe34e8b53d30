/*
 * Checks which typed emoticons become emoji, and that one taken back stays as typed while the text
 * around it changes.
 */
import { expect, it } from 'vitest'
import { applyEmoticonConversion, moveKept } from './emoticons.ts'

it.each([
  [':)', '😊', ':)'],
  ['a :)', 'a 😊', ':)'],
  ['a:)', 'a:)', undefined],
  ['a\n:)', 'a\n:)', undefined],
  [':-)))', '😊', ':-)))'],
  ['hi :) bye :(', 'hi 😊 bye ☹️', ':('],
  [':Pizza <3', '😛izza ❤️', '<3'],
  [':d :D ;-)', ':d 😀 😉', ';-)'],
])('"%s" becomes "%s"', (typed, text, original) => {
  const converted = applyEmoticonConversion(typed)
  expect([converted.text, converted.lastConversion?.original]).toEqual([text, original])
})

it('leaves an emoticon alone that its writer wanted back, whatever is typed around it', () => {
  let kept = [{ original: ':)', at: 3 }]
  let text = 'hi :)'
  const type = (typed: string) => {
    // Positions move twice, for the typing and then for the conversion: putting ':( ' in front
    // shifts the kept one from 7 to 10.
    kept = moveKept(kept, text, typed)
    const converted = applyEmoticonConversion(typed, kept).text
    kept = moveKept(kept, typed, converted)
    text = converted
    return text
  }
  expect(type('hi :) a')).toBe('hi :) a')
  expect(type('oh, hi :) a')).toBe('oh, hi :) a')
  expect(type(':( oh, hi :) a')).toBe('☹️ oh, hi :) a')
  expect(type('☹️ oh, hi :) a :)')).toBe('☹️ oh, hi :) a 😊')
  // Without its bracket the emoticon is forgotten, so typing it again converts it.
  expect(type('☹️ oh, hi : a 😊')).toBe('☹️ oh, hi : a 😊')
  expect(type('☹️ oh, hi :) a 😊')).toBe('☹️ oh, hi 😊 a 😊')
})
