/*
 * Runs the sheet where a person chooses who may call them and for what gift. Opening copies the
 * saved settings into callPrivacy, the sheet changes that copy, and saving sends it through the
 * shared settings.
 */
import { shallowReactive } from 'vue'
import { unclearOr } from '#core/errors/unclear.ts'
import type { CallPolicy } from '#core/records/settings.ts'
import { useToast } from '#ui/useToast.ts'
import { ownSettings, saveSettings } from './own-settings.ts'

export const callPrivacyOptions: { value: CallPolicy; label: string; line: string }[] = [
  { value: 'everyone', label: 'Everyone', line: 'Any user can call you directly' },
  { value: 'matches_only', label: 'Matches Only', line: 'Only mutual matches can call' },
  { value: 'nobody', label: 'Off', line: 'No direct calls from anyone' },
  { value: 'gift_required', label: 'Gift Required 🎁', line: 'Callers must send a gift first' },
]

/** Who may call this person from here, as it is saved. */
function saved() {
  // The defaults stand in until the settings are read, and for a field that they lack. A saved
  // price of 0 stays 0.
  const { explorer_call_policy = 'matches_only', call_gift_min_cents = 1000 } = ownSettings.value.value ?? {}
  return { selectedCallPrivacy: explorer_call_policy, callGiftMinCents: call_gift_min_cents }
}
/** The sheet, and what is chosen in it. */
export const callPrivacy = shallowReactive({ isOpen: false, ...saved(), savingCallPrivacy: false })

/** Begins with what holds. */
export async function openCallPrivacy() {
  const before = saved()
  // Shows what is known at once, and drops a choice left from an earlier opening.
  Object.assign(callPrivacy, before, { isOpen: true })
  await ownSettings.refresh()
  // Somebody who was quicker than the answer keeps what they have chosen.
  if (callPrivacy.selectedCallPrivacy === before.selectedCallPrivacy) Object.assign(callPrivacy, saved())
}

export async function saveCallPrivacy() {
  if (callPrivacy.savingCallPrivacy) return
  callPrivacy.savingCallPrivacy = true
  // Taken before the wait, so the request holds one consistent choice.
  const { selectedCallPrivacy: chosen, callGiftMinCents } = callPrivacy
  try {
    await saveSettings({
      explorer_call_policy: chosen,
      ...(chosen === 'gift_required' && { call_gift_min_cents: callGiftMinCents }),
    })
    // Closes on success only: after a failure the choice is still there to try again.
    callPrivacy.isOpen = false
    useToast().showOnce('Call privacy updated', 'success')
  } catch (error) {
    useToast().showOnce(unclearOr(error, 'Failed to save. Try again.'), 'error')
  } finally {
    callPrivacy.savingCallPrivacy = false
  }
}
