// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import type { Party, PartyCreateRequest } from '../records/parties.ts'
import { changesIn, makeParty, type SentParty, saveChanges } from './own-edit.ts'

/** A service that makes a party whenever it is asked to. */
let parties: Partial<Party>[]
/** What becomes of the next answers. */
let answers: (Error | undefined)[]
/**
 * Stands in for the device's draft, and outlives a single `make`, so that a second press can read
 * what the first one noted.
 */
let notes: { sent?: SentParty | undefined }
const lost = new TypeError('Failed to fetch')
const refused = Object.assign(new Error(), { status: 422 })

/**
 * Takes one outcome off the queue for each request, in the order they are sent. An `undefined`
 * entry or an empty queue lets the reply through.
 */
const answer = <T>(reply: T): T => {
  const failure = answers.shift()
  if (failure) throw failure
  return reply
}
const wanted = { party_title: 'Soup', party_date: '2035-08-07T21:00:00' } as PartyCreateRequest

beforeEach(() => {
  parties = []
  answers = []
  notes = {}
  vi.useFakeTimers()
  vi.stubGlobal('ApiUtils', {
    post: async (path: string, body: PartyCreateRequest & { party_id: number }) => {
      if (path !== '/api/party/create') return answer(parties.find(one => one.party_id === body.party_id))
      // The party is stored before `answer` may throw, so a lost answer still leaves it behind and
      // only a refusal leaves nothing. The outcome is just looked at here; `answer` takes it off.
      if (answers[0] !== refused) parties.push({ ...(body as object), party_id: parties.length + 1 })
      return answer({ party_id: parties.length })
    },
    put: async (_: string, { party_id, ...body }: PartyCreateRequest & { party_id: number }) => {
      if (answers[0] !== refused)
        parties = parties.map(one => (one.party_id === party_id ? { ...one, ...(body as object) } : one))
      return answer({ party_id })
    },
    get: async () => answer({ hosted_parties: parties }),
  })
})
/**
 * Gives back the id or the error as a plain value. The error is caught before the timers run, so a
 * rejection on the way doesn't go unhandled.
 */
const make = async (party = wanted) => {
  const outcome = makeParty(party, {
    read: () => notes,
    keep: news => {
      notes = news
    },
  }).catch((error: Error) => error)
  // The search for a lost party waits 3000 milliseconds before its second look; without running
  // the fake timers, that wait would never end.
  await vi.runAllTimersAsync()
  return outcome
}

test('an answer that got lost is found among the own parties', async () => {
  // Only the creation fails; the search after it gets its answer and finds party 1.
  answers = [lost]
  expect(await make()).toBe(1)
})

test('without any word from the service, a second press finds what the first has made, and corrects it', async () => {
  // The second loss hits the search, which gives up at once, so the first press fails but its note
  // stays. The next press has the same date, finds party 1 and rewrites its title.
  answers = [lost, lost]
  expect(await make()).toBe(lost)
  expect(await make({ ...wanted, party_title: 'Hot Soup' })).toBe(1)
  expect(parties.map(party => party.party_title)).toEqual(['Hot Soup'])
})

test('another party than the one without an answer is one of its own', async () => {
  answers = [lost, lost]
  await make()
  // Title and date both differ from the note, so nothing is looked up and a second party is made.
  expect(await make({ ...wanted, party_title: 'Tea', party_date: '2035-09-01T17:00:00' })).toBe(2)
})

test('what was refused is nowhere, and is not looked for', async () => {
  answers = [refused]
  expect(await make()).toBe(refused)
  // A refusal puts back the earlier note, here none, so the next press creates straight away.
  expect(notes.sent).toBeUndefined()
  expect(await make()).toBe(1)
})

test('only what was edited here changes, also when the answer gets lost', async () => {
  const opened = { party_title: 'Soup', max_guests: 10, bring_items: ['A bowl'] }
  const edited = { ...opened, max_guests: 12, bring_items: ['A bowl'] }
  // `bring_items` is another array with the same content. Values are compared as JSON, so it
  // doesn't count as changed.
  const changes = changesIn(edited, opened)
  expect(changes).toEqual({ max_guests: 12 })
  // Another device has renamed it since.
  parties = [{ ...opened, party_id: 1, party_title: 'Hot Soup' }]
  const rewrite = ({ party_title, max_guests, bring_items }: Party) =>
    ({ party_title, max_guests, bring_items, ...changes }) as PartyCreateRequest
  // The first outcome is for reading the party, the second for writing it. The write is stored
  // although its answer is lost, and the party then holds what was wanted.
  answers = [undefined, lost]
  await saveChanges(1, rewrite)
  expect(parties).toEqual([{ ...edited, party_id: 1, party_title: 'Hot Soup' }])

  answers = [undefined, refused]
  await expect(saveChanges(1, now => ({ ...rewrite(now), max_guests: 999 }))).rejects.toBe(refused)
  // Without a word of how it is now, nothing is written over it.
  answers = [lost]
  // The loss hits the reading, so `saveChanges` throws before it calls `rewrite` or sends
  // anything.
  await expect(saveChanges(1, rewrite)).rejects.toBe(lost)
  expect(parties[0]).toMatchObject({ max_guests: 12 })
})
