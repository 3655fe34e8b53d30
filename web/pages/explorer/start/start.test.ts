/*
 * Checks that a change of mode reaches the address and localStorage, while a dialog or an unknown
 * id leaves both alone.
 */
import { beforeEach, expect, it } from 'vitest'
import { state } from '../state.ts'
import { openPage } from '../test-page.ts'
import { setMode, updateModeUrl } from './mode.ts'

beforeEach(() => void openPage(() => ({})))

it('each mode has its address; the dialogs have none', () => {
  // Differs from the target in slash and query, so updateModeUrl has to replace it.
  history.replaceState(null, '', '/explorer?resume=1#x')
  updateModeUrl('explore')
  expect(location.pathname + location.search).toBe('/explorer/')
  setMode('findme')
  setMode('bulk-messaging')
  setMode('nonsense')
  expect([state.currentMode, state.bulkDialog, location.search]).toEqual([
    'findme',
    'bulk-messaging',
    '?mode=findme',
  ])
  expect(localStorage.getItem('explorer_mode')).toBe('findme')
})
