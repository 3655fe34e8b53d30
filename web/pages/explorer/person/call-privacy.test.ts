/*
 * Checks that the privacy sheet starts from the saved settings, through opening, dropping a
 * choice, and saving.
 */
import { expect, it } from 'vitest'
import { openPage } from '../test-page.ts'
import { callPrivacy, openCallPrivacy, saveCallPrivacy } from './call-privacy.ts'
import { ownSettings } from './own-settings.ts'

const chosen = () => [callPrivacy.selectedCallPrivacy, callPrivacy.callGiftMinCents]

it('the sheet begins with what holds, not with what was chosen and never saved', async () => {
  openPage(() => 500)
  await ownSettings.refresh()
  const page = openPage(({ method }) =>
    method === 'GET' ? { settings: { explorer_call_policy: 'nobody', call_gift_min_cents: 0 } } : {},
  )
  // Not awaited: the defaults show first, and the poll waits for the answer to replace them.
  void openCallPrivacy()
  await expect.poll(chosen).toEqual(['nobody', 0])

  Object.assign(callPrivacy, { selectedCallPrivacy: 'gift_required', callGiftMinCents: 5000 })
  void openCallPrivacy()
  // Read before any answer can arrive, so the unsaved 5000 was dropped by the opening itself.
  expect(chosen()).toEqual(['nobody', 0])

  Object.assign(callPrivacy, { selectedCallPrivacy: 'gift_required', callGiftMinCents: 2500 })
  await saveCallPrivacy()
  callPrivacy.selectedCallPrivacy = 'everyone'
  await saveCallPrivacy()
  void openCallPrivacy()
  // The second save sent no price, and the 2500 of the first one still holds.
  expect(chosen()).toEqual(['everyone', 2500])
  expect(page.asked.filter(({ method }) => method === 'PUT').map(({ body }) => body)).toEqual([
    { explorer_call_policy: 'gift_required', call_gift_min_cents: 2500 },
    { explorer_call_policy: 'everyone' },
  ])
})
