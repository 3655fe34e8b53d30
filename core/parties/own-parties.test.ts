// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { tellSessionEnded } from '../page/session-end.ts'
import type { NotificationItem } from '../records/notifications.ts'
import type { Party } from '../records/parties.ts'
import * as own from './own-parties.ts'

const lost = new TypeError('Failed to fetch')
const refused = (status: number) => Object.assign(new Error(), { status })

/** The party as the service has it, and what it does with a request. */
let there: Partial<Party> | undefined
let act: (path: string) => unknown
/** No answer comes through. */
let isSilent: boolean
let asked: string[]
/**
 * Counts the requests to one endpoint since the test began, those without an answer included.
 */
const sent = (end: string) => asked.filter(path => path.endsWith(end)).length

beforeEach(() => {
  // The module keeps its state between tests, such as the announcements without an answer; the end
  // of a session clears those.
  tellSessionEnded()
  there = { party_id: 7 }
  asked = []
  isSilent = false
  act = () => ({})
  // Notes each request before it can fail. Lists and details are told from `there`, and whatever
  // else is asked goes to `act`, so a test decides only what its own action does.
  const answer = async (path: string) => {
    asked.push(path)
    if (isSilent) throw lost
    if (path.endsWith('/my-parties')) return { hosted_parties: [], invited_parties: there ? [there] : [] }
    if (path.endsWith('/nearby')) return { parties: there ? [{ ...there }] : [] }
    if (!path.endsWith('/details')) return act(path)
    if (!there) throw refused(404)
    return { ...there }
  }
  vi.stubGlobal('ApiUtils', { get: answer, post: answer, put: answer, delete: answer })
})
const listed = () => own.nearby.value.value?.parties.map(({ user_request_status: status }) => status)

test('whoever asks to join shows so in every list, also when the answer gets lost', async () => {
  await own.lookFor({ radius_miles: 5 })
  // `there` gets no status, so the "waitlist" in the list can only come from the reply that
  // `askToJoin` writes into it.
  act = () => ({ request: { status: 'waitlist', waitlist_position: 2 } })
  expect((await own.askToJoin(7)).status).toBe('waitlist')
  expect(listed()).toEqual(['waitlist'])

  // The request gets through but its reply doesn't, so the status has to come from the party as it
  // is read again.
  act = () => {
    there = { ...there, user_request_status: 'approved' }
    throw lost
  }
  expect((await own.askToJoin(7)).status).toBe('approved')
  expect(listed()).toEqual(['approved'])
})

test('a party that its host has deleted is gone from its page, and makes the lists old', async () => {
  await own.lookFor({ radius_miles: 5 })
  await own.partyOf(7).read()
  there = undefined
  // The event names no party. Its type starts with "party_", which is enough to expire the lists
  // and every party.
  own.partyEvents.notification!({ type: 'party_join_declined' } as NotificationItem)
  await own.partyOf(7).refresh()
  expect(own.partyOf(7).value.value).toBeNull()
  await own.nearby.refresh()
  expect(listed()).toEqual([])
  // Whoever wanted to leave is out, too.
  act = () => {
    throw refused(404)
  }
  // The check for leaving takes a missing party as done, so the 404 doesn't reject here.
  await own.leaveParty(7)
})

test('an announcement goes out once, whoever presses again and on whichever device', async () => {
  there = { party_id: 7, broadcasts_used: 0 }
  const tell = (message: string) => own.broadcast(7, message).catch(error => error)
  // The announcement counts, but then nothing answers, not even the reading that could confirm it.
  // The outcome stays unclear, and the message is remembered with the count before it, 0.
  act = () => {
    there = { ...there, broadcasts_used: 1 }
    isSilent = true
    throw lost
  }
  expect(await tell('Doors at nine')).toBe(lost)
  isSilent = false
  // The count is now 1 where 0 was remembered for the same message, so it is taken as sent and no
  // second request goes out.
  expect(await tell('Doors at nine')).toBeUndefined()
  expect(sent('/broadcast')).toBe(1)

  // Another device has sent one of its own, and there was room for no more.
  there = { ...there, broadcasts_used: 3 }
  act = () => {
    throw refused(409)
  }
  // Another message starts from the count just read, 3. The refusal throws before `changeParty`,
  // so that 3 isn't raised to 4.
  expect(await tell('Bring a bowl')).toMatchObject({ status: 409 })
  expect(own.partyOf(7).value.value?.broadcasts_used).toBe(3)
})
