/*
 * Reads and changes the person's settings at one address; a change sends just the fields that it
 * names.
 */
import type { UserSettings } from '#core/records/settings.ts'
import { directRequest } from '#web/http/direct.ts'

const SETTINGS = '/api/profile/settings/me'

export const fetchSettings = () => directRequest(SETTINGS)
export const saveSettings = (change: Partial<UserSettings>) =>
  directRequest(SETTINGS, {
    method: 'PUT',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(change),
  })
