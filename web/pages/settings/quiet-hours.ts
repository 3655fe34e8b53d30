/*
 * Edits the quiet hours and their time zone through the shared settings, where they wait for Save.
 */
import { computed } from 'vue'
import { timeZones } from '#core/settings/choices.ts'
import { edit, settings } from './settings.ts'

const UTC = 'UTC'
const zoneHere = () => Intl.DateTimeFormat().resolvedOptions().timeZone || UTC

/**
 * One end is enough to count as having quiet hours.
 */
export const hasQuietHours = computed(
  () => !!(settings.value.quiet_hours_start || settings.value.quiet_hours_end),
)

/** The usual ones, and the one that is chosen. */
export const zones = computed(() => {
  const chosen = settings.value.quiet_hours_timezone || UTC
  if (timeZones.some(({ value }) => value === chosen)) return timeZones
  // A zone outside the usual list is put first: "America/New_York" would read "New York".
  return [{ value: chosen, label: chosen.split('/').at(-1)!.replaceAll('_', ' ') }, ...timeZones]
})

export function setHours(end: 'quiet_hours_start' | 'quiet_hours_end', time: string) {
  // Whoever sets them first thinks of their own night.
  const isFirst = !hasQuietHours.value && (settings.value.quiet_hours_timezone || UTC) === UTC
  // An emptied time is kept as null. A zone other than UTC is never replaced here.
  edit({ [end]: time || null, ...(isFirst && { quiet_hours_timezone: zoneHere() }) })
}

export const clearQuietHours = () =>
  edit({ quiet_hours_start: null, quiet_hours_end: null, quiet_hours_timezone: UTC })
