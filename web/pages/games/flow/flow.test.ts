/*
 * Walks through the making of a challenge: choosing a person and a game, searching for people,
 * sending, and looking for a stranger instead. The modules under test keep their state between
 * tests, so the tests begin with `openChallengeFlow`, which resets the flow, or with a new people
 * search. Answers that are held back with `late` show what happens when an earlier request ends
 * after a later one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { gameOf } from '../games.ts'
import { search } from '../search/search.ts'
import { late, noAnswer, openPage, refusal, settle } from '../test-page.ts'
import {
  cfFilteredGames,
  cfGoBack,
  cfPickGame,
  cfPickOpponent,
  closeChallengeFlow,
  flow,
  openChallengeFlow,
} from './flow.ts'
import { cfSearchOpponent, people } from './people.ts'
import { cfEnqueueQuickMatch, cfQmStatus } from './quick-match.ts'
import { cfSendInvite } from './send.ts'

const ben = { profile_secure_id: 'ben', nickname: 'Ben' }
const cleo = { profile_secure_id: 'cleo', nick_name: 'Cleo' }
const presence = { isOpen: vi.fn(() => true), start: vi.fn(async () => true), stop: vi.fn(async () => {}) }
let page: ReturnType<typeof openPage>
const lines = () => gameOf('lines')!

beforeEach(() => {
  // Forgets earlier calls but keeps the implementations, so that the call counts below start from
  // zero.
  for (const call of Object.values(presence)) call.mockClear()
  page = openPage()
  vi.stubGlobal('QuickMatchPresence', presence)
})

it('asks only for what is missing', () => {
  openChallengeFlow(lines(), ben)
  expect(flow.cfStep).toBe(2)
  openChallengeFlow(null, ben)
  expect(flow.cfStep).toBe(1)
  // Game and person are both known now, so the step goes from 1 to 2.
  cfPickGame(lines())
  expect(flow.cfStep).toBe(2)
  openChallengeFlow(lines())
  cfPickOpponent(ben)
  expect(flow.cfStep).toBe(2)
  openChallengeFlow()
  cfPickOpponent(ben)
  // Only the person is known after an opening without arguments, which leaves the game to pick.
  expect(flow.cfStep).toBe(1)
  // A game for two people on one phone can't be a challenge.
  expect(cfFilteredGames.value.map(({ id }) => id)).not.toContain('whodunit')
})

const sent = { invited_profile_secure_id: 'ben', game_name: 'lines' }
// A message of blanks is left out of the body altogether; 140 characters with a space at either
// end arrive as 138.
it.each([
  ['  ', sent],
  [` ${'x'.repeat(138)} `, { ...sent, message: 'x'.repeat(138) }],
])('sends one challenge for two presses: %#', async (message, body) => {
  openChallengeFlow(lines(), ben)
  flow.cfMessage = message
  // The first call sets `cfSending` before it waits for anything, so the second one finds it set
  // and returns.
  await Promise.all([cfSendInvite(), cfSendInvite()])
  expect(page.asked.filter(([call]) => call.startsWith('POST'))).toEqual([
    ['POST /api/games/findme/invite', body],
  ])
  expect([flow.cfOpen, page.toasts]).toEqual([false, ['Challenge sent to Ben!']])
})

const listed = { status: 'pending', to_profile_secure_id: 'ben', game_id: 'lines' }
it.each([
  ['refused', refusal(403, 'Ben takes a break.'), [], 'Ben takes a break.'],
  ['unanswered', noAnswer(), [], expect.stringContaining('No answer yet')],
  ['unanswered, but listed', noAnswer(), [listed], 'Challenge sent to Ben!'],
])('a challenge that is %s', async (_, failure, invites, said) => {
  // The third case gets no answer either, but the list of sent challenges names Ben and the game,
  // and so it counts as sent.
  Object.assign(page.answers, { '/invite': failure, '/sent': { invites } })
  openChallengeFlow(lines(), ben)
  flow.cfMessage = 'Ready?'
  await cfSendInvite()
  // The flow stays open after a failure, for another try. The message is still there even after
  // success, because closing resets nothing but `cfOpen`.
  expect([page.toasts, flow.cfOpen, flow.cfMessage]).toEqual([[said], !invites.length, 'Ready?'])
})

it('leaves the next challenge alone when the answer to the one before comes', async () => {
  const { reply, give } = late()
  page.answers['/invite'] = reply
  openChallengeFlow(lines(), ben)
  const sending = cfSendInvite()
  closeChallengeFlow()
  openChallengeFlow(lines(), cleo)
  // Ben's answer comes while Cleo's flow is open. `opening` has risen since, so the earlier send
  // may neither close this flow nor touch its `cfSending`.
  give({})
  await sending
  expect([flow.cfOpen, flow.cfOpponent, flow.cfSending]).toEqual([true, cleo, false])
})

it('shows whom the last letters have found', async () => {
  const { reply, give } = late()
  page.answers['offset=0'] = reply
  // One letter after trimming is below `LEAST`, so this asks nothing, and `be` is the first
  // request.
  void cfSearchOpponent(' b ')
  void cfSearchOpponent(' be ')
  page.answers['offset=0'] = { users: [{ profile_secure_id: 'ben' }, { nickname: 'No id' }] }
  await cfSearchOpponent('ben')
  give({ users: [cleo] })
  await settle()
  expect(page.asked.map(([, body]) => body)).toEqual([{ nickname_query: 'be' }, { nickname_query: 'ben' }])
  // The person without an id is dropped, and the one without a nickname is called "Unknown".
  expect(people.cfSearchResults.map(({ nickname }) => nickname)).toEqual(['Unknown'])
  page.answers['offset=0'] = refusal(429)
  await cfSearchOpponent('bent')
  expect([people.cfSearchResults, people.searchFailed]).toEqual([[], true])
})

it('gives up its search on the way back, not when somebody goes on', async () => {
  openChallengeFlow(lines())
  await cfEnqueueQuickMatch('lines')
  expect(presence.start).toHaveBeenCalledWith(['lines'], null)
  cfPickOpponent(ben)
  cfGoBack()
  // Going back from step 2 to step 1 lets the search run on; the next step back, to 0, stops it.
  expect([cfQmStatus.value, presence.stop.mock.calls.length]).toEqual(['searching', 0])
  cfGoBack()
  // Nothing is awaited here: `stopSearch` resets the state and calls `stop` before its first
  // pause.
  expect([cfQmStatus.value, flow.cfStep, presence.stop.mock.calls.length]).toEqual(['idle', 0, 1])
  presence.start.mockResolvedValueOnce(false)
  // `cfEnqueueQuickMatch` reads the reason for the refusal from `failure` on the presence object.
  Object.assign(presence, { failure: refusal(409, 'You are in a match.') })
  await cfEnqueueQuickMatch('lines')
  expect([cfQmStatus.value, page.toasts, search.status]).toEqual(['idle', ['You are in a match.'], 'idle'])
})
