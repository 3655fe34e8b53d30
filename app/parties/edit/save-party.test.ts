/*
 * Checks that a party is made and changed correctly even when the service's answer never arrives.
 * A stubbed `ApiUtils` plays the service: it does its work on `parties`, then lets `answers`
 * decide whether the caller hears of it. Tests queue failures in `answers`, one per request in the
 * order the code sends them; once the queue is empty, requests succeed.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Party, PartyCreateRequest } from '#core/records/parties.ts'
import { partyDraft } from './draft.ts'
import { emptyForm, requestOf } from './form.ts'
import { changeParty, makeParty, refusalOf } from './save-party.ts'

/** A service that makes a party whenever it is asked to. */
let parties: Partial<Party>[]
/** What becomes of the next answers. */
let answers: (Error | undefined)[]
const lost = new TypeError('Failed to fetch')
const refusal = (status: number, detail: unknown) =>
  Object.assign(new Error('Request failed'), { status, detail, rawDetail: detail })

const answer = <T>(reply: T): T => {
  const failure = answers.shift()
  if (failure) throw failure
  return reply
}
const draft = partyDraft(0)
const wanted = { party_title: 'Soup', party_date: '2035-08-07T21:00:00' } as PartyCreateRequest

beforeEach(() => {
  parties = []
  answers = []
  localStorage.clear()
  vi.useFakeTimers()
  vi.stubGlobal('ApiUtils', {
    post: async (path: string, body: PartyCreateRequest) => {
      if (path !== '/api/party/create') return answer(parties[0])
      // Looks at the next answer without taking it: a 422 must leave no party behind, whereas a
      // lost answer comes after the party is stored.
      const isRefused = Object(answers[0]).status === 422
      if (!isRefused) parties.push({ ...(body as Partial<Party>), party_id: parties.length + 1 })
      return answer({ party_id: parties.length })
    },
    put: async (_: string, { party_id, ...body }: PartyCreateRequest & { party_id: number }) => {
      parties = parties.map(party =>
        party.party_id === party_id ? { ...party, ...(body as object) } : party,
      )
      return answer({ party_id })
    },
    get: async () => answer({ hosted_parties: parties }),
  })
})
const make = async (party = wanted) => {
  // The rejection is caught before the clock moves, so it doesn't count as unhandled and comes
  // back as a value to compare. Running all timers passes the wait between the two searches in
  // `makeParty`.
  const outcome = makeParty(party, draft).catch((error: Error) => error)
  await vi.runAllTimersAsync()
  return outcome
}

test('an answer that got lost is found among the own parties', async () => {
  answers = [lost]
  expect(await make()).toBe(1)
})

test('without any word from the service, a second press finds what the first has made, and corrects it', async () => {
  // The first failure loses the answer to the creation, the second the search after it, so
  // `makeParty` rejects while the draft still holds what was sent. The second press keeps the
  // date, which is enough to count as the same party, and its new title arrives as a change.
  answers = [lost, lost]
  expect(await make()).toBe(lost)
  expect(await make({ ...wanted, party_title: 'Hot Soup' })).toBe(1)
  expect(parties.map(party => party.party_title)).toEqual(['Hot Soup'])
})

test('another party than the one without an answer is one of its own', async () => {
  answers = [lost, lost]
  await make()
  // Title and date both differ from what was sent, so a second party is made.
  expect(await make({ ...wanted, party_title: 'Tea', party_date: '2035-09-01T17:00:00' })).toBe(2)
})

test('what was refused is nowhere, and is not looked for', async () => {
  answers = [refusal(422, [{ loc: ['body', 'max_guests'], msg: 'Too many' }])]
  expect(await make()).toBeInstanceOf(Error)
  expect(draft.read().sent).toBeUndefined()
  expect(await make()).toBe(1)
})

test('a change without an answer counts when the party shows it', async () => {
  const location = { lat: 40.7, lng: -74, display_name: '12 Front Street' }
  const change = requestOf({ ...emptyForm(), party_title: 'Soup', party_date: '2035-08-07T21:00' }, location)
  parties = [{ party_id: 1 }]
  answers = [lost]
  await changeParty(1, change)
  // One failure for the change and one for reading the party back: with nothing to compare, the
  // error is thrown on.
  answers = [lost, lost]
  await expect(changeParty(1, change)).rejects.toBe(lost)
  // It went nowhere.
  parties = [{ party_id: 2 }]
  answers = [lost]
  await expect(changeParty(1, change)).rejects.toBe(lost)
})

test('says which field the service did not like', () => {
  const cases: [error: unknown, text: string][] = [
    [refusal(422, [{ loc: ['body', 'max_guests'] }]), 'Please check the "max guests" field'],
    [refusal(422, [{ loc: ['body', 'vibe_tags', 2] }]), 'Please check the "vibe tags" field'],
    [refusal(422, [{ loc: ['body'] }]), 'Failed'],
    [refusal(409, 'Party date and time must be in the future'), 'Party date and time must be in the future'],
    [refusal(400, 'x'.repeat(101)), 'Failed'],
    [refusal(500, 'Internal Server Error'), 'Failed'],
  ]
  expect(cases.map(([error]) => refusalOf(error, 'Failed'))).toEqual(cases.map(([, text]) => text))
})
