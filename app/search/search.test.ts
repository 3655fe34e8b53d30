/*
 * Covers searching for people, keeping a search, and writing to or inviting everybody a search
 * found. The API and the toasts are stubs that are reset before each test; promises held back by
 * hand and fake timers put answers in the awkward order a test needs. The two sheets are mounted
 * and used through the buttons in the document, while the searches are driven through their
 * composables.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { newFilters } from '#core/discovery/filters.ts'
import { searches } from '#core/discovery/own-searches.ts'
import { UNCLEAR } from '#core/errors/unclear.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { blocked } from '../person/blocks.ts'
import BulkInviteSheet from './BulkInviteSheet.vue'
import BulkMessageSheet from './BulkMessageSheet.vue'
import { useKeptSearches } from './useKeptSearches.ts'
import { useSearch } from './useSearch.ts'

const get = vi.fn()
const post = vi.fn()
const show = vi.fn()
const said = () => show.mock.calls.at(-1)?.slice(0, 2)
beforeEach(() => {
  for (const mock of [get, post, show]) mock.mockReset()
  vi.stubGlobal('ApiUtils', { get, post })
  vi.stubGlobal('ToastUtils', { show })
})
// `press` looks through the whole document, so a leftover sheet could take the next test's taps.
afterEach(() => {
  document.body.innerHTML = ''
})

test('only the last search counts, and is repeated as it was asked', async () => {
  const { filters, found, search, repeat, isLoading } = useSearch()
  let answer = (_: unknown) => {}
  post.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  void search()
  // The first request has already gone out with 18, so this change counts only for the second.
  filters.value.ageMin = 30
  post.mockResolvedValueOnce({ users: [{ profile_secure_id: 'new' }] })
  await search()
  // The first search answers last, and as a bare list. It must not replace the newer result.
  answer([{ profile_secure_id: 'old' }, {}])
  await flushPromises()
  expect([found.value.people, found.value.count, isLoading.value]).toEqual([
    [{ profile_secure_id: 'new' }],
    1,
    false,
  ])
  // Blocking takes effect on results that are already there, without another search.
  blocked.value = new Set(['new'])
  expect([found.value.people, found.value.count]).toEqual([[], 0])

  // This is changed but never searched for, so both repeats below must still ask with 30.
  filters.value.ageMin = 40
  post.mockRejectedValueOnce(new Error('no'))
  await repeat()
  expect([found.value.people, found.value.count, said()]).toEqual([[], 0, ['Search failed', 'error']])
  // Once more: a question without filters would find everybody, and the next message would go to them.
  await repeat()
  expect(post.mock.calls.map(([, ask]) => ask)).toEqual(
    [18, 30, 30, 30].map(min_age => ({ min_age, max_age: 80 })),
  )
})

test('a search is saved once, whatever became of the first answer, and found by the next look', async () => {
  tellSessionEnded()
  const search = vi.fn()
  const filters = ref({ ...newFilters(), genders: ['Female'] })
  const kept = useKeptSearches(filters, search)
  // These criteria are JSON text with a single field, unlike the object that saving sends.
  const stored: object[] = [{ id: 1, search_name: 'Old', search_criteria: '{"min_age":30}' }]
  get.mockImplementation(async () => ({ searches: stored }))
  await searches.read()
  kept.openNaming()
  // The service has it; its answer gets lost, and nobody can look.
  post.mockImplementationOnce(async (_, body: object) => {
    stored.push({ id: 2, ...body })
    throw new TypeError('Failed to fetch')
  })
  // This fails the look that follows the lost answer, so it stays unclear whether the search was
  // saved, and the naming stays open.
  get.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await kept.save()
  expect([said(), kept.isNaming.value]).toEqual([[UNCLEAR, 'error'], true])
  // This time the list can be read and already holds the search, so it counts as saved without a
  // second post.
  await kept.save()
  expect([said(), kept.isNaming.value]).toEqual([['Search saved', 'success'], false])
  expect(post).toHaveBeenCalledOnce()
  expect(post.mock.calls[0]![1]).toMatchObject({
    search_name: 'Female, 18-80',
    search_criteria: { max_distance: 200, min_reputation: 0, ethnicities: [] },
  })
  expect(searches.value.value!.map(({ id }) => id)).toEqual([1, 2])
  // Age 30 comes from the stored text and everything else from the defaults, so the 'Female'
  // chosen before is gone.
  kept.apply(searches.value.value![0]!)
  expect(filters.value).toEqual({ ...newFilters(), ageMin: 30 })
  expect(search).toHaveBeenCalledOnce()
})

const searchCriteria = { min_age: 30, max_age: 40 }
/**
 * The first person already has a conversation and a pending invitation, so both sheets offer 2 of
 * the 3.
 */
const results = [{ has_conversation: true, has_pending_invitation: true }, {}, {}]
const press = async (words: string) => {
  const buttons = [...document.querySelectorAll('button')]
  buttons.find(button => button.textContent?.includes(words))!.click()
  await flushPromises()
}

test('a message to a search’s people asks for them as the search did, and says when it reached nobody', async () => {
  vi.useFakeTimers()
  const onSubmitted = vi.fn()
  const sheet = mount(BulkMessageSheet, { props: { searchCriteria, results, onSubmitted } })
  await nextTick()
  await press('Send to 2')
  expect(said()).toEqual(['Please write a message first', 'error'])
  await press('Playful')
  // A count of 0 is an answer of its own: it must neither read as missing nor close the sheet.
  post.mockResolvedValueOnce({ recipients_count: 0 })
  await press('Send to 2')
  expect(said()).toEqual(['No new recipients (all already messaged)', 'info'])
  // Without a recipient count the text falls back to the 2 people the button named.
  post.mockResolvedValueOnce({ fatigue_excluded_count: 2 })
  await press('Send to 2')
  expect(said()).toEqual(['Message sent to 2 users (2 on inbox break)', 'success'])
  expect(post.mock.calls[1]![1]).toEqual({
    message: expect.stringMatching(/^Hey there!/),
    search_criteria: searchCriteria,
  })
  expect(onSubmitted).not.toHaveBeenCalled()
  // `onSubmitted` and `close` come only when this delay has passed, not with the answer.
  await vi.advanceTimersByTimeAsync(300)
  expect([onSubmitted.mock.calls.length, sheet.emitted('close')?.length]).toEqual([1, 1])
  sheet.unmount()
  vi.useRealTimers()
})

test('an invitation takes the first free time; its answer is heard of after the sheet has gone', async () => {
  // A Wednesday.
  vi.useFakeTimers({ now: new Date(2025, 0, 15, 17, 40) })
  const onSubmitted = vi.fn()
  // Day 5 is listed first, but day 3 is this Wednesday, and its 18:00 is only 20 minutes away. The
  // earliest time must win, not the first entry.
  const availability = [5, 3].map(week_day => ({ week_day, slot_start: '18:00', slot_end: '20:00' }))
  const sheet = mount(BulkInviteSheet, { props: { searchCriteria, results, availability, onSubmitted } })
  await nextTick()
  await press('Use My Availability')
  await press('Invite 2')
  expect(said()).toEqual(['Please enter a location', 'error'])
  const place = document.querySelector<HTMLInputElement>('input[type=text]')!
  // The spaces must be trimmed, and the one text serves as both name and address.
  place.value = ' Park '
  place.dispatchEvent(new Event('input'))
  let answer = (_: unknown) => {}
  post.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  await press('Invite 2')
  expect(post.mock.calls[0]![1]).toEqual({
    search_criteria: searchCriteria,
    schedule_data: {
      proposed_datetimes: [new Date(2025, 0, 15, 18, 0).toISOString()],
      locations: [{ name: 'Park', address: 'Park' }],
    },
    invitation_message: null,
  })
  // The sheet closes while its request is still on the way, which must not count as submitted yet.
  await press('Cancel')
  await vi.advanceTimersByTimeAsync(300)
  expect([onSubmitted.mock.calls.length, sheet.emitted('close')?.length]).toEqual([0, 1])
  sheet.unmount()
  // The component is gone, yet the toast and `onSubmitted` must still come. A remaining limit of 0
  // has to be told, not left out as if it were missing.
  answer({ recipients_count: 1, daily_limit_remaining: 0 })
  await flushPromises()
  expect(said()).toEqual(['Invitation sent to 1 user (0 daily invites remaining)', 'success'])
  expect(onSubmitted).toHaveBeenCalledOnce()
  vi.useRealTimers()
})
