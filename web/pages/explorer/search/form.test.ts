/*
 * Checks how a stored record is brought within bounds on its way into the form, and to whom stored
 * filters are given back. The form and localStorage are shared by the tests, so openPage resets
 * both first; a field that a case doesn't name must then stand as newForm has it.
 */
import { beforeEach, expect, it } from 'vitest'
import { state } from '../state.ts'
import { openPage } from '../test-page.ts'
import { newForm, restoreFilters, searchForm, storeFilters, takeStored } from './form.ts'

beforeEach(() => void openPage(() => ({})))

// An upper bound never ends below its lower one: with ageMin 40, the text '30' is read as 30 and
// lifted to 40, and ageMin 60 alone lifts the form's 50 to 60. A maxDistance of 0 counts as no
// number and becomes the highest, 200.
it.each([
  [
    { ageMin: 10, ageMax: 95 },
    { ageMin: 18, ageMax: 80 },
  ],
  [
    { ageMin: 40, ageMax: '30' },
    { ageMin: 40, ageMax: 40 },
  ],
  [{ ageMin: 60 }, { ageMin: 60, ageMax: 60 }],
  [{ maxDistance: 0 }, { maxDistance: 200 }],
  [
    { distanceMin: 10, distanceMax: 50, minDistance: null },
    { minDistance: 10, maxDistance: 50 },
  ],
  [{ minDistance: 250 }, { minDistance: 200, maxDistance: 200 }],
  [
    { minReputation: 'many', genders: 'Male', languages: null, livenessVerifiedOnly: 1 },
    { livenessVerifiedOnly: true },
  ],
  [{ __proto__: null, other: 1 }, {}],
])('takes %j into the form', (record, change) => {
  takeStored(record as Record<string, unknown>)
  expect(searchForm).toEqual({ ...newForm(), ...change })
})

it('gives somebody their own filters back, and nobody else’s', () => {
  searchForm.religions = ['Hindu']
  storeFilters()
  // Emptied by hand, so that 'Hindu' can only come back from storage.
  Object.assign(searchForm, newForm())
  state.currentUser = { ...state.currentUser!, profile_secure_id: 'other' }
  restoreFilters()
  expect(searchForm.religions).toEqual([])
  state.currentUser = { ...state.currentUser!, profile_secure_id: 'me' }
  restoreFilters()
  expect(searchForm.religions).toEqual(['Hindu'])
})

// The move comes before the parsing, so even unreadable text changes its key while the form stays
// as it was.
it('moves a record of older pages, also one that it can’t read', () => {
  localStorage.setItem('discovery_filters', 'junk')
  restoreFilters()
  expect({ ...localStorage }).toEqual({ explorer_filters: 'junk' })
  expect(searchForm).toEqual(newForm())
})
