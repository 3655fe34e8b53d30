import { shallowReactive } from 'vue'
import type { CallPolicy, UserSettings } from '#core/records/settings.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchSettings, saveSettings } from './api.ts'

export const callPrivacyOptions: { value: CallPolicy; label: string; line: string }[] = [
  { value: 'everyone', label: 'Everyone', line: 'Any user can call you directly' },
  { value: 'matches_only', label: 'Matches Only', line: 'Only mutual matches can call' },
  { value: 'nobody', label: 'Off', line: 'No direct calls from anyone' },
  { value: 'gift_required', label: 'Gift Required 🎁', line: 'Callers must send a gift first' },
]

/** Who may call this person from here, as it is saved. */
let saved = { selectedCallPrivacy: 'matches_only' as CallPolicy, callGiftMinCents: 1000 }
/** The service has told or taken it. */
let isKnown = false
/** The sheet, and what is chosen in it. */
export const callPrivacy = shallowReactive({ isOpen: false, ...saved, savingCallPrivacy: false })

/** Begins with what holds. */
export function openCallPrivacy() {
  Object.assign(callPrivacy, saved, { isOpen: true })
  if (!isKnown) void loadMyCallPolicy()
}

export async function loadMyCallPolicy() {
  try {
    const reply = await fetchSettings()
    if (!reply.ok) return
    const body = (await reply.json()) as Partial<UserSettings> & { settings?: Partial<UserSettings> }
    if (isKnown) return
    isKnown = true
    const settings = body.settings ?? body
    // Somebody who was quicker than the answer keeps what they have chosen.
    const hasChosen = callPrivacy.selectedCallPrivacy !== saved.selectedCallPrivacy
    saved = {
      selectedCallPrivacy: settings.explorer_call_policy || 'matches_only',
      callGiftMinCents: settings.call_gift_min_cents ?? 1000,
    }
    if (!hasChosen) Object.assign(callPrivacy, saved)
  } catch {}
}

export async function saveCallPrivacy() {
  if (callPrivacy.savingCallPrivacy) return
  callPrivacy.savingCallPrivacy = true
  const { selectedCallPrivacy: chosen, callGiftMinCents } = callPrivacy
  const reply = await saveSettings({
    explorer_call_policy: chosen,
    ...(chosen === 'gift_required' && { call_gift_min_cents: callGiftMinCents }),
  }).catch(() => null)
  callPrivacy.savingCallPrivacy = false
  if (!reply?.ok) return useToast().showOnce('Failed to save. Try again.', 'error')
  isKnown = true
  saved = {
    selectedCallPrivacy: chosen,
    callGiftMinCents: chosen === 'gift_required' ? callGiftMinCents : saved.callGiftMinCents,
  }
  callPrivacy.isOpen = false
  useToast().showOnce('Call privacy updated', 'success')
}
