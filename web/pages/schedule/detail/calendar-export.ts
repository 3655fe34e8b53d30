/*
 * Fetches a date's calendar entry and passes it on, either as a web calendar's page or as a
 * downloaded file. Both ways share one fetch, which reports its own failure and then gives
 * undefined, so the callers just stop.
 */
import { shallowRef } from 'vue'
import { exportToCalendar } from '#core/dates/api.ts'
import type { CalendarExport } from '#core/records/dates.ts'
import { useToast } from '#ui/useToast.ts'
import { saveFile } from '#web/frame/save-file.ts'
import type { DateItem } from '../lists/item.ts'

/** A calendar's page. Browsers don't open it long after the press, and don't tell: it is offered as a link, too. */
export const calendarPage = shallowRef<{ id: number; address: string }>()

export async function fetchCalendarExport({ id }: DateItem): Promise<CalendarExport | undefined> {
  try {
    return await exportToCalendar(id)
  } catch (error) {
    // `Object()` makes even a thrown null or undefined readable here.
    const isDenied = Object(error).status === 403
    useToast().show(isDenied ? 'Access denied' : 'Failed to export calendar', 'error')
  }
}

export async function exportToGoogleCalendar(item: DateItem) {
  const address = (await fetchCalendarExport(item))?.google_calendar_url
  if (!address) return
  // With `noopener` the call returns null even on success, so the link is offered in either case.
  window.open(address, '_blank', 'noopener,noreferrer')
  calendarPage.value = { id: item.id, address }
}

export async function exportToIcal(item: DateItem) {
  const entry = await fetchCalendarExport(item)
  if (!entry) return
  const file = new Blob([entry.ics_content ?? ''], { type: 'text/calendar;charset=utf-8' })
  // An empty name falls back as well as a missing one.
  saveFile(file, entry.filename || 'date.ics')
  useToast().show('Calendar file downloaded', 'success')
}
