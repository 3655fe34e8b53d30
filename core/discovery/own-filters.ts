import { discoveryKeys } from '../storage/discovery.ts'
import { asRecord } from './as-record.ts'
import { type ExplorerFilters, withStored } from './filters.ts'

/**
 * The filters as this person left them on this device. Without any, with somebody else's or with unreadable
 * ones, the given filters stay.
 */
export function restoreFilters(filters: ExplorerFilters, person: string): ExplorerFilters {
  try {
    const owner = localStorage.getItem(discoveryKeys.filtersOwner)
    if (owner && owner !== person) return filters
    const text = localStorage.getItem(discoveryKeys.filters) ?? localStorage.getItem(discoveryKeys.oldFilters)
    const stored = asRecord(text)
    return stored ? withStored(filters, stored) : filters
  } catch {
    return filters
  }
}

/** Without storage the filters hold while the app runs. */
export function storeFilters(filters: ExplorerFilters, person: string, user?: number | string | null) {
  try {
    // A write may fail midway: nobody's filters may then stand under another name.
    localStorage.removeItem(discoveryKeys.filters)
    localStorage.setItem(discoveryKeys.filtersOwner, person)
    if (user) localStorage.setItem(discoveryKeys.filtersUser, String(user))
    else localStorage.removeItem(discoveryKeys.filtersUser)
    localStorage.setItem(discoveryKeys.filters, JSON.stringify(filters))
  } catch {}
}

/** Whose the stored filters are, when the one who is signed in has stored them; null when there are none. */
export function ownerOfStored(user: number | string | null): string | null | undefined {
  try {
    const { filters, oldFilters, filtersOwner, filtersUser } = discoveryKeys
    if (localStorage.getItem(filters) === null && localStorage.getItem(oldFilters) === null) return null
    const isTheirs = user !== null && localStorage.getItem(filtersUser) === String(user)
    return (isTheirs && localStorage.getItem(filtersOwner)) || undefined
  } catch {
    return null
  }
}
