import type { CallId, CallType } from '#core/records/calls.ts'
import { hasPlugin, platform, plugin } from './phone.ts'

/** Milliseconds between a reminder and its date. */
const AHEAD = 1_800_000
/** The one notification of a ringing call. */
const CALL = 9001
const CHANNEL = 'incoming_call'

interface Notice {
  id: number
  title: string
  body: string
  /** Shown at once without it. */
  schedule?: { at: Date; allowWhileIdle: true }
  /** Left out, it counts as true: Android then leads whoever hasn't allowed alarms on the minute to its settings. */
  isExactNotification: boolean
  actionTypeId: string
  extra: Record<string, unknown>
  channelId?: string
}
interface LocalNotificationsPlugin {
  requestPermissions(): Promise<{ display?: string }>
  /** Only Android has such a setting. */
  checkExactNotificationSetting(): Promise<{ exact_alarm: string }>
  schedule(options: { notifications: Notice[] }): Promise<unknown>
  cancel(options: { notifications: { id: number }[] }): Promise<void>
  removeDeliveredNotificationsById(options: { ids: number[] }): Promise<void>
  getPending(): Promise<{ notifications: { id: number }[] }>
  createChannel(channel: Record<string, unknown>): Promise<void>
}

const phone = () =>
  hasPlugin('LocalNotifications') ? plugin<LocalNotificationsPlugin>('LocalNotifications') : undefined
/** An iPhone rings through its own call screen. */
const android = () => (platform() === 'android' ? phone() : undefined)
const complain = (doing: string) => (error: unknown) =>
  console.error(`[LocalNotifications] ${doing} error:`, error)

/** A reminder has its date's number, except for the one that the ringing call takes. */
const reminderOf = (scheduledDateId: number) => (scheduledDateId === CALL ? -CALL : scheduledDateId)

async function requestPermission(): Promise<boolean> {
  const answer = await phone()
    ?.requestPermissions()
    .catch(() => undefined)
  return answer?.display === 'granted'
}

async function mayBeExact(): Promise<boolean> {
  const setting = await phone()
    ?.checkExactNotificationSetting()
    .catch(() => undefined)
  return setting?.exact_alarm === 'granted'
}

interface DateReminder {
  scheduledDateId: number
  partnerName: string
  /** A text as the backend sends it. */
  dateTime: Date | string
}

/** For a date less than half an hour away there is nothing to remind of. */
async function scheduleDateReminder({ scheduledDateId, partnerName, dateTime }: DateReminder): Promise<void> {
  const at = new Date(new Date(dateTime).getTime() - AHEAD)
  if (!(at.getTime() > Date.now())) return
  const notice: Notice = {
    id: reminderOf(scheduledDateId),
    title: 'Date reminder',
    body: `Your date with ${partnerName} is in 30 minutes`,
    // A phone that sleeps would tell of the date when it is next picked up.
    schedule: { at, allowWhileIdle: true },
    isExactNotification: await mayBeExact(),
    actionTypeId: '',
    extra: { scheduledDateId, type: 'date_reminder' },
  }
  await phone()
    ?.schedule({ notifications: [notice] })
    .catch(complain('schedule'))
}

/** What the phone shows already stays there when it is only cancelled. */
async function takeAway(from: LocalNotificationsPlugin | undefined, id: number) {
  await from?.cancel({ notifications: [{ id }] }).catch(() => {})
  await from?.removeDeliveredNotificationsById({ ids: [id] }).catch(() => {})
}

async function cancelDateReminder(scheduledDateId: number): Promise<void> {
  await takeAway(phone(), reminderOf(scheduledDateId))
}

/** Nobody is reminded of the dates of whoever has signed out. */
export async function clearReminders(): Promise<void> {
  const coming = await phone()
    ?.getPending()
    .catch(() => undefined)
  for (const { id } of coming?.notifications ?? []) await takeAway(phone(), id)
}

/** Reminders that the phone itself shows, without a push. Nothing happens in a browser. */
export const useLocalNotifications = () => ({ requestPermission, scheduleDateReminder, cancelDateReminder })

/** Says how loudly Android announces a call. */
export async function createIncomingCallChannel(): Promise<void> {
  await android()
    ?.createChannel({
      id: CHANNEL,
      name: 'Incoming Calls',
      description: 'Notifications for incoming audio and video calls',
      importance: 5,
      // A locked phone tells that there is something, not from whom.
      visibility: 0,
      vibration: true,
      sound: 'incoming_call',
    })
    .catch(complain('createChannel'))
}

interface RingingCall {
  callId: CallId
  callerName?: string
  callType?: CallType
}

/** Tells of a call that rings while the app is out of sight. A later one takes its place. */
export async function showIncomingCallNotification(call: RingingCall): Promise<void> {
  const { callId, callerName = '', callType = 'audio' } = call
  const notice: Notice = {
    id: CALL,
    title: `Incoming ${callType === 'video' ? 'Video' : 'Voice'} Call`,
    body: `${callerName || 'Someone'} is calling you`,
    channelId: CHANNEL,
    isExactNotification: false,
    actionTypeId: 'INCOMING_CALL',
    extra: { callId: String(callId), callerName, callType },
  }
  await android()
    ?.schedule({ notifications: [notice] })
    .catch(complain('showIncomingCallNotification'))
}

export async function cancelIncomingCallNotification(_callId?: CallId): Promise<void> {
  await takeAway(android(), CALL)
}
