/*
 * Checks how a person's last visit is put into words, and how the chat's input bar turns keys,
 * taps and text length into events and looks. The bar is mounted with a small host that feeds its
 * text back, as v-model would. Time is faked, both for the ages and for the pause after a tap on
 * Send.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import ChatInputBar from './ChatInputBar.vue'
import { presenceText } from './presence.ts'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2027-03-05T12:00:00Z') })
})
afterEach(() => {
  vi.useRealTimers()
})

const SECOND = 1000
const HOUR = 3600 * SECOND
const DAY = 24 * HOUR
// Ages are rounded, not cut: 59 minutes 40 seconds read as 60 minutes, 23 hours 40 minutes as 24
// hours, and 6 days 13 hours as 7 days. A unit changes by the unrounded age, so only a full hour
// reads as 1 hour. The negative age is a last visit slightly ahead of this device's clock, which
// counts as now.
test.each([
  [-5 * SECOND, 'Active now'],
  [299 * SECOND, 'Active now'],
  [300 * SECOND, 'Active 5 minutes ago'],
  [HOUR - 20 * SECOND, 'Active 60 minutes ago'],
  [HOUR, 'Active 1 hour ago'],
  [DAY - HOUR / 3, 'Active 24 hours ago'],
  [6 * DAY + 13 * HOUR, 'Active 7 days ago'],
  [29 * DAY, 'Active this month'],
  [30 * DAY, 'Active a while ago'],
])('seen %s ms ago reads "%s"', (age, text) => {
  const lastSeen = new Date(Date.now() - age).toISOString()
  expect(presenceText({ online: false, inCall: false, lastSeen })).toBe(text)
})

test('a call counts before being online, and a time that can’t be read is none', () => {
  expect(presenceText({ online: true, inCall: true })).toBe('In a call')
  expect(presenceText({ online: false, inCall: false, lastSeen: 'yesterday' })).toBe('')
})

/**
 * The update handler writes the new text back into the props, without which the bar would go on
 * showing the old one.
 */
function inputBar(text = '') {
  const bar = mount(ChatInputBar, {
    props: { modelValue: text, 'onUpdate:modelValue': (modelValue: string) => bar.setProps({ modelValue }) },
  })
  return {
    bar,
    box: bar.get('textarea'),
    // Buttons are found by their label, so a press also proves that the bar offers that button at
    // the moment.
    press: (label: string) => bar.get(`[aria-label="${label}"]`).trigger('click'),
    sent: () => bar.emitted('send')?.length ?? 0,
  }
}

test('Enter sends, but not a line break, nor the word that an input method is composing', async () => {
  const { box, sent } = inputBar('こん')
  // While an input method composes, Enter belongs to it. Some browsers tell so by isComposing,
  // others only by key code 229.
  for (const more of [{ shiftKey: true }, { altKey: true }, { isComposing: true }, { keyCode: 229 }])
    await box.trigger('keydown', { key: 'Enter', ...more })
  expect(sent()).toBe(0)
  // Built by hand to read defaultPrevented afterwards. It has to be cancelable, or preventDefault
  // would have no effect and the line break couldn't be seen to be held back.
  const enter = new KeyboardEvent('keydown', { key: 'Enter', cancelable: true })
  box.element.dispatchEvent(enter)
  expect([sent(), enter.defaultPrevented]).toEqual([1, true])
})

test('the second tap of a double tap on Send records nothing', async () => {
  const { bar, press } = inputBar('Hello')
  await press('Send message')
  // Blank text puts the microphone where Send was, so the second tap of a double one lands on it.
  await bar.setProps({ modelValue: '  ' })
  await press('Record voice message')
  expect(bar.emitted('start-voice')).toBeUndefined()
  // After this pause a tap on the microphone is meant as one.
  vi.advanceTimersByTime(600)
  await press('Record voice message')
  expect(bar.emitted('start-voice')).toHaveLength(1)
  // Nor does one that sent what was said.
  for (const voiceRecordingActive of [true, false]) await bar.setProps({ voiceRecordingActive })
  // A recording that has just ended holds back the next tap in the same way, so the count stays at
  // 1.
  await press('Record voice message')
  expect(bar.emitted('start-voice')).toHaveLength(1)
})

// The counter appears from 3500 letters on, and each row from there is the first length with its
// look: long from 3800, tight from 3950, when the Send button changes as well.
test.each([
  [3499, undefined, []],
  [3500, '3500 / 4000', []],
  [3800, '3800 / 4000', ['long']],
  [3950, '3950 / 4000', ['long', 'tight']],
])('with %s letters the counter says %s', async (length, text, looks) => {
  const { bar } = inputBar('a'.repeat(length))
  await nextTick()
  const count = bar.find('.count')
  expect(count.exists() ? count.text() : undefined).toBe(text)
  for (const look of looks) expect(count.classes()).toContain(look)
  expect(bar.get('.send').classes('tight')).toBe(length >= 3950)
})

test('each action of the tray tells its host and closes it', async () => {
  const { bar, press } = inputBar()
  await press('Open actions')
  await press('Invite for a date')
  expect(bar.emitted('open-schedule-sheet')).toHaveLength(1)
  expect(bar.get('.tray').attributes('inert')).toBeDefined()
  // The text of an action starts with the name of its icon in small letters and underscores, which
  // is cut off; the capital of the label ends the match.
  expect(bar.findAll('.action').map(action => action.text().replace(/^[a-z_]+/, ''))).toEqual([
    'Emoji',
    'Attach',
    'Gift',
    'Send Later',
    'Schedule',
    'Game',
  ])
})
