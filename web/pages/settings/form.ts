import { defaultSettings } from '#core/settings/defaults.ts'
import { isLoaded, type Settings, settingsIn } from '#core/settings/from-reply.ts'

/** What this page shows and changes. Who is searched for is set on the explorer's own page. */
const names = [
  'profile_visibility',
  'show_age',
  'show_location',
  'show_online_status',
  'message_privacy',
  'explorer_call_policy',
  'call_gift_min_cents',
  'email_notifications',
  'push_notifications',
  'message_notifications',
  'match_notifications',
  'notify_likes',
  'notify_date_invites',
  'notify_party_invites',
  'notify_gifts',
  'notify_trust_updates',
  'findme_nearby_alerts',
  'quiet_hours_start',
  'quiet_hours_end',
  'quiet_hours_timezone',
  'sound_enabled',
  'call_sounds_enabled',
  'haptics_enabled',
  'ringtone_volume',
  'gift_sounds_enabled',
  'sonic_logo_enabled',
  'spotlight_ambient_enabled',
  'haptic_only_mode',
  'ai_moderation_enabled',
  'is_stealth_mode',
] as const satisfies (keyof Settings)[]
export type SettingsForm = Pick<Settings, (typeof names)[number]>

const formOf = (settings: SettingsForm) =>
  Object.fromEntries(names.map(name => [name, settings[name]])) as unknown as SettingsForm

/** The form of the person's own record; nothing where the reply has none, or defaults that stand in for it. */
export function formIn(reply: unknown): SettingsForm | undefined {
  const record = Object(reply).settings
  const told = settingsIn(record)
  if (!isLoaded(told)) return
  const { ringtone_volume: volume, call_gift_min_cents: cents } = record
  const settings = { ...defaultSettings, ...told }
  return formOf({
    ...settings,
    quiet_hours_timezone: settings.quiet_hours_timezone ?? 'UTC',
    // Silence is a choice as a number only.
    ringtone_volume: typeof volume === 'number' ? volume : settings.ringtone_volume || 1,
    call_gift_min_cents: typeof cents === 'number' && cents > 0 ? cents : defaultSettings.call_gift_min_cents,
  })
}
