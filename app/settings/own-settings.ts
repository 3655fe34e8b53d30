import { reading } from '#core/page/reading.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { readSettings } from './api.ts'

/** The signed-in person's settings, as far as the backend tells them. */
export const ownSettings = reading<Partial<Settings>>(async () => {
  const settings = await readSettings()
  if (settings.id === 0) throw new Error('Defaults stand in for settings that could not be read')
  return settings
})
