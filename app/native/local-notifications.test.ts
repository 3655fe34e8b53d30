/*
 * Runs the reminder and call functions against a fake plugin object and reads back what they
 * handed to it. The mocked phone module answers from the object's system field, so a test changes
 * the platform by setting that one field. The clock stands still at a fixed moment, which makes
 * the times of reminders exact. The object is shared by the tests and is put back before each of
 * them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import {
  cancelIncomingCallNotification,
  clearReminders,
  createIncomingCallChannel,
  showIncomingCallNotification,
  useLocalNotifications,
} from './local-notifications.ts'

/**
 * Vitest moves the mock of the phone module above the imports, so the object its functions read
 * has to be hoisted with it.
 */
const phone = vi.hoisted(() => ({
  system: 'android',
  schedule: vi.fn(),
  cancel: vi.fn(),
  removeDeliveredNotificationsById: vi.fn(),
  checkExactNotificationSetting: vi.fn(),
  getPending: vi.fn(),
  createChannel: vi.fn(),
}))
vi.mock('./phone.ts', () => ({
  hasPlugin: () => phone.system !== 'web',
  platform: () => phone.system,
  plugin: () => phone,
}))
const { scheduleDateReminder, cancelDateReminder } = useLocalNotifications()

const NOW = Date.parse('2027-05-01T18:00:00Z')
/**
 * Each call of schedule carries one notification, so the list has one entry per call, in the order
 * of the calls.
 */
const shown = () => phone.schedule.mock.calls.map(([{ notifications }]) => notifications[0])
const remind = (scheduledDateId: number, dateTime: string) =>
  scheduleDateReminder({ scheduledDateId, partnerName: 'Ben', dateTime })

beforeEach(() => {
  vi.useFakeTimers({ now: NOW })
  phone.system = 'android'
  // An empty answer holds no exact_alarm and no list of pending notifications, so by default a
  // reminder is not exact. The reset also drops the calls of the test before, which shown would
  // otherwise still list.
  for (const call of Object.values(phone))
    if (typeof call === 'function') call.mockReset().mockResolvedValue({})
})

// The reminder stands 30 minutes ahead: 18:31 gives 18:01, a minute after the fixed clock, and
// 20:31 at +02:00 is the same moment. 18:30 gives exactly now, which no longer counts as coming.
// An unreadable text becomes NaN, and no comparison with that is true.
it.each([
  ['2027-05-01T18:31:00Z', [NOW + 60_000]],
  ['2027-05-01T20:31:00+02:00', [NOW + 60_000]],
  ['2027-05-01T18:30:00Z', []],
  ['2027-05-01T18:20:00Z', []],
  ['some day', []],
])('reminds of a date at %s at %j', async (dateTime, times) => {
  await remind(7, dateTime)
  expect(shown().map(({ schedule }) => schedule.at.getTime())).toEqual(times)
})

it.each([
  [async () => ({ exact_alarm: 'granted' }), true],
  [async () => ({ exact_alarm: 'denied' }), false],
  [() => Promise.reject(new Error('not on an iPhone')), false],
])(
  'leads nobody to the settings for a reminder on the minute, and wakes a sleeping phone',
  async (setting, exact) => {
    phone.checkExactNotificationSetting.mockImplementation(setting)
    await remind(7, '2027-05-02T18:00:00Z')
    expect(shown()).toMatchObject([{ isExactNotification: exact, schedule: { allowWhileIdle: true } }])
  },
)

it('shows a call at once, and takes it away although it was shown', async () => {
  await showIncomingCallNotification({ callId: 5 })
  expect(shown()[0].schedule).toBeUndefined()
  expect(shown()[0].isExactNotification).toBe(false)
  await cancelIncomingCallNotification(5)
  expect(phone.removeDeliveredNotificationsById).toHaveBeenCalledWith({ ids: [shown()[0].id] })
})

// The call takes the id 9001, so the reminder of date 9001 goes out as -9001. The ids are 9000,
// -9001 and 9001 in order of showing, and the two cancellations must name 9001 first and -9001
// second.
it('keeps the reminder of every date when a call rings', async () => {
  for (const id of [9000, 9001]) await remind(id, '2027-05-02T18:00:00Z')
  await showIncomingCallNotification({ callId: 5 })
  await cancelIncomingCallNotification(5)
  const ids = shown().map(({ id }) => id)
  expect(new Set(ids).size).toBe(3)
  await cancelDateReminder(9001)
  expect(phone.cancel.mock.calls.map(([{ notifications }]) => notifications[0].id)).toEqual([ids[2], ids[1]])
})

it('reminds nobody of the dates of whoever has signed out', async () => {
  phone.getPending.mockResolvedValue({ notifications: [{ id: 7 }, { id: 8 }] })
  await clearReminders()
  expect(phone.cancel.mock.calls.map(([{ notifications }]) => notifications[0].id)).toEqual([7, 8])
})

it.each([
  [{ callId: 5, callerName: 'Ana', callType: 'video' } as const, 'Incoming Video Call', 'Ana is calling you'],
  [{ callId: 5, callerName: '' }, 'Incoming Voice Call', 'Someone is calling you'],
])('announces %j', async (call, title, body) => {
  await showIncomingCallNotification(call)
  expect(shown()).toMatchObject([{ title, body, channelId: 'incoming_call', extra: { callId: '5' } }])
})

it('leaves calls to the system on an iPhone, and does nothing in a browser', async () => {
  // The loop assigns straight to the field that the mocked platform reads, and leaves it at "web"
  // for the reminder below, which an iPhone would schedule.
  for (phone.system of ['ios', 'web']) {
    await createIncomingCallChannel()
    await showIncomingCallNotification({ callId: 5 })
    await cancelIncomingCallNotification(5)
  }
  await remind(7, '2027-05-02T18:00:00Z')
  expect([phone.createChannel, phone.schedule, phone.cancel].flatMap(call => call.mock.calls)).toEqual([])
})
