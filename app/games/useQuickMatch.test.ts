/*
 * Runs the one search that the whole app shares through fake time, with a stub of ApiUtils in the
 * place of the backend. Requests end up in ask, which logs them in sent and takes the reply from
 * answers; the tests then compare the state and the logged calls. Matches and declines arrive as
 * window events. The search lives in module state and outlasts a test, so the session is ended
 * before each one.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import type { RequestOptions } from '#core/globals/session.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { GameId } from '#core/records/games.ts'
import { isQuickMatchClaimed } from './quick-match-state.ts'
import { useQuickMatch } from './useQuickMatch.ts'

const quickMatch = useQuickMatch()
const { status, searchPhase, endReason, pendingMatch, gameIds, elapsedSeconds, watching } = quickMatch
const { startSearch, cancelSearch, keepSearchingInBackground, takePendingMatch } = quickMatch

/** Requests as they were sent, and how each kind is answered. */
let sent: [call: string, body?: object][]
/**
 * Keyed by the last part of the path. A kind without an entry is answered with an empty object,
 * which for enqueue means a search that is on and has no match yet.
 */
let answers: Record<string, () => unknown>
const calls = (name: string) => sent.filter(([call]) => call === name).map(([, body]) => body)
async function ask(path: string, body?: object, options?: RequestOptions) {
  // This fails before the request is logged, so calls() leaves out what never got past the missing
  // network.
  if (options?.now && !navigator.onLine) throw new Error('You are offline. Please check your connection.')
  const call = path.replace('/api/games/findme/quick-match/', '')
  sent.push([call, body])
  return (await answers[call]?.()) ?? {}
}
const refuse = () => Promise.reject(new Error('500'))
/** An answer that comes when the test says so. */
function late(call: string) {
  let settle!: (reply: unknown) => void
  const reply = new Promise(resolve => {
    settle = resolve
  })
  // Requests of this kind share one promise: settling it answers those that wait, and later ones
  // get the same reply at once.
  answers[call] = () => reply
  return async (value?: object) => {
    // Resolving with a rejected promise rejects the reply, so a call without a value stands for a
    // failure.
    settle(value ?? refuse())
    await seconds(0)
  }
}

/**
 * The async variant lets promises settle between timers. With a count of 0 it only lets replies
 * that are due come through.
 */
const seconds = (count: number) => vi.advanceTimersByTimeAsync(count * 1000)
const tell = (type: string, detail?: object) => window.dispatchEvent(new CustomEvent(type, { detail }))
const announce = (match_id: string, game: GameId) => tell('lu:game-match-ready', { match_id, game })
async function comeBack() {
  document.dispatchEvent(new Event('visibilitychange'))
  await seconds(0)
}

beforeEach(() => {
  vi.useFakeTimers()
  // Stops the timers and forgets the claimed matches of the test before. The log is emptied after
  // this, so nothing sent up to here is counted.
  tellSessionEnded()
  sent = []
  answers = {}
  vi.stubGlobal('ApiUtils', { get: ask, post: ask, setOffline() {} })
  return () => void vi.useRealTimers()
})

test('a search widens after 20 seconds, tries that three times, and ends after 75', async () => {
  await startSearch('lines', 'lines', { widenTo: ['lines', 'racer'] })
  // Set after the search has begun, so that only the requests to widen it fail.
  answers.enqueue = refuse
  const phases: Record<number, string> = {}
  for (let second = 0; second < 75; second++) {
    phases[second] = searchPhase.value
    await seconds(1)
  }
  // Keeps the seconds whose phase differs from the one before. Second 0 has none before it and is
  // kept too.
  const changes = Object.entries(phases).filter(([second, phase]) => phases[Number(second) - 1] !== phase)
  expect(changes.map(change => change.join(' '))).toEqual([
    '0 looking',
    '15 widening-soon',
    // The first try fails at once.
    '30 wide',
    '45 quiet',
  ])
  // The tries come at seconds 20, 25 and 30, as a failure puts the next one off by 5. The third
  // failure leaves the search marked as widened, hence 'wide' from 30 on, though racer was never
  // added.
  const wide = { game_ids: ['lines', 'racer'], preferred_game_id: 'lines' }
  expect(calls('enqueue')).toEqual([{ game_ids: ['lines'], preferred_game_id: 'lines' }, wide, wide, wide])
  expect([status.value, endReason.value]).toEqual(['timedout', 'empty'])
  await cancelSearch()
  expect(calls('cancel')).toEqual([{ game_ids: ['lines'] }])
  // The cancel emptied the list of games, so there is no last search to start anew.
  expect(await keepSearchingInBackground()).toBe('error')
})

test('a search that goes on in the background lasts ten minutes; then the counts are polled again', async () => {
  await startSearch(['lines', 'racer'])
  await seconds(30)
  // A running search is left as it is. The single enqueue counted below shows that snake was never
  // asked for.
  expect(await startSearch('snake')).toBe('searching')
  await keepSearchingInBackground()
  // 30 and 569 make 599, one second short of the limit in the background. The counts are not
  // polled while a search runs.
  await seconds(569)
  expect([status.value, calls('online-counts')]).toEqual(['searching', []])
  await seconds(11)
  expect([status.value, calls('online-counts').length]).toEqual(['timedout', 3])
  expect(calls('enqueue')).toHaveLength(1)

  expect(await keepSearchingInBackground()).toBe('searching')
  // Past the 75 seconds of an ordinary search, which shows that the new one began in the
  // background.
  await seconds(80)
  expect(status.value).toBe('searching')
  tellSessionEnded()
  sent = []
  await seconds(60)
  expect([status.value, gameIds.value, sent]).toEqual(['idle', [], []])
})

test('three heartbeats in a row that fail end the search; it begins again with the next look at the app', async () => {
  await startSearch('lines')
  // Two failures, a success that sets the count back, then three failures. With a heartbeat every
  // ten seconds the sixth falls on second 60, before the limit of 75 could end the search.
  const results = [refuse, refuse, () => ({ waiting_seconds: 30 }), refuse, refuse, refuse]
  answers.heartbeat = () => results.shift()!()
  await seconds(59)
  expect([status.value, quickMatch.waitingSeconds.value]).toEqual(['searching', 30])
  await seconds(1)
  expect([status.value, endReason.value]).toEqual(['timedout', 'connection'])
  await comeBack()
  expect([status.value, elapsedSeconds.value]).toEqual(['searching', 0])
  expect(calls('enqueue')).toHaveLength(2)
})

test('without a network a search ends as lost', async () => {
  await startSearch('lines')
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  window.dispatchEvent(new Event('offline'))
  await seconds(30)
  expect([status.value, endReason.value]).toEqual(['timedout', 'connection'])
  // Coming back too early leaves the search as it is; one that is begun says what is missing.
  await comeBack()
  expect(status.value).toBe('timedout')
  expect([await startSearch('lines'), quickMatch.errorMsg.value]).toEqual([
    'error',
    'You are offline. Please check your connection.',
  ])
  // Only the first search got through; the one begun offline was stopped before it was logged.
  expect(calls('enqueue')).toHaveLength(1)
  // Nor does it wait for the cancel of the last one, which waits for the network.
  late('cancel')
  void cancelSearch()
  expect(await startSearch('lines')).toBe('error')
  online.mockRestore()
  window.dispatchEvent(new Event('online'))
})

test('who comes back before the network does searches on as soon as it is there', async () => {
  await startSearch('lines')
  const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  window.dispatchEvent(new Event('offline'))
  await seconds(30)
  await comeBack()
  online.mockRestore()
  window.dispatchEvent(new Event('online'))
  await seconds(0)
  expect([status.value, calls('enqueue').length]).toEqual(['searching', 2])
})

test('a phone that stopped the app takes up the search when it comes back', async () => {
  await startSearch('lines')
  // The first request after that often fails.
  const results = [refuse, () => ({ status: 'expired' })]
  answers.heartbeat = () => results.shift()!()
  // The heartbeat sent on return fails, and the search still counts as just woken. The next one
  // says 'expired', which ends the search and, because of that mark, starts it again at once.
  await comeBack()
  await seconds(10)
  expect([status.value, calls('enqueue').length]).toEqual(['searching', 2])
})

test('a search leaves every queue that it may be in, and before the next one begins', async () => {
  await startSearch('lines', null, { widenTo: ['racer'] })
  late('enqueue')
  // The request to widen is now on its way and unanswered. Racer may be in the queue already, so
  // the cancel has to name both games.
  await seconds(20)
  const left = late('cancel')
  void cancelSearch()
  await seconds(0)
  expect(calls('cancel')).toEqual([{ game_ids: ['lines', 'racer'] }])
  answers = {}
  void startSearch('lines')
  await seconds(0)
  // These two are the first search and its widening. The new search waits for the cancel to be
  // answered, which could otherwise take away its own place in the same queue.
  expect(calls('enqueue')).toHaveLength(2)
  await left({})
  expect(calls('enqueue')).toHaveLength(3)
})

test('what widening could not add belongs to a challenge', async () => {
  await startSearch('lines', null, { widenTo: ['racer'] })
  answers.enqueue = refuse
  // All three tries have failed by second 30, so racer is neither among the searched games nor on
  // its way to them.
  await seconds(40)
  announce('1', 'racer')
  expect([status.value, isQuickMatchClaimed('1')]).toEqual(['searching', false])
})

test('a search that is answered with a match from before has found it', async () => {
  answers.enqueue = () => matched
  await startSearch('lines')
  takePendingMatch()
  // Match 5 is claimed already, but the reply to a search that still runs is taken regardless.
  expect(await startSearch('lines')).toBe('matched')
  expect(pendingMatch.value?.match_id).toBe('5')
})

test('an announced match is taken once, and only for a game that is searched', async () => {
  await startSearch('lines')
  announce('1', 'racer')
  expect([status.value, isQuickMatchClaimed('1')]).toEqual(['searching', false])
  announce('2', 'lines')
  tell('lu:game-match-declined', { match_id: '1' })
  expect([status.value, pendingMatch.value?.match_id]).toEqual(['matched', '2'])
  // Had it come from a challenge, the place in the queue would call the person out of it.
  await seconds(0)
  expect(calls('cancel')).toEqual([{ game_ids: ['lines'] }])
  expect(takePendingMatch()?.match_id).toBe('2')
  // The search is over and its cancel answered, so neither event is taken. Match 2 stays claimed
  // from before, and 3 is left to whoever handles challenges.
  announce('2', 'lines')
  announce('3', 'lines')
  expect([status.value, pendingMatch.value]).toEqual(['idle', null])
  expect(['2', '3'].map(isQuickMatchClaimed)).toEqual([true, false])
  tellSessionEnded()
  expect(isQuickMatchClaimed('2')).toBe(false)
})

/**
 * Read only when a test runs, so the test further up can use it too.
 */
const matched = { status: 'matched', match_id: '5', game: 'lines' }

it('offers a match that was found just before the search was cancelled', async () => {
  const answer = late('enqueue')
  void startSearch('lines')
  await cancelSearch()
  // The search is over by now, but the same person is here and nobody has claimed match 5, so the
  // reply still counts.
  await answer(matched)
  expect([pendingMatch.value?.match_id, isQuickMatchClaimed('5')]).toEqual(['5', true])
})

it('leaves the queue once more when the cancel was quicker than the search that it calls off', async () => {
  const answer = late('enqueue')
  void startSearch('lines')
  await cancelSearch()
  // The first cancel may have come before there was a place to give up. When the reply finds the
  // state idle, a second cancel follows.
  await answer({ status: 'searching' })
  expect(sent.filter(([call]) => /enqueue|cancel/.test(call)).map(([call]) => call)).toEqual([
    'enqueue',
    'cancel',
    'cancel',
  ])
})

it('leaves the queue when nobody knows whether the search has begun', async () => {
  answers.enqueue = () => Promise.reject({ isTimeout: true })
  expect(await startSearch('lines')).toBe('error')
  expect(calls('cancel')).toEqual([{ game_ids: ['lines'] }])
})

it('leaves a match alone that was announced and opened before the reply came', async () => {
  const answer = late('enqueue')
  const started = startSearch('lines')
  announce('5', 'lines')
  takePendingMatch()
  await answer(matched)
  // The caller is still told of the match. The state stays as it is, because the id is claimed and
  // the search that asked is over.
  expect(await started).toBe('matched')
  expect([status.value, pendingMatch.value]).toEqual(['idle', null])
})

// Without a reply, late() rejects the request; that is the failure.
test.each([
  ['a place in the queue', { status: 'searching' }],
  ['a failure', undefined],
])('%s for a search that was replaced leaves the new one as it is', async (_, reply) => {
  const answer = late('enqueue')
  void startSearch('lines')
  await cancelSearch()
  answers.enqueue = () => ({ status: 'searching' })
  await startSearch('racer')
  await answer(reply)
  await seconds(10)
  // Had the old reply started a second ticker, 20 seconds would be counted here.
  expect([status.value, gameIds.value, elapsedSeconds.value]).toEqual(['searching', ['racer'], 10])
  expect(calls('heartbeat')).toHaveLength(1)
})

it('takes a match for a game that widening just added, though its event is quicker than the reply', async () => {
  await startSearch('lines', null, { widenTo: ['racer'] })
  const answer = late('enqueue')
  await seconds(20)
  // The searched games are still only lines, but while the widening is on its way its added games
  // count as well.
  announce('5', 'racer')
  expect(isQuickMatchClaimed('5')).toBe(true)
  takePendingMatch()
  // Claiming the match ended the search, so the late reply is dropped before it changes the state.
  await answer({ ...matched, game: 'racer' })
  expect(pendingMatch.value).toBeNull()
})

// A detail goes before a message. Text of 101 characters, or a detail that is no text, gives way
// to the general sentence.
test.each([
  [{ detail: 'Too many players' }, 'Too many players'],
  [{ message: 'Busy' }, 'Busy'],
  [{ detail: 'x'.repeat(101) }, 'Could not start matchmaking'],
  [{ detail: { reason: 'x' } }, 'Could not start matchmaking'],
])('a search refused with %j says "%s"', async (error, text) => {
  answers.enqueue = () => Promise.reject(error)
  expect(await startSearch('lines')).toBe('error')
  expect([status.value, quickMatch.errorMsg.value]).toEqual(['error', text])
})

test('answers to the last person change nothing for the next one', async () => {
  localStorage.setItem('jwt', `x.${btoa(JSON.stringify({ uid: 1 }))}.x`)
  const answer = { search: late('enqueue'), counts: late('online-counts'), watch: late('watch') }
  void quickMatch.fetchCounts()
  void startSearch('lines')
  const watched = quickMatch.startWatch('lines')
  // The token goes before the replies come, so whoever asked is no longer the one who is here, and
  // the match is not claimed.
  localStorage.removeItem('jwt')
  tellSessionEnded()
  await answer.search(matched)
  await answer.counts({ total: 4, watching: ['snake'] })
  await answer.watch({ game_ids: ['lines'] })
  await watched
  expect([status.value, pendingMatch.value, watching.value]).toEqual(['idle', null, []])
})

test('counts that come while the watched games change don’t take that back', async () => {
  expect(await quickMatch.startWatch(['lines'])).toBe('watching')
  answers['online-counts'] = () => ({ total: 3, watching: ['lines'] })
  const stopped = late('unwatch')
  const stopping = quickMatch.stopWatch()
  // A second change is refused while the first is still on its way.
  expect(await quickMatch.startWatch('racer')).toBe('error')
  await quickMatch.fetchCounts()
  // The total is taken at once, the list of watched games not before the unwatch is answered.
  expect([quickMatch.total.value, watching.value]).toEqual([3, []])
  await stopped({})
  expect(await stopping).toBe('idle')
  // Nothing is on its way any more, so the same reply now sets the list too.
  await quickMatch.fetchCounts()
  expect(watching.value).toEqual(['lines'])
})

test('a wish to be told stays when it can’t be taken back', async () => {
  await quickMatch.startWatch(['lines'])
  answers.unwatch = refuse
  expect([await quickMatch.stopWatch(), watching.value]).toEqual(['error', ['lines']])
})
