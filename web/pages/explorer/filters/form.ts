import { MILES } from '#core/discovery/filters.ts'
import type { FilterHint } from '#core/records/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { saveSettings } from '../person/own-settings.ts'
import { newForm, searchForm } from '../search/form.ts'
import { performSearch } from '../search/search.ts'

/** In the words of the site, which has less room than the app. */
export function distanceRangeLabel({ minDistance: min, maxDistance: max } = searchForm): string {
  const isOpen = max >= MILES.highest
  if (min === 0 && isOpen) return 'Any distance'
  if (min === max) return `Exactly ${min} mi away`
  if (min === 0) return `Within ${max} mi`
  return isOpen ? `${min} mi+ away` : `${min} mi – ${max} mi away`
}

/** Miles. The last one stands for any distance. */
export const distancePresets = [5, 10, 25, 50, 100, MILES.highest]
export function setDistancePreset(miles: number) {
  searchForm.maxDistance = miles
  searchForm.minDistance = Math.min(searchForm.minDistance, miles)
}

/** Whether the form differs from a new one. Ages up to 80 do. */
export function hasActiveFilters(form = searchForm): boolean {
  const fresh = newForm()
  return (Object.keys(fresh) as (keyof typeof fresh)[]).some(name => {
    const value = form[name]
    return Array.isArray(value) ? value.length > 0 : value !== fresh[name]
  })
}

/** The answer already given is taken back by pressing it again. */
export function toggleWantsKids(answer: boolean) {
  searchForm.wantsKids = searchForm.wantsKids === answer ? null : answer
}

export const resetForm = () => Object.assign(searchForm, newForm())
export function resetFilters() {
  resetForm()
  return performSearch()
}

/** Switches off a setting that hides people, and looks again. */
export async function toggleSettingHint({ setting_key }: Pick<FilterHint, 'setting_key'>) {
  try {
    await saveSettings({ [setting_key!]: false })
  } catch {
    return useToast().show('Could not update setting. Try again.', 'error')
  }
  return performSearch()
}
