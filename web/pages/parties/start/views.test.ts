/*
 * Checks how the views of the parties page, its address and the browser's history go together, and
 * also which address names a party and which refusal opens the gate dialog. Each view test sets
 * its address through open and then calls the view functions directly. Steps back are played by
 * replacing the address and calling onStep, so no real popstate is needed.
 */
import { expect, test, vi } from 'vitest'
import { editing } from '../edit/editing.ts'
import { search } from '../search/search.ts'
import { state } from '../state.ts'
import { openPage } from '../test-page.ts'
import { partyOfAddress } from './address.ts'
import { handlePartyGateError } from './gate.ts'
import { checkUrlParams, goBackToLanding, heroSearch, onStep, openSearchView } from './views.ts'

const open = (address: string) => {
  // Replacing adds no entry to the history, and null clears the state that an earlier test left
  // there.
  history.replaceState(null, '', address)
  const { asked } = openPage(() => ({ parties: [] }))
  // Counts at the moment of the call, so searches made after opening are included.
  return () => asked.filter(({ path }) => path.endsWith('/nearby')).length
}
const view = () => [state.partyMap.activeView, location.search]

test('each view has its address, and a step back changes nothing but the view', async () => {
  const searches = open('/parties/?party=7')
  search.heroSearchQuery = ' tea '
  heroSearch()
  expect(state.partyMap.searchFilters.keyword).toBe('tea')
  await vi.waitFor(() => expect(searches()).toBe(1))
  // Only the view parameter is written, so party=7 stays in the address.
  expect([...view(), history.state]).toEqual(['search', '?party=7&view=search', { partiesView: 'search' }])
  goBackToLanding()
  expect([...view(), search.heroSearchQuery]).toEqual([null, '?party=7', ''])
  openSearchView()
  // The first step lands on an address without a view and shows the landing view, the second
  // brings the search back. The count stays at 1 because steps don't search.
  history.replaceState(null, '', '/parties/')
  onStep()
  history.replaceState(null, '', '/parties/?view=search')
  onStep()
  expect([state.partyMap.activeView, searches()]).toEqual(['search', 1])
})

// "edit" is a known view but opens nothing from an address. "constructor" is a name that plain
// objects inherit, so a lookup by name would wrongly find something.
test.each([
  ['search', 'search'],
  ['manage', 'manage'],
  ['edit', null],
  ['constructor', null],
])('the page opens at view=%s', (name, expected) => {
  open(`/parties/?view=${name}`)
  // The page is already at its view when it opens, so the history must not grow.
  const steps = history.length
  checkUrlParams()
  expect([state.partyMap.activeView, history.length - steps]).toEqual([expected, 0])
})

test('a step back to a form that was closed goes on to what was before it', () => {
  open('/parties/?view=create')
  // The stub keeps the test from really moving; it is enough that one step back is asked for.
  const back = vi.spyOn(history, 'back').mockReturnValue()
  onStep()
  expect([editing.showCreateModal, back.mock.calls.length]).toEqual([false, 1])
})

// An id is one to fifteen digits. With "?party=4.2&id=42" the id isn't used instead, because it
// counts only where party is absent.
test.each([
  ['?party=42', 42],
  ['?id=42', 42],
  ['?party=4.2&id=42', undefined],
  ['?party=-1', undefined],
  ['', undefined],
])('%s names party %s', (query, id) => {
  history.replaceState(null, '', `/parties/${query}`)
  expect(partyOfAddress()).toBe(id)
})

test('what is missing is listed once it is known anew', async () => {
  const steps: unknown[] = []
  vi.stubGlobal('FeatureGates', { refresh: async () => steps.push('asked') })
  vi.stubGlobal('GateModal', { open: (options: unknown) => steps.push(options) })
  const blocked = (detail: unknown) => handlePartyGateError({ detail }, 'host_party', 'host-party')
  // A text or a missing detail has no error code, so the caller gets false and tells of the
  // failure itself.
  expect([blocked('Too late'), blocked(undefined), blocked({ error: 'feature_gate_blocked' })]).toEqual([
    false,
    false,
    true,
  ])
  // The dialog opens only after the refresh has settled, which is later than the return of true.
  // This refusal names no gate, so the fallback feature is shown.
  await vi.waitFor(() => expect(steps).toHaveLength(2))
  expect(steps).toEqual(['asked', { feature: 'host_party', resumeAction: 'host-party' }])
})
