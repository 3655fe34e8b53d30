/*
 * Checks two promises of the dates: reminders follow the dates that came of an invitation, and a
 * week that failed to load can't be overwritten. The phone's notifications are replaced by a map
 * and the date requests by mocks, so the tests see what would be scheduled or saved.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { fetchAvailability, saveAvailability } from '#core/dates/api.ts'
import type { ScheduledDate } from '#core/records/dates.ts'
import { keepReminders, remindOf } from './reminders.ts'
import AvailabilitySheet from './schedule/AvailabilitySheet.vue'

/**
 * vi.mock is lifted above the imports, so the map its factory uses has to be lifted as well.
 */
const reminders = vi.hoisted(() => new Map<number, unknown>())
vi.mock('../native/local-notifications.ts', () => ({
  useLocalNotifications: () => ({
    scheduleDateReminder: (reminder: { scheduledDateId: number }) =>
      reminders.set(reminder.scheduledDateId, reminder),
    cancelDateReminder: (id: number) => reminders.delete(id),
  }),
}))
// Without a factory each function becomes a mock that returns undefined, and its calls can be
// counted.
vi.mock('#core/dates/api.ts')
beforeEach(() => reminders.clear())

test('the phone reminds of the date that came of an invitation, until it is cancelled', () => {
  const date = (scheduled_date_id: number, more: Partial<ScheduledDate> = {}): ScheduledDate => ({
    scheduled_date_id,
    other_user_nickname: 'Jonas',
    other_user_profile_secure_id: 'j',
    datetime: '2099-03-15T10:30:00.000Z',
    location: null,
    status: 'Scheduled',
    ...more,
  })
  remindOf({ partner: 'j', name: 'Jonas', time: '2099-03-15T10:30:00Z' })
  // Each differs from the invitation in one point: 7 is a day late, 8 is with somebody else.
  // Neither may get a reminder.
  keepReminders([
    date(7, { datetime: '2099-03-16T10:30:00Z' }),
    date(8, { other_user_profile_secure_id: 'k' }),
  ])
  expect([...reminders.keys()]).toEqual([])
  // Same person and same moment, though the time is written with milliseconds here and without
  // them above.
  keepReminders([date(9)])
  expect(reminders.get(9)).toMatchObject({ partnerName: 'Jonas' })
  // Stands for a reminder that the cancelling of date 9 must leave alone.
  reminders.set(12, 'of another date')
  keepReminders([date(9, { status: 'Cancelled' })])
  expect([...reminders.keys()]).toEqual([12])
})

test('a week that could not be read is not erased by saving', async () => {
  // The promise stays open until fail is called, which lets the test look at the sheet both while
  // loading and after the failure.
  let fail = () => {}
  vi.mocked(fetchAvailability).mockReturnValue(
    new Promise((_, reject) => {
      fail = () => reject(new Error('offline'))
    }),
  )
  const sheet = mount(AvailabilitySheet, { attachTo: document.body })
  await flushPromises()
  const button = (name: string) =>
    [...document.querySelectorAll<HTMLButtonElement>('button')].find(one => one.textContent?.trim() === name)!
  const press = async (name: string) => {
    button(name).click()
    await flushPromises()
  }
  expect(button('Save Changes').disabled).toBe(true)
  fail()
  await flushPromises()
  expect(button('Save Changes').disabled).toBe(true)
  await press('Weekly Slots')
  await press('+ Add My First Slot')
  await press('Save Changes')
  // Even an added slot doesn't make the unread week one that may be saved.
  expect(saveAvailability).not.toHaveBeenCalled()
  // Being flexible needs no slots, so this choice can be saved without knowing the old week.
  await press('Flexible')
  await press('Save Changes')
  expect(saveAvailability).toHaveBeenCalledExactlyOnceWith(true, [])
  sheet.unmount()
})
