/*
 * Offers the choices of who may write and call, and turns a chosen call policy into an edit that
 * waits for Save.
 */
import { callGiftTiers } from '#core/calls/gift-tiers.ts'
import type { CallPolicy, UserSettings } from '#core/records/settings.ts'
import { defaultSettings } from '#core/settings/defaults.ts'
import { edit, settings } from './settings.ts'

export const writers: { value: UserSettings['message_privacy']; label: string }[] = [
  { value: 'everyone', label: 'Everyone' },
  { value: 'matches_only', label: 'Matches only' },
]
export const callers: { value: CallPolicy; label: string }[] = [
  { value: 'everyone', label: 'Everyone' },
  { value: 'matches_only', label: 'Matches only' },
  { value: 'gift_required', label: 'Anyone who sends a gift first' },
  { value: 'nobody', label: 'Nobody' },
]
/**
 * A tier of 2500 cents keeps 2500 as its value and shows "$25" between its emoji and its label.
 */
export const gifts = callGiftTiers.map(({ cents, emoji, label }) => ({
  value: cents as number,
  label: `${emoji} $${cents / 100} ${label}`,
}))

export function setCallPolicy(explorer_call_policy: CallPolicy) {
  // A minimum of 0 counts as none, so the default is filled in; one that was already chosen stays.
  const needsGift = explorer_call_policy === 'gift_required' && !settings.value.call_gift_min_cents
  edit({
    explorer_call_policy,
    ...(needsGift && { call_gift_min_cents: defaultSettings.call_gift_min_cents }),
  })
}
