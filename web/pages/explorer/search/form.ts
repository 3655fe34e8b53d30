import { reactive } from 'vue'
import { asRecord } from '#core/discovery/as-record.ts'
import {
  AGES,
  type ExplorerFilters,
  type FilterList,
  filterChoices,
  MILES,
  newFilters,
} from '#core/discovery/filters.ts'
import * as stored from '#core/discovery/own-filters.ts'
import { discoveryKeys } from '#core/storage/discovery.ts'
import { state } from '../state.ts'

/** The upper age that the site's form begins with. */
const FIRST_AGE_MAX = 50
const lists = Object.keys(filterChoices) as FilterList[]

export const newForm = (): ExplorerFilters => ({ ...newFilters(), ageMax: FIRST_AGE_MAX })

/** The filters as they stand in the form. The results follow with the next search. */
export const searchForm = reactive(newForm())

const within = (value: number, lowest: number, highest: number) => Math.min(highest, Math.max(lowest, value))
/** 0 for whatever stands for no number. */
const numeric = (value: unknown): number => {
  const number = typeof value === 'number' || typeof value === 'string' ? Number(value) : 0
  return Number.isFinite(number) ? number : 0
}

/** Writes the fields that a stored record holds into the form, within bounds. Whatever else it holds is ignored. */
export function takeStored(record: Record<string, unknown>, form = searchForm) {
  const has = (name: string) => Object.hasOwn(record, name)
  const take = (name: string, set: (value: unknown) => void) => has(name) && set(record[name])

  take('ageMin', value => {
    form.ageMin = within(numeric(value) || AGES.lowest, AGES.lowest, AGES.highest)
  })
  take('ageMax', value => {
    form.ageMax = numeric(value) || AGES.highest
  })
  form.ageMax = within(form.ageMax, form.ageMin, AGES.highest)
  // Older records have the distances by other names.
  const minDistance = record.minDistance ?? record.distanceMin
  if (minDistance != null) form.minDistance = within(numeric(minDistance), MILES.lowest, MILES.highest)
  const maxDistance = record.maxDistance ?? record.distanceMax
  if (maxDistance != null) form.maxDistance = numeric(maxDistance) || MILES.highest
  form.maxDistance = within(form.maxDistance, form.minDistance, MILES.highest)

  take('activityStatus', value => {
    form.activityStatus = value && typeof value === 'string' ? (value as 'online') : 'any'
  })
  for (const list of lists)
    take(list, value => {
      if (Array.isArray(value)) form[list] = value.filter(entry => typeof entry === 'string')
    })
  take('wantsKids', value => {
    form.wantsKids = typeof value === 'boolean' ? value : null
  })
  take('livenessVerifiedOnly', value => {
    form.livenessVerifiedOnly = !!value
  })
  take('minReputation', value => {
    form.minReputation = within(numeric(value), 0, 100)
  })
}

const person = () => state.currentUser?.profile_secure_id ?? ''

/** The filters of this person's last search on this device. Somebody else's are no business of theirs. */
export function restoreFilters() {
  try {
    const owner = localStorage.getItem(discoveryKeys.filtersOwner)
    if (owner && owner !== person()) return
    let text = localStorage.getItem(discoveryKeys.filters)
    if (!text) {
      text = localStorage.getItem(discoveryKeys.oldFilters)
      if (text) moveOldFilters(text)
    }
    const record = asRecord(text)
    if (record) takeStored(record)
  } catch {}
}

function moveOldFilters(text: string) {
  try {
    localStorage.setItem(discoveryKeys.filters, text)
    localStorage.removeItem(discoveryKeys.oldFilters)
  } catch {}
}

export const storeFilters = () => stored.storeFilters(searchForm, person())
