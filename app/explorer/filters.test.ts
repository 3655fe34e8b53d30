/*
 * Tests two ways to loosen the search: removing a chosen value that is no longer offered, and
 * switching off a setting that hides people. Both mount the real component against the shared
 * filters or deck, with the API stubbed. The session is ended before each test to clear what the
 * last one left there.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import ExplorerFilterHints from './ExplorerFilterHints.vue'
import FilterChips from './FilterChips.vue'
import { useExplorerDeck } from './useExplorerDeck.ts'
import { useExplorerFilters } from './useExplorerFilters.ts'

const put = vi.fn()
const post = vi.fn(async () => ({ users: [{ profile_secure_id: 'ben' }] }))
const show = vi.fn()
const { deck, fetchProfiles } = useExplorerDeck()
beforeEach(() => {
  tellSessionEnded()
  for (const mock of [put, post, show]) mock.mockClear()
  vi.stubGlobal('ApiUtils', { put, post })
  vi.stubGlobal('ToastUtils', { show })
})

it('a value that is no longer on offer can be taken away', async () => {
  const { filters } = useExplorerFilters()
  filters.value.genders = ['Woman', 'Male']
  const chips = mount(FilterChips, { props: { list: 'genders', modelValue: filters.value } })
  // The value no longer offered has the last chip.
  await chips.findAll('button').at(-1)!.trigger('click')
  expect(filters.value.genders).toEqual(['Male'])
  expect(chips.text()).not.toContain('Woman')
})

it('a setting that hides people is switched off and the deck searched anew, or it stays', async () => {
  const hint = { filter_key: 'intent_match', label: 'Intent', description: '', potential_count: 3 }
  deck.filterHints = [{ ...hint, action: 'setting', setting_key: 'explorer_intent_match_only' }]
  const hints = mount(ExplorerFilterHints)
  const turnOff = () => hints.get('li button').trigger('click')
  vi.spyOn(console, 'error').mockImplementation(() => {})
  put.mockRejectedValueOnce(new Error('offline'))
  await turnOff()
  await flushPromises()
  expect(show.mock.calls.map(([text]) => text)).toEqual(['Could not update setting. Try again.'])
  // The failed save keeps the hint and starts no search.
  expect([deck.filterHints.length, post.mock.calls.length]).toEqual([1, 0])

  // Another search, which still knows the old setting, begins in between.
  put.mockImplementationOnce(() => fetchProfiles(true))
  // Two clicks may save only once.
  await turnOff()
  await turnOff()
  await flushPromises()
  expect(put.mock.calls.slice(1).map(([, body]) => body)).toEqual([{ explorer_intent_match_only: false }])
  // One search ran inside the save and one after it; the second is needed because the first still
  // used the old setting.
  expect([deck.filterHints.length, post.mock.calls.length]).toEqual([0, 2])
})
