/**
 * Names the tabs of the schedule and says what each shows when it is empty. The keys of the labels
 * make the type of a tab, and the empty texts are a record over that type, so a new tab without
 * its text fails the type check. The action is optional: History has none.
 */
export const tabs = { invitations: 'Received', upcoming: 'Upcoming', past: 'History', sent: 'Sent' }
export type ScheduleTab = keyof typeof tabs

interface Emptiness {
  icon: string
  title: string
  text: string
  /** Leads to people to meet. */
  action?: string
}
export const nothing: Record<ScheduleTab, Emptiness> = {
  invitations: {
    icon: 'mail',
    title: 'No pending invitations',
    text: "When someone asks you on a date, it'll show here",
    action: 'Browse Profiles',
  },
  upcoming: {
    icon: 'calendar_month',
    title: 'No upcoming dates',
    text: 'Discover profiles and schedule a date',
    action: 'Find a Date',
  },
  past: { icon: 'history', title: 'No past dates', text: 'Your date history will appear here' },
  sent: {
    icon: 'send',
    title: 'No sent invitations',
    text: 'Invitations you send will appear here',
    action: 'Invite Someone',
  },
}
