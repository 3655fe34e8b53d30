import { reactive } from 'vue'
import { monthOf } from '#core/dates/days.ts'
import type { DateInvitation, DateLocation, ScheduledDate } from '#core/records/dates.ts'
import type { ScheduleItem } from './lists/item.ts'

export type TabId = 'received' | 'upcoming' | 'history' | 'sent'

function initial() {
  const { month, year } = monthOf(Date.now())
  return {
    /** The page starts. */
    loading: true,
    /** The lists are being read. */
    scheduleLoading: false,
    loadError: false,
    /** The lists have been read once. */
    isKnown: false,
    /** What the last reading didn't get: those lists stand as they were. */
    missing: { received: false, sent: false, scheduled: false },

    activeTab: 'received' as TabId,
    receivedInvitations: [] as DateInvitation[],
    sentInvitations: [] as DateInvitation[],
    /** Past ones, too. */
    scheduledDates: [] as ScheduledDate[],
    /** Of completed dates, by their ids. */
    feedbackSubmitted: {} as Record<ScheduledDate['scheduled_date_id'], boolean>,

    /** Open in the dialog, with what is chosen there. */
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
export const state = reactive(initial())

/** For tests. */
export const resetState = () => Object.assign(state, initial())
