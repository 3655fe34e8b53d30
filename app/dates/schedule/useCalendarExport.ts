import { ref, shallowRef } from 'vue'
import { exportToCalendar } from '#core/dates/api.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { ScheduledDate } from '#core/records/dates.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { isNative } from '../../native/phone.ts'
import { download } from '../../native/save-file.ts'

/** Puts a date into somebody's own calendar. */
export function useCalendarExport() {
  const exporting = ref<ScheduledDate['scheduled_date_id']>()
  /** A calendar page that the browser didn't open by itself, since its answer came long after the tap. */
  const blocked = shallowRef<{ id: ScheduledDate['scheduled_date_id']; address: string }>()

  async function read(id: ScheduledDate['scheduled_date_id']) {
    void useHaptics().tap()
    exporting.value = id
    try {
      return await exportToCalendar(id)
    } catch (error) {
      useToast().show(failureText(error, 'Failed to export calendar'), 'error')
    } finally {
      exporting.value = undefined
    }
  }

  return {
    exporting,
    blocked,
    async openCalendar({ scheduled_date_id: id }: ScheduledDate) {
      const address = (await read(id))?.google_calendar_url
      if (!address) return
      const opened = window.open(address, '_blank')
      if (opened) opened.opener = null
      // A phone's shell opens its browser and tells nothing of it.
      else if (!isNative()) blocked.value = { id, address }
    },
    async saveFile({ scheduled_date_id: id }: ScheduledDate) {
      const entry = await read(id)
      if (entry?.ics_content)
        download(new Blob([entry.ics_content], { type: 'text/calendar' }), entry.filename || 'date.ics')
    },
  }
}
