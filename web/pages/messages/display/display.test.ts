/*
 * Checks the lines and labels that conversations show: the one-line preview of a message, its age
 * in a list, and the day and clock time it stands under. The tables give input and expected text
 * side by side. Both time tables measure from one fixed `now`, so the day on which the tests run
 * doesn't matter.
 */
import { expect, it } from 'vitest'
import type { ChatMessage } from '#core/records/chat.ts'
import { formatLastMessagePreview } from './preview.ts'
import { formatDateLabel, formatMessageTime, formatTime } from './times.ts'

const gift = { item_emoji: '🌹', item_name: 'Rose', amount_cents: 100 }
const invitation_data = { proposed_datetimes: ['2026-03-05T19:00:00'] } as ChatMessage['invitation_data']
// The ending counts only after "File: ": a bare "report.mov" has none, and so falls to the photo
// line.
it.each<[Partial<ChatMessage>, string]>([
  [{ content: 'Hi' }, 'Hi'],
  [{ message_type: 'file', content: 'File: Holiday.MOV' }, '🎬 Video'],
  [{ message_type: 'file', content: 'File: photo.jpeg' }, '🖼 Photo'],
  [{ message_type: 'file', content: 'report.mov' }, '🖼 Photo'],
  [{ message_type: 'gift', gift_data: gift }, 'Sent you 🌹 Rose'],
  [
    { message_type: 'gift', gifts: [gift, gift, gift], content: 'hi', is_mine: true },
    'You sent 🎁 3 gifts · hi',
  ],
  [{ message_type: 'gift', content: '🎁 Sent Rose' }, 'Sent you Rose'],
  [{ message_type: 'schedule_invitation', invitation_data }, 'Invited you for a date — Mar 5'],
  [{ message_type: 'schedule_invitation' }, '📅 Date Invitation'],
  [{ message_type: 'location', content: '{"lat":0,"lng":0,"label":"Home"}' }, '📍 Home'],
  [{ message_type: 'location', content: 'Main square' }, '📍 Shared location'],
])('previews %o', (message, line) => {
  expect(formatLastMessagePreview(message as ChatMessage)).toBe(line)
})

/**
 * Written without a zone, it is read as local time, which is also how the labels count days.
 */
const now = new Date('2026-03-08T12:00:00')
const MINUTE = 60_000
it.each([
  [0, 'now'],
  [59, '59m ago'],
  [60, '1h ago'],
  [24 * 60 - 1, '23h ago'],
  [24 * 60, new Date(+now - 24 * 60 * MINUTE).toLocaleDateString()],
])('a message of %d minutes ago is from "%s"', (minutes, label) => {
  expect(formatTime(new Date(+now - minutes * MINUTE).toISOString(), +now)).toBe(label)
})

// Weekday names reach six days back: March 2 is still "Monday", while March 1, seven days before,
// gets its date.
it.each([
  // The clocks were put forward at two.
  ['2026-03-07T23:59:00', 'Yesterday', '11:59 PM'],
  ['2026-03-08T00:00:00', 'Today', '12:00 AM'],
  ['2026-03-02T12:05:00', 'Monday', '12:05 PM'],
  ['2026-03-01T09:05:00', 'Mar 1', '9:05 AM'],
  ['2023-03-05T21:05:00', 'Mar 5, 2023', '9:05 PM'],
])('%s stands under "%s"', (time, day, clock) => {
  expect([formatDateLabel(time, now), formatMessageTime(time)]).toEqual([day, clock])
})
