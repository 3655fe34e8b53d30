// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { tellSessionEnded } from '../page/session-end.ts'
import type { DateInvitation, ScheduledDate } from '../records/dates.ts'
import {
  acceptInvitation,
  cancelDate,
  dateOf,
  dates,
  inviteToDate,
  received,
  sendFeedback,
} from './own-dates.ts'

const at = '2035-06-02T19:30:00Z'
const place = { name: 'Boathouse', address: '12 Mill Lane' }
const date = (scheduled_date_id: number, status: ScheduledDate['status'] = 'Scheduled') =>
  ({ scheduled_date_id, status }) as ScheduledDate
const invitation = (more: Partial<DateInvitation>) =>
  ({
    invitation_id: 7,
    status: 'Pending',
    proposed_datetimes: [at],
    locations: [place],
    ...more,
  }) as DateInvitation

/** What the service has, by the end of its address. */
let has: Record<string, unknown>
/** What becomes of the next change: its answer gets lost, or it is refused. */
let change: (path: string) => unknown
// The readings of own-dates.ts are made once for the module and outlast a test, so the session is
// ended before each one. `change` is not reset here: a test sets its own before it posts.
beforeEach(() => {
  tellSessionEnded()
  has = { 'include_past=true': [date(3), date(4)], '/3': date(3), '/received': [invitation({})], '/sent': [] }
  vi.stubGlobal('ApiUtils', {
    // The first key that ends the path wins, and an address without a key yields undefined. Tests
    // alter what the service has by assigning to `has`.
    get: async (path: string) => Object.entries(has).find(([end]) => path.endsWith(end))?.[1],
    post: async (path: string) => change(path),
  })
})
const lost = () => {
  throw new TypeError('Failed to fetch')
}

test('a date that is cancelled on its own page is cancelled in the list, though the answer got lost', async () => {
  await dates.read()
  expect(dateOf('3').value.value).toEqual(date(3))
  // The record changes before the throw: the service has cancelled, and just its answer is
  // missing.
  change = () => {
    has['/3'] = date(3, 'Cancelled')
    lost()
  }
  await cancelDate('3')
  // The stub's list still has date 3 as Scheduled, so Cancelled can only have come from
  // `changeDate`, which writes to the list as well as to the single date.
  expect(dates.value.value).toEqual([date(3, 'Cancelled'), date(4)])
  expect(dateOf(3).value.value?.status).toBe('Cancelled')
})

test('what had been done before is no failure, and a refusal stays one', async () => {
  await received.read()
  change = () => {
    throw { status: 400, detail: 'Invitation already processed' }
  }
  const yes = { selected_datetime: at, selected_location: place }
  // Dates 3 and 4 carry no datetime, so none matches the choice and the refusal stands.
  await expect(acceptInvitation(7, yes)).rejects.toMatchObject({ status: 400 })
  has['/received'] = [invitation({ status: 'Accepted' })]
  // This date, with the chosen time and place name, is what turns the same refusal into success.
  // The invitation's own status isn't consulted.
  has['include_past=true'] = [{ ...date(5), datetime: at, location: place }]
  await acceptInvitation(7, yes)
  // That was a yes to another time, on another device.
  const later = { ...yes, selected_datetime: '2035-06-03T19:30:00Z' }
  await expect(acceptInvitation(7, later)).rejects.toMatchObject({ status: 400 })
  // The post is still refused with 400; `submitted` is what lets `sendFeedback` resolve.
  has['/status'] = { submitted: true }
  await sendFeedback(3, {} as never)
})

test('an invitation is found again whose answer got lost, and no other one is taken for it', async () => {
  change = lost
  // Each of these misses by one condition: the first has another receiver, the second is no longer
  // Pending.
  has['/sent'] = [
    invitation({ receiver_profile_secure_id: 'cleo' }),
    invitation({ receiver_profile_secure_id: 'ben', status: 'Withdrawn' }),
  ]
  const wish = { receiver_profile_secure_id: 'ben', proposed_datetimes: [at], locations: [place] }
  await expect(inviteToDate(wish)).rejects.toBeDefined()
  has['/sent'] = [invitation({ invitation_id: 9, receiver_profile_secure_id: 'ben' })]
  // The post fails again, so the 9 is read from the sent list.
  expect(await inviteToDate(wish)).toMatchObject({ invitation_id: 9 })
})
