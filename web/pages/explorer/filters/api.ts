/*
 * Sends a PUT that sets the one named setting to false and mentions no other setting.
 */
import { directRequest } from '#web/http/direct.ts'

export const switchOffSetting = (key: string) =>
  directRequest('/api/profile/settings/me', {
    method: 'PUT',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ [key]: false }),
  })
