/*
 * Loads and saves settings through `forms`, where a 401 can start the sign-in.
 */
import * as api from '#core/settings/api.ts'
import type { Settings } from '#core/settings/from-reply.ts'
import { forms } from './ask.ts'

export const fetchSettings = () => api.fetchSettings(forms)
export const sendSettings = (changes: Partial<Settings>) => api.saveSettings(changes, {}, forms)
