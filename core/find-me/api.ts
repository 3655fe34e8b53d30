/*
 * Exchanges people and statuses with the find-me endpoints and evens out the replies, so that
 * callers get plain lists and one shape of catalogue. A reply without its list gives an empty one.
 * Nothing here catches a failure, so a rejected request rejects for the caller too.
 */
import { asRecord } from '../discovery/as-record.ts'
import type { ApiErrorShape } from '../globals/session.ts'
import { service } from '../page/service.ts'
import type { FindMeStatusCatalog, FindMeUser, GivenStatus } from '../records/find-me.ts'
import { nameOfStatus } from './people.ts'

const ROOT = '/api/games/findme'

export const fetchPeople = async (query: URLSearchParams): Promise<FindMeUser[]> =>
  (await service.get<{ users?: FindMeUser[] } | null>(`${ROOT}/users?${query}`))?.users ?? []

/** The service can't tell who is near without knowing near to what. */
export function asksForPlace(error: unknown): boolean {
  const { detail, rawDetail, message } = Object(error) as Partial<ApiErrorShape>
  // Only the start is compared, so more text may follow the code. `String` keeps this from
  // throwing where all three are missing or the detail is an object.
  return String(detail || rawDetail || message).startsWith('location_required')
}

/**
 * The name comes last to override the object's own: 'Chess' becomes `{ name: 'Chess' }`, while an
 * object keeps its other fields, such as an emoji.
 */
const statusOf = (given: GivenStatus) => ({
  ...(typeof given === 'object' && given),
  name: nameOfStatus(given),
})
/** Backends also send the catalogue by itself, or one list without categories. */
export async function fetchStatuses(): Promise<FindMeStatusCatalog> {
  const reply = await service.get<unknown>(`${ROOT}/statuses`)
  const given = asRecord(reply)?.status_data ?? reply
  const categories = Array.isArray(given) ? { Activities: given } : (asRecord(given) ?? {})
  // A category whose value isn't a list is dropped, so every value of the result can be looped
  // over.
  return Object.fromEntries(
    Object.entries(categories).flatMap(([category, statuses]) =>
      Array.isArray(statuses) ? [[category, statuses.map(statusOf)]] : [],
    ),
  )
}

export const fetchOwnStatuses = async (): Promise<readonly string[]> =>
  (await service.get<{ statuses?: string[] } | null>(`${ROOT}/my-statuses`))?.statuses ?? []
/** Replaces the list. */
export const saveOwnStatuses = (statuses: readonly string[]) =>
  service.put(`${ROOT}/my-statuses`, { statuses })
