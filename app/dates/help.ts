import { pressForHelp, resumeHelp } from '#core/dates/own-help.ts'
import type { ScheduledDate } from '#core/records/dates.ts'
import { useGeolocation } from '../native/geolocation.ts'

const locate = () => useGeolocation().getCurrentPosition({ timeout: 5000 })

export const callForHelpFrom = (date: ScheduledDate) => pressForHelp(date, locate)
/** Goes on with what an earlier run of the app has left. */
export const goOnCalling = () => resumeHelp(locate)
