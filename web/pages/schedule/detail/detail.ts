import { markRaw } from 'vue'
import { isDate, type ScheduleItem } from '../lists/item.ts'
import { resetHelp } from '../safety/help.ts'
import { resetSafetyCheck } from '../safety/safety-check.ts'
import { state } from '../state.ts'
import { stopEditing } from './meeting-details.ts'

export function openDetail(item: ScheduleItem) {
  // The same object as in its list, so that a late answer knows it again.
  state.selectedItem = markRaw(item)
  const date = isDate(item) ? item : undefined
  state.modalSelectedTime = date?.selected_time ?? null
  state.modalSelectedLocation = date?.selected_location ?? null
  stopEditing()
  resetSafetyCheck(date)
  resetHelp(date)
}

export function closeDetail() {
  state.selectedItem = state.modalSelectedTime = state.modalSelectedLocation = null
  stopEditing()
}

/** For an answer that comes late: another one may be open by now. */
export function closeDetailOf(item: ScheduleItem) {
  if (state.selectedItem === item) closeDetail()
}
