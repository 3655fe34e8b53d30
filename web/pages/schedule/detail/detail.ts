import { computed } from 'vue'
import { renewHelp } from '#core/dates/own-help.ts'
import { isDate, type ScheduleItem } from '../lists/item.ts'
import { allItems } from '../lists/lists.ts'
import { resetSafetyCheck } from '../safety/safety-check.ts'
import { state } from '../state.ts'
import { stopEditing } from './meeting-details.ts'

const isSame = (one: ScheduleItem, other: ScheduleItem | null) =>
  one.id === other?.id && isDate(one) === isDate(other)

/** What the dialog shows: as it stands now, or as it was opened if it is in no list any more. */
export const openItem = computed(
  () => allItems.value.find(item => isSame(item, state.selectedItem)) ?? state.selectedItem,
)

export function openDetail(item: ScheduleItem) {
  const date = isDate(item) ? item : undefined
  state.selectedItem = item
  state.modalSelectedTime = date?.selected_time ?? null
  state.modalSelectedLocation = date?.selected_location ?? null
  stopEditing()
  if (!date) return
  resetSafetyCheck(date)
  renewHelp(date.id)
}

export function closeDetail() {
  state.selectedItem = state.modalSelectedTime = state.modalSelectedLocation = null
  stopEditing()
}

/** For an answer that comes late: another one may be open by now. Tells whether it was this one. */
export function closeDetailOf(item: ScheduleItem): boolean {
  const isOpen = isSame(item, state.selectedItem)
  if (isOpen) closeDetail()
  return isOpen
}
