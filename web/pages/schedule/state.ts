import { shallowReactive } from 'vue'
import { monthOf } from '#core/dates/days.ts'
import type { DateLocation } from '#core/records/dates.ts'
import type { ScheduleItem } from './lists/item.ts'

export type TabId = 'received' | 'upcoming' | 'history' | 'sent'

function initial() {
  const { month, year } = monthOf(Date.now())
  return {
    /** Somebody is signed in, so the lists can be read. */
    isReady: false,
    /** Nobody can tell whether somebody is. */
    loadError: false,

    activeTab: 'received' as TabId,

    /** As it was opened in the dialog, with what is chosen there. */
    selectedItem: null as ScheduleItem | null,
    modalSelectedTime: null as string | null,
    modalSelectedLocation: null as DateLocation | null,

    /** 0 is January. */
    calendarMonth: month,
    calendarYear: year,
    /** The key of the only day that the lists show. */
    selectedCalendarDate: null as string | null,
  }
}
export const state = shallowReactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())
