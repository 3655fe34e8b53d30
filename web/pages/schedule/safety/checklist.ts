/*
 * Holds whether the safety checklist is open and for which date; both change together, and closing
 * lets go of the date.
 */
import { shallowReactive } from 'vue'
import type { DateItem } from '../lists/item.ts'

export const checklist = shallowReactive({
  showSafetyChecklist: false,
  safetyChecklistDate: null as DateItem | null,
})
export const openSafetyChecklist = (date: DateItem) =>
  Object.assign(checklist, { showSafetyChecklist: true, safetyChecklistDate: date })
export const closeSafetyChecklist = () =>
  Object.assign(checklist, { showSafetyChecklist: false, safetyChecklistDate: null })
