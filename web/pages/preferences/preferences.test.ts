/*
 * Checks the logic of the preferences page without its component: reading and checking the form,
 * reading the week, and loading, saving and discarding both. Form and week travel in requests of
 * their own, so the tests also let one fail while the other goes through. The state lives in the
 * module, so it is reset before each test, together with the replies, which a test may change
 * before it acts.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { faultOf, formIn, isOwnRecord } from './form.ts'
import {
  addAvailabilitySlot,
  composer,
  discardChanges,
  edited,
  isChanged,
  loadAll,
  loadAvailability,
  page,
  removeAvailabilitySlot,
  resetPreferences,
  saveSettings,
  setAvailabilityMode,
} from './preferences.ts'
import { weekIn } from './week.ts'

const toasts: string[] = []
/**
 * Only requests with a body are noted, so loading leaves nothing here.
 */
const asked: { path: string; body: Record<string, unknown> }[] = []
/** By method and last part of the path before "/me": a status for a refusal, an error for a lost connection, else JSON. */
let replies: Record<string, unknown>
/**
 * The empty explorer_mode counts as missing and reads as "standard" in the form.
 */
const own = {
  settings: { id: 3, min_age: 30, explorer_paused: false, explorer_mode: '', is_stealth_mode: true },
}
const slot = { week_day: 3, slot_start: '18:00', slot_end: '20:00' }

beforeEach(() => {
  // Emptied in place, because the stubs go on writing to these same arrays.
  toasts.length = asked.length = 0
  resetPreferences()
  localStorage.clear()
  replies = {
    'GET settings': own,
    'GET availability': [{ ...slot, id: 8 }],
    'PUT settings': {},
    'PUT availability': {},
  }
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  const show = (text: string) => toasts.push(text)
  vi.stubGlobal('ToastUtils', { show, showOnce: show })
  vi.stubGlobal('fetch', async (address: string, { method, body }: RequestInit) => {
    // The last part but one names the reply: "/api/schedule/availability/me" with GET gives "GET
    // availability".
    const path = `${method} ${address.split('/').at(-2)}`
    if (body) asked.push({ path, body: JSON.parse(String(body)) })
    const reply = replies[path]
    if (reply instanceof Error) throw reply
    return typeof reply === 'number' ? new Response('{}', { status: reply }) : Response.json(reply)
  })
})

// Each row is laid over a form of defaults. "x" parses to NaN, which is within no range; 18 and 18
// fail because the minimum must be smaller; "30.8" counts as 30, and 120 and 500 are still
// allowed.
it.each([
  [{ min_age: 'x' }, 'Minimum age must be between 18 and 99'],
  [{ max_age: '121' }, 'Maximum age must be between 18 and 120'],
  [{ min_age: '18', max_age: '18' }, 'Minimum age must be less than maximum age'],
  [{ max_distance: '0' }, 'Maximum distance must be between 1 and 500 miles'],
  [{ min_age: '30.8', max_age: '120', max_distance: '500' }, undefined],
])('%j: %s', (typed, fault) => expect(faultOf({ ...formIn({}), ...typed })).toBe(fault))

it('knows a record from what stands in for one', () => {
  // A record needs some field besides its id, and the id must not be 0. Without an id, as in the
  // second one, it still counts.
  const records = [own, { min_age: 20 }, { settings: { id: 0, min_age: 20 } }, {}, null]
  expect(records.map(isOwnRecord)).toEqual([true, true, false, false, false])
  expect(formIn(own)).toMatchObject({ min_age: '30', explorer_mode: 'standard', preferred_gender: '' })
})

// A single entry that says flexible makes the week flexible and leaves no slots. Null reads as an
// empty week, and equal slots are both kept.
it.each([
  [[{ flexible: true }], 'flexible', 0],
  [[], 'slots', 0],
  [[slot, slot], 'slots', 2],
  [null, 'slots', 0],
])('reads the week %j', (reply, mode, count) => {
  const week = weekIn(reply)
  expect([week.mode, week.slots.length]).toEqual([mode, count])
})

it('saves form and week, tells the header, and can go back to what was saved', async () => {
  const heard = vi.fn()
  window.addEventListener('stealth-mode-changed', heard, { once: true })
  await loadAll()
  expect([page.loading, page.isLoaded, isChanged.value]).toEqual([false, true, false])
  Object.assign(edited.discoveryForm, { min_age: '25.9', is_stealth_mode: false })
  // As text, "01:00" comes before "22:00": a slot can't run past midnight, so this one is refused
  // with a toast.
  Object.assign(composer, { slot_start: '22:00', slot_end: '01:00' })
  addAvailabilitySlot()
  // Empty times are no fault: the slot is added as 18:00 to 20:00, on the composer's day 1.
  Object.assign(composer, { slot_start: '', slot_end: '' })
  addAvailabilitySlot()
  await saveSettings()
  expect(asked.map(({ path }) => path)).toEqual(['PUT settings', 'PUT availability'])
  // The rest may have changed on another device.
  expect(asked[0]!.body).toEqual({ min_age: 25, is_stealth_mode: false })
  // The id 8 that came with the loaded slot isn't sent back.
  expect(asked[1]!.body).toEqual({ flexible: false, slots: [slot, { ...slot, week_day: 1 }] })
  expect([heard.mock.lastCall?.[0].detail, localStorage.getItem('lu_stealth_mode')]).toEqual([
    { active: false },
    'false',
  ])
  edited.discoveryForm.min_age = '40'
  edited.week.slots.pop()
  // Goes back to the last save, not to what was loaded. The age is "25.9" again, as it was typed,
  // although 25 was sent.
  discardChanges()
  expect([edited.discoveryForm.min_age, edited.week.slots.length, isChanged.value]).toEqual([
    '25.9',
    2,
    false,
  ])
  expect(toasts).toEqual([
    'End time must be after start time',
    'Discovery preferences saved successfully!',
    'Changes discarded',
  ])
})

it('saves nothing over what could not be loaded', async () => {
  replies['GET settings'] = 500
  replies['GET availability'] = new Error('offline')
  await loadAll()
  await saveSettings()
  // Saving now would put defaults over a record that exists but couldn't be read.
  expect([page.isLoaded, asked]).toEqual([false, []])

  replies['GET settings'] = own
  await loadAll()
  await saveSettings()
  // The week still can't be loaded, so it is held back while the form is sent.
  expect(asked.map(({ path }) => path)).toEqual(['PUT settings'])
  // Set here, it may be sent; an answer that comes now changes nothing.
  setAvailabilityMode('flexible')
  replies['GET availability'] = [slot]
  await loadAvailability()
  await saveSettings()
  expect(asked.at(-1)).toEqual({ path: 'PUT availability', body: { flexible: true, slots: [] } })
})

// A refused form ends the saving, so the week isn't sent: one request. A refused week comes after
// the form was saved, hence two toasts. A lost connection gives a single toast for the whole, even
// though the form had gone through.
it.each([
  ['PUT settings', 422, ['Failed to save discovery preferences'], 1],
  ['PUT availability', 422, ['Failed to save availability', 'Discovery preferences saved successfully!'], 2],
  ['PUT availability', new Error('offline'), ['Network error. Please try again.'], 2],
])('%s fails with %s, and what was refused still waits', async (path, reply, said, requests) => {
  await loadAll()
  // Form and week are both changed, so that both have something to send.
  removeAvailabilitySlot(0)
  edited.discoveryForm.max_age = '60'
  replies[path] = reply
  await saveSettings()
  expect([toasts, asked.length, page.saving, isChanged.value]).toEqual([said, requests, false, true])
})
