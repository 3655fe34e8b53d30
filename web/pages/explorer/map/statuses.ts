/*
 * Loads the catalogue of interests and the person's own choice, and lets them change it. Each
 * change goes through the keeper in own, which hands the chosen names to the findme record, and a
 * debounced search follows.
 */
import { MAX_STATUSES, ownStatuses } from '#core/find-me/own-statuses.ts'
import { countOf } from '#core/find-me/people.ts'
import type { FindMeStatus } from '#core/records/find-me.ts'
import { fetchOwnStatuses, fetchStatuses, saveOwnStatuses } from '#web/find-me/api.ts'
import { debouncedFindmeSearch } from './findme.ts'
import { findme } from './state.ts'

const own = ownStatuses({
  read: fetchOwnStatuses,
  save: saveOwnStatuses,
  show(names) {
    findme.findmeUserStatuses = names
  },
  onLate: () => debouncedFindmeSearch(),
})

window.addEventListener('lu:network-online', own.tryAgain)

let loading: Promise<void> | undefined

async function load() {
  try {
    findme.findmeStatusData = (await fetchStatuses())?.status_data ?? {}
  } catch (error) {
    console.warn('[FindMe] Failed to load statuses:', error)
  }
  // Runs even when the catalogue failed, and catches its own error, so load never rejects.
  await own.load().catch(error => console.warn('[FindMe] Failed to load my statuses:', error))
}

/** The catalogue and the person's own statuses; once a page. */
export async function loadFindmeStatuses() {
  if (Object.keys(findme.findmeStatusData).length) return
  // Callers that come during a load share it. It is cleared afterwards, so a catalogue that stayed
  // empty is asked for again next time.
  loading ??= load().finally(() => {
    loading = undefined
  })
  await loading
}

/** Of those whom the last search has brought. */
export const findmeStatusCount = (name: string): number => countOf(findme.findmeUsers, name)

export function toggleFindmeInterest({ name }: FindMeStatus) {
  // No search when toggle reports that nothing was changed.
  if (own.toggle(name)) debouncedFindmeSearch()
}
export function findmeSelectAll() {
  const all = Object.values(findme.findmeStatusData).flat()
  // Takes the first ones in the catalogue's order, up to the limit.
  own.replace(all.slice(0, MAX_STATUSES).map(({ name }) => name))
  debouncedFindmeSearch()
}
export function findmeClearAll() {
  own.replace([])
  debouncedFindmeSearch()
}
/** For this search only: others go on seeing what is stored. */
export const forgetInterests = () => own.forget()
