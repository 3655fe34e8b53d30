/*
 * Checks the filter form's labels, comparison and presets, the switching off of a setting, and the
 * pulling down of the sheet. Each test starts from a freshly opened page whose service answers
 * 500, so what is expected of the form comes from the browser side alone.
 */
import { beforeEach, expect, it } from 'vitest'
import { newForm, searchForm } from '../search/form.ts'
import { openPage } from '../test-page.ts'
import { distanceRangeLabel, hasActiveFilters, setDistancePreset, toggleSettingHint } from './form.ts'
import { useSheetPull } from './sheet-drag.ts'

beforeEach(() => void openPage(() => 500))

// The row 25 to 25 proves that equal ends are named before a lower end of 0 is looked at; 0 to 0
// is therefore "Exactly", not "Within".
it.each([
  [0, 200, 'Any distance'],
  [0, 25, 'Within 25 mi'],
  [10, 25, '10 mi – 25 mi away'],
  [25, 25, 'Exactly 25 mi away'],
  [0, 0, 'Exactly 0 mi away'],
  [10, 200, '10 mi+ away'],
])('names the distance from %i to %i', (minDistance, maxDistance, label) => {
  expect(distanceRangeLabel({ ...newForm(), minDistance, maxDistance })).toBe(label)
})

it('tells whether the form differs from a new one', () => {
  expect(hasActiveFilters(newForm())).toBe(false)
  // One change at a time. The false is there because an answer of no differs from null, and the
  // list because arrays are compared by length.
  const changes = [{ ageMax: 80 }, { wantsKids: false }, { hasKids: ['No'] }, { minReputation: 1 }]
  for (const change of changes) expect(hasActiveFilters({ ...newForm(), ...change })).toBe(true)
})

it('a preset takes the lower end along', () => {
  // The lower end of 40 would lie above the new upper end of 25, so it becomes min(40, 25) = 25.
  searchForm.minDistance = 40
  setDistancePreset(25)
  expect(searchForm).toMatchObject({ minDistance: 25, maxDistance: 25 })
})

it('says when a setting could not be switched off, and searches no more', async () => {
  const { asked, to, toasts } = openPage(() => 500)
  await toggleSettingHint({ setting_key: 'hide_me' })
  expect(asked[0]).toEqual({ path: '/api/profile/settings/me', method: 'PUT', body: { hide_me: false } })
  // The failed save returns before the search is reached.
  expect(to('/api/search/')).toEqual([])
  expect(toasts).toEqual(['Could not update setting. Try again.'])
})

// The second row goes 400 px: the sheet stops at 300, but closing is judged by the full way, 400 >
// 100. The third starts 100 px down, outside the 60 px handle, so nothing moves.
it.each([
  [10, 80, 'translateY(80px)', false],
  [10, 400, 'translateY(300px)', true],
  [100, 400, '', false],
])('a finger that comes down %i px below the edge and goes %i px', (from, way, moved, closes) => {
  let closed = false
  // Never attached to the page, so its upper edge measures 0 and a finger's clientY is its
  // distance from that edge.
  const sheet = document.createElement('div')
  const pull = useSheetPull(
    () => sheet,
    () => {
      closed = true
    },
  )
  const at = (clientY: number) => ({ touches: [{ clientY }] }) as unknown as TouchEvent
  pull.onTouchstart(at(from))
  pull.onTouchmove(at(from + way))
  expect(sheet.style.transform).toBe(moved)
  pull.onTouchend()
  expect([sheet.style.transform, closed]).toEqual(['', closes])
})
