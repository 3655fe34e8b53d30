/*
 * Pins down how a stored message becomes what the chat shows: the kind of body it is drawn with,
 * the name of its file, the line of a call and the chips of its reactions. The functions are
 * called directly with plain objects, and nothing is shared between the tests, so a row can be
 * added without touching another.
 */
import { expect, test } from 'vitest'
import { callLine } from '#core/chat/call-line.ts'
import { fileName } from '#core/chat/file-name.ts'
import type { ChatMessage } from '#core/records/chat.ts'
import { bodyOf } from './body.ts'
import { reactionChips } from './reactions.ts'

const message = (content: string, more: Partial<ChatMessage> = {}) => ({ content, ...more }) as ChatMessage

// Three emoji still count as large ones, four are text, and a family joined by U+200D counts as
// one. A `file_name` decides before the content does, and a gift without its data falls back to
// text.
test.each<[string, Partial<ChatMessage>, string]>([
  ['😀😀😀', {}, 'emoji'],
  ['😀😀😀😀', {}, 'text'],
  ['❤\uFE0F', { message_type: 'text' }, 'emoji'],
  ['👨\u200D👩\u200D👧', {}, 'emoji'],
  ['hi 😀', {}, 'text'],
  ['12', {}, 'text'],
  ['', {}, 'text'],
  ['😀', { message_type: 'sticker' }, 'sticker'],
  ['File: a', { message_type: 'file', file_name: 'Sea.JPG?size=2' }, 'picture'],
  ['File: sea.heic', { message_type: 'file' }, 'picture'],
  ['File: bill.pdf', { message_type: 'file' }, 'file'],
  ['🌹 Rose', { message_type: 'gift', gifts: [] }, 'text'],
  ['🌹 Rose', { message_type: 'gift', gift_data: {} as never }, 'gift'],
  ['Hello', { message_type: 'hologram' as never }, 'text'],
])('"%s" with %j is drawn as %3$s', (content, more, body) => {
  expect(bodyOf(message(content, more))).toBe(body)
})

// U+202E turns the reading direction, so the last name would be displayed as "aexe.pdf" if the
// sign were kept.
test.each([
  [{ content: 'File:  bill.pdf' }, 'bill.pdf'],
  [{ content: 'File: x', file_name: '../../etc/bill.pdf' }, 'bill.pdf'],
  [{ content: 'File: x', file_name: 'C:\\own\\.bill' }, 'bill'],
  [{ content: 'file:' }, 'File'],
  [{ content: 'File: x', file_name: 'a\u202Efdp.exe' }, 'afdp.exe'],
])('the file of %j is called %s', (given, name) => {
  expect(fileName(given)).toBe(name)
})

// `toMatchObject` compares only the fields that a row names. The same "No answer" reads
// differently for the caller and the called.
test.each<[string, boolean, Partial<ReturnType<typeof callLine>>]>([
  ['📹 Missed call 📵', false, { text: 'Missed video call', isVideo: true, isAnswered: false }],
  ['📞 No answer 📵', true, { text: 'No answer', isVideo: false }],
  ['📞 No answer 📵', false, { text: 'Missed audio call' }],
  ['📞 Audio call · 24 min ✅', false, { text: 'Audio call · 24 min', isAnswered: true }],
  ['📹 You need to match first 👥', true, { text: 'You need to match first', needsMatch: true }],
  ['📞 Timed out ⏱\uFE0F ', true, { text: 'Timed out', needsMatch: false }],
])('the call "%s" (own: %s) reads %j', (content, is_mine, line) => {
  expect(callLine({ content, is_mine })).toMatchObject(line)
})

test('old reactions are counted, newer ones know who gave them', () => {
  expect(reactionChips(['👍', '👍', '❤️'], 7)).toEqual([
    { emoji: '👍', count: 2, isOwn: false },
    { emoji: '❤️', count: 1, isOwn: false },
  ])
  const given = [
    { emoji: '🔥', user_ids: [7] },
    { emoji: '😂', count: 3, user_ids: [1, 2, 3] },
  ]
  // The id 7 matches '7' because both are compared as strings, and a missing count becomes 1.
  expect(reactionChips(given, '7').map(({ count, isOwn }) => [count, isOwn])).toEqual([
    [1, true],
    [3, false],
  ])
})
