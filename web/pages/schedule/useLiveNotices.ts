import { expireSchedule, received } from '#core/dates/own-dates.ts'
import type { DateInvitationNotice } from '#core/records/dates.ts'
import { useToast } from '#ui/useToast.ts'
import { useSocketEvent } from '#web/realtime/useSocketEvent.ts'

const notices = {
  schedule_invitation_received: 'New date invitation received!',
  schedule_invitation_accepted: 'Your invitation was accepted!',
  schedule_invitation_rejected: 'Your invitation was declined.',
  schedule_invitation_withdrawn: 'An invitation was withdrawn.',
  schedule_invitation_cancelled: 'An invitation was cancelled.',
  scheduled_date_cancelled: 'A scheduled date was cancelled.',
} as const

/** The person's own answer in another window, or on another device, comes the same way. */
const isOwnAnswer = (event: string, id: unknown) =>
  ['schedule_invitation_accepted', 'schedule_invitation_rejected'].includes(event) &&
  received.value.value?.some(({ invitation_id }) => String(invitation_id) === String(id))

/** The lists follow what others do, as long as the page is there. */
export function useLiveNotices() {
  for (const [event, text] of Object.entries(notices))
    useSocketEvent(event as keyof typeof notices, (notice?: Partial<DateInvitationNotice>) => {
      if (!isOwnAnswer(event, notice?.invitation_id)) useToast().show(text, 'info')
      expireSchedule()
    })
}
