/*
 * Runs one scheduler through a lost answer, a late arrival and a refusal, against a list that
 * stands for the service. The steps build on each other, since the scheduler remembers whether its
 * last try was unclear.
 */
import { expect, it, vi } from 'vitest'
import type { ScheduledMessage } from '../records/chat.ts'
import { scheduleOnce } from './schedule-once.ts'

const wish = { content: 'Happy birthday', scheduled_at: '2027-03-15T09:00:00.000Z' }
const lost = new TypeError('Failed to fetch')

it('schedules a text once, though answers get lost or come late', async () => {
  const there: ScheduledMessage[] = []
  // The same moment is written differently here, so only comparing parsed times finds it.
  const arrive = () =>
    there.push({ ...wish, scheduled_at: '2027-03-15T09:00:00+00:00', scheduled_message_id: there.length + 1 })
  const ask = vi.fn(async () => {
    arrive()
    throw lost
  })
  const list = vi.fn(async () => there)
  const schedule = scheduleOnce({ ask, list })
  expect(await schedule(wish)).toMatchObject({ scheduled_message_id: 1 })

  // It arrives after its sender was told that nobody knows.
  there.length = 0
  // For this one call nothing arrives.
  ask.mockRejectedValueOnce(lost)
  await expect(schedule(wish)).rejects.toBe(lost)
  arrive()
  expect(await schedule(wish)).toMatchObject({ scheduled_message_id: 1 })
  // The last try found the text in the list and didn't ask.
  expect([ask.mock.calls.length, there.length]).toEqual([2, 1])

  const refusal = { status: 422 }
  ask.mockRejectedValueOnce(refusal)
  list.mockClear()
  await expect(schedule(wish)).rejects.toBe(refusal)
  expect(list).not.toHaveBeenCalled()
})
