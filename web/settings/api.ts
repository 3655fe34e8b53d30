import type { Settings } from '#core/settings/from-reply.ts'
import { ask } from './ask.ts'

const ADDRESS = '/api/profile/settings/me'

export const fetchSettings = async (): Promise<unknown> => (await ask('GET', ADDRESS)).json()

/** Changes the given settings and leaves the others as they are. */
export const sendSettings = (changes: Partial<Settings>) => ask('PUT', ADDRESS, changes)
