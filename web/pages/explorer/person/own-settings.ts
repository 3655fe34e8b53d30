/*
 * Keeps the person's settings in one shared reading; saveSettings is tied to that same reading.
 */
import { reading } from '#core/page/reading.ts'
import { settingsIn } from '#core/settings/from-reply.ts'
import { settingsKeeper } from '#core/settings/own-settings.ts'
import { fetchSettings, sendSettings } from '#web/settings/api.ts'

export const ownSettings = reading(async () => settingsIn(await fetchSettings()))
export const { save: saveSettings } = settingsKeeper(ownSettings, sendSettings)
