/*
 * Passes on the core's own dates and ties them to the phone. Socket events expire or refresh the
 * lists, and a list that arrives goes on to the reminders at once. The listeners start when the
 * module is first imported.
 */
import { watch } from 'vue'
import type { DateId } from '#core/dates/api.ts'
import { cancelDate as cancel, dates, expireSchedule, scheduleEvents } from '#core/dates/own-dates.ts'
import { listen } from '#core/realtime/listen.ts'
import { useLocalNotifications } from '../native/local-notifications.ts'
import { useSocket } from '../realtime/useSocket.ts'
import { keepReminders } from './reminders.ts'

export * from '#core/dates/own-dates.ts'

listen(useSocket(), {
  ...scheduleEvents,
  // Stands after the spread, so it wins over an entry of the same name in scheduleEvents.
  scheduled_date_cancelled() {
    expireSchedule()
    // Seen or not: the phone would remind of it.
    void dates.refresh()
  },
})
watch(dates.value, list => list && keepReminders(list), { flush: 'sync' })

/**
 * Takes precedence over a cancelDate from the star export. If the cancelling throws, the reminder
 * stays.
 */
export async function cancelDate(id: DateId) {
  await cancel(id)
  void useLocalNotifications().cancelDateReminder(Number(id))
}
