import { useToast } from '#ui/useToast.ts'
import { useSocketEvent } from '#web/realtime/use-socket-event.ts'
import { loadScheduleData } from './load.ts'

const notices = {
  schedule_invitation_received: 'New date invitation received!',
  schedule_invitation_accepted: 'Your invitation was accepted!',
  schedule_invitation_rejected: 'Your invitation was declined.',
  schedule_invitation_withdrawn: 'An invitation was withdrawn.',
  schedule_invitation_cancelled: 'An invitation was cancelled.',
  scheduled_date_cancelled: 'A scheduled date was cancelled.',
} as const

/** The lists follow what others do, as long as the page is there. */
export function useLiveNotices() {
  for (const [event, text] of Object.entries(notices))
    useSocketEvent(event as keyof typeof notices, () => {
      useToast().show(text, 'info')
      void loadScheduleData()
    })
}
