/*
 * Checks how emoji are told from other text: which messages lose their bubble, which are typed
 * large, and how a mixed text is split.
 */
import { expect, it } from 'vitest'
import { getMessageContentSegments, isEmojiOnlyMessage, isJumboEmojiOnly } from './emoji.ts'

const family = '👨\u200D👩\u200D👧'

// At most three signs pass; the family, the thumb and the keycap count as one each.
it.each([
  ['😀', true],
  ['❤\uFE0F', true],
  [`${family}👍🏽1\uFE0F⃣`, true],
  ['😀😀😀😀', false],
  ['😀 😀', false],
  ['123', false],
  ['#', false],
  ['hi 😀', false],
  [' ', false],
])('"%s" stands without a bubble: %s', (text, isJumbo) => {
  expect(isJumboEmojiOnly(text)).toBe(isJumbo)
})

// The limit is 24 units: twelve faces of two units fit, thirteen make 26.
it.each([
  ['😀!', true],
  ['😀'.repeat(12), true],
  ['😀'.repeat(13), false],
  ['!!', false],
  ['# *', false],
  ['😀a', false],
])('"%s" is typed large: %s', (text, isLarge) => {
  expect(isEmojiOnlyMessage(text)).toBe(isLarge)
})

it.each([
  ['hi 😀!', ['hi ', '[😀]', '!']],
  ['hi ❤\uFE0F', ['hi ', '[❤\uFE0F]']],
  [`${family}${family}12`, [`[${family}${family}]`, '12']],
  ['', ['']],
])('tears no sign of "%s" apart', (text, parts) => {
  const shown = getMessageContentSegments(text).map(({ type, text }) =>
    type === 'emoji' ? `[${text}]` : text,
  )
  expect(shown).toEqual(parts)
})
