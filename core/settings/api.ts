import type { RequestOptions } from '../globals/session.ts'
import { service, type Way } from '../page/service.ts'
import type { Settings } from './from-reply.ts'

const ADDRESS = '/api/profile/settings/me'

/** The signed-in person's settings as the service has them now: `settingsIn` reads them. */
export const fetchSettings = ({ get }: Pick<Way, 'get'> = service) => get<unknown>(ADDRESS)
/** Changes the given settings and leaves the others as they are. */
export const saveSettings = (
  changes: Partial<Settings>,
  options?: RequestOptions,
  { put }: Pick<Way, 'put'> = service,
) => put(ADDRESS, changes, options)
