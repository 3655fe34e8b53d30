import type { ScheduledDate } from '#core/records/dates.ts'
import { useLocalNotifications } from '../native/local-notifications.ts'
import { personal } from '../session/personal.ts'

interface Awaited {
  partner: string | null | undefined
  name: string | undefined
  time: string
}
/** Dates that were agreed on just now: the backend tells their numbers with the next list. */
const awaited = personal<Awaited[]>(() => [])
/** Dates whose reminders are gone. */
const silenced = personal(() => new Set<number>())

export const remindOf = (date: Awaited) => awaited.value.push(date)

/** The phone reminds of what was agreed on here, and of nothing that was cancelled, by whomever. */
export function keepReminders(dates: ScheduledDate[]) {
  const { scheduleDateReminder, cancelDateReminder } = useLocalNotifications()
  for (const { scheduled_date_id: id, status } of dates)
    if (status === 'Cancelled' && !silenced.value.has(id)) {
      silenced.value.add(id)
      void cancelDateReminder(id)
    }
  awaited.value = awaited.value.filter(({ partner, name, time }) => {
    const date = dates.find(
      one =>
        one.status === 'Scheduled' &&
        one.other_user_profile_secure_id === partner &&
        Date.parse(one.datetime) === Date.parse(time),
    )
    if (date)
      void scheduleDateReminder({
        scheduledDateId: date.scheduled_date_id,
        partnerName: name || 'your date',
        dateTime: date.datetime,
      })
    return !date
  })
}
