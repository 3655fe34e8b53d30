/*
 * Drives the installed quick-match module from outside: through the presence object on window,
 * through window events, and through a stubbed ApiUtils that records what is sent. Each test sets
 * the replies in answers, moves the fake clock and then reads sent, stopped, the prompt or
 * location. The module is installed once, so its search, its counters and
 * window.__LU_QM_HANDLED_MATCH__ live on from test to test. That is why beforeEach stops any open
 * search, and why match ids differ where an id seen before would change the outcome.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { ApiUtilsModule } from '#core/globals/session.ts'
import { tokenFor } from '../realtime/fake-connection.ts'
import { installQuickMatch } from './presence.ts'

const KEY = 'lu_qm_open'
const MATCH = { match_id: 'm1', game: 'lines', opponent: { nick_name: '<i>Ben' } }
const counts = { counts: {}, total: 1, players_online: 2, watching: [] }

/** Requests as they were sent, and the answers that each one waits for. */
let sent: [call: string, body: unknown][]
/**
 * Looked up when a request is sent, so a test can swap a reply in the middle of a search.
 */
let answers: Record<string, () => unknown>
const stopped = vi.fn()

// Once for the whole file: a second call would add every window listener again, and each event
// would be handled twice.
installQuickMatch()
window.addEventListener('lu:quick-match-stopped', stopped)
const presence = window.QuickMatchPresence!
const prompt = () => document.getElementById('lu-qm-prompt')
const arrive = (type: string, detail: object) => window.dispatchEvent(new CustomEvent(type, { detail }))

beforeEach(async () => {
  vi.useFakeTimers()
  sent = []
  answers = {
    enqueue: () => ({ status: 'searching' }),
    heartbeat: () => ({ status: 'searching', ...counts }),
  }
  window.ApiUtils = {
    post: async (path: string, body: unknown) => {
      const call = path.replace('/api/games/findme/quick-match/', '')
      sent.push([call, body])
      // Calls without an entry, such as cancel and decline, get an empty object.
      return (await answers[call]?.()) ?? {}
    },
  } as unknown as ApiUtilsModule
  // Storage goes first: stop() then finds no search to leave, sends no cancel, and sent is still
  // empty when the test starts.
  localStorage.clear()
  await presence.stop()
  stopped.mockClear()
  // Vitest runs the returned function after each test. The prompt is taken out here because stop()
  // ends a search but leaves a prompt standing.
  return () => {
    prompt()?.remove()
    vi.useRealTimers()
  }
})

test('a search beats until it is stopped, and leaves its queues then', async () => {
  expect(await presence.start(['lines', 'racer'], 'racer')).toBe(true)
  // Beats at 10 s and 20 s make the two heartbeats below. The second stop() finds no stored search
  // and sends nothing, and the further 60 s show that the beat has ended.
  await vi.advanceTimersByTimeAsync(20_000)
  await presence.stop()
  await presence.stop()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(sent).toEqual([
    ['enqueue', { game_ids: ['lines', 'racer'], preferred_game_id: 'racer' }],
    ['heartbeat', {}],
    ['heartbeat', {}],
    ['cancel', { game_ids: ['lines', 'racer'] }],
  ])
})

/** An answer that comes when the test says so. */
function late(call: string) {
  // The promise runs its callback at once, so give is set before late() returns.
  let give!: (reply: object) => void
  const reply = new Promise(resolve => {
    give = resolve
  })
  answers[call] = () => reply
  return async (value: object) => {
    give(value)
    // Moves no time, but lets the code that waited for the reply run on before the test looks at
    // the result.
    await vi.advanceTimersByTimeAsync(0)
  }
}

test('without a network one heartbeat waits, not one for every ten seconds', async () => {
  await presence.start(['lines'])
  const answer = late('heartbeat')
  await vi.advanceTimersByTimeAsync(300_000)
  // The enqueue and a single heartbeat: while that one has no answer, the beats due in the 300 s
  // are left out.
  expect(sent).toHaveLength(2)
  await answer({ status: 'searching', ...counts })
})

test('a lost place is taken again three times, then the search ends', async () => {
  answers.heartbeat = () => ({ status: 'expired', ...counts })
  // The second round shows that start() sets the count of renewals back to 0.
  for (const _ of ['first', 'second']) {
    sent = []
    await presence.start(['lines'])
    await vi.advanceTimersByTimeAsync(100_000)
    // One enqueue from start() and three renewals. The fourth expired heartbeat finds the count at
    // 3 and gives up instead.
    expect(sent.filter(([call]) => call === 'enqueue')).toHaveLength(4)
    expect(stopped).toHaveBeenCalledOnce()
    expect(presence.isOpen()).toBe(false)
    stopped.mockClear()
  }
})

test('three heartbeats in a row that fail end the search', async () => {
  await presence.start(['lines'])
  const fail = () => Promise.reject(new Error('500'))
  // The good reply at 30 s starts the count anew. Up to 50 s there are two failures, a success and
  // two failures, so the search lives; the one at 60 s is the third in a row.
  const results = [fail, fail, () => ({ status: 'searching', ...counts }), fail, fail, fail]
  answers.heartbeat = () => results.shift()!()
  await vi.advanceTimersByTimeAsync(50_000)
  expect(stopped).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(stopped).toHaveBeenCalledOnce()
})

// The stop comes while the enqueue is under way, so stop() sends a cancel before the place may
// even exist. The late reply then needs an undoing of its own: a second cancel for a place in the
// queue, a decline for a match. With the enqueue, that makes three requests.
test.each([
  [{ status: 'searching' }, ['cancel', { game_ids: ['lines'] }]],
  [{ status: 'matched', ...MATCH }, ['decline', { match_id: 'm1' }]],
])('a reply of %j after the search was stopped does not bring it back', async (reply, last) => {
  const answer = late('enqueue')
  const started = presence.start(['lines'])
  await presence.stop()
  await answer(reply)
  expect(await started).toBe(false)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(sent.at(-1)).toEqual(last)
  expect(sent).toHaveLength(3)
  expect(prompt()).toBeNull()
})

test('a match that another tab has taken up is neither declined nor opened here: this one asks', async () => {
  vi.stubGlobal('location', { pathname: '/games/', href: '' })
  const answer = late('enqueue')
  const started = presence.start(['lines'])
  // Stands for the other tab: the stored search is gone, but this page has made no choice of its
  // own. A stop() here would count as giving up and decline the match.
  localStorage.removeItem(KEY)
  // The test before left m1 marked as handled. With that id the reply would count as dealt with,
  // and no prompt would appear.
  await answer({ status: 'matched', ...MATCH, match_id: 'm3' })
  expect(await started).toBe(true)
  expect([prompt() !== null, sent.length, location.href]).toEqual([true, 1, ''])
  vi.unstubAllGlobals()
})

test('whoever plays somebody is asked before an accepted challenge leads them away', () => {
  vi.stubGlobal('location', { pathname: '/games/racer/', search: '?match=m4', href: '' })
  // The match in the address is the one being played, so its own event is ignored. The next event
  // names m5, which differs from m4, and brings the prompt.
  arrive('lu:game-match-ready', { ...MATCH, match_id: 'm4' })
  expect(prompt()).toBeNull()
  arrive('lu:game-match-ready', { ...MATCH, match_id: 'm5' })
  expect([prompt() !== null, window.__LU_QM_HANDLED_MATCH__, location.href]).toEqual([true, 'm5', ''])
  vi.unstubAllGlobals()
})

test('a search that could not be replaced by another one is over', async () => {
  await presence.start(['lines'])
  // The first search has its place already; this makes just the enqueue for racer fail. By then
  // the lines queue has been left, so neither search remains.
  answers.enqueue = () => Promise.reject(new Error('500'))
  expect(await presence.start(['racer'])).toBe(false)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(sent).toEqual([
    ['enqueue', { game_ids: ['lines'] }],
    ['cancel', { game_ids: ['lines'] }],
    ['enqueue', { game_ids: ['racer'] }],
  ])
  expect(presence.failure).toEqual(new Error('500'))
})

test('a search without an answer leaves the queue that it may have entered', async () => {
  // After a timeout nobody knows whether the server took the request, so a cancel follows. The
  // plain error in the test above brings none.
  answers.enqueue = () => Promise.reject(Object.assign(new Error('Request timed out'), { isTimeout: true }))
  expect(await presence.start(['lines'])).toBe(false)
  expect(sent.at(-1)).toEqual(['cancel', { game_ids: ['lines'] }])
})

test('a match is offered once, whichever of event and reply comes first', async () => {
  const answer = late('enqueue')
  const started = presence.start(['lines'])
  // The event marks m1 as handled and shows the prompt. The reply finds that mark and reports an
  // open search without a second prompt.
  arrive('lu:game-match-ready', MATCH)
  expect(window.__LU_QM_HANDLED_MATCH__).toBe('m1')
  await answer({ status: 'matched', ...MATCH })
  expect(await started).toBe(true)
  // Nothing is searched, played or under way any more, so this repeat is ignored.
  arrive('lu:game-match-ready', MATCH)
  expect(document.querySelectorAll('#lu-qm-prompt')).toHaveLength(1)
  // The name shows with its tag as plain text, so it was not read as HTML.
  expect(prompt()!.textContent).toContain('<i>Ben · lines')
  // Its queues are left: after a challenge they would lead to yet another match.
  expect(sent.map(([call]) => call)).toEqual(['enqueue', 'cancel'])
})

test('declining frees the other side; a decline of theirs takes the prompt away', async () => {
  await presence.start(['lines'])
  arrive('lu:game-match-ready', MATCH)
  arrive('lu:game-match-declined', { match_id: 'another' })
  expect(prompt()).not.toBeNull()
  arrive('lu:game-match-declined', { match_id: 'm1' })
  expect(prompt()).toBeNull()

  // Played in another tab: "Not now" would end it there.
  await presence.start(['lines'])
  arrive('lu:game-match-ready', { ...MATCH, match_id: 'm8' })
  // Each round looks at the prompt before its event, so the second round proves that the id of
  // another match left it there. Browsers send storage events to the other tabs only, hence the
  // event made by hand.
  for (const newValue of ['another', 'm8']) {
    expect(prompt()).not.toBeNull()
    window.dispatchEvent(new StorageEvent('storage', { key: 'lu_match_entered', newValue }))
  }
  expect(prompt()).toBeNull()

  await presence.start(['lines'])
  arrive('lu:game-match-ready', { ...MATCH, match_id: 'm2' })
  // Nobody has read it before.
  vi.advanceTimersByTime(500)
  // The first button is "Not now".
  prompt()!.querySelector('button')!.click()
  expect(prompt()).toBeNull()
  expect(sent.at(-1)).toEqual(['decline', { match_id: 'm2' }])
})

test('a match that belongs to another flow is left alone', () => {
  arrive('lu:game-match-ready', { ...MATCH, match_id: 'm9' })
  expect(prompt()).toBeNull()
  // The mark still holds the id of an earlier test, so this asks only that m9 did not replace it.
  expect(window.__LU_QM_HANDLED_MATCH__).not.toBe('m9')
})

// The token below belongs to person 7. A search 31 minutes old, one without a time, one without
// games and one of person 8 are refused; one that names no person is accepted.
test.each([
  [{ game_ids: ['lines'], at: Date.now() - 31 * 60_000 }, false],
  [{ game_ids: ['lines'] }, false],
  [{ game_ids: [], at: Date.now() }, false],
  [{ game_ids: ['lines'], at: Date.now() }, true],
  [{ game_ids: ['lines'], at: Date.now(), user: '7' }, true],
  [{ game_ids: ['lines'], at: Date.now(), user: '8' }, false],
])('a stored search %j is good: %s', (intent, good) => {
  localStorage.setItem('jwt', tokenFor(7))
  localStorage.setItem(KEY, JSON.stringify(intent))
  expect(presence.isOpen()).toBe(good)
})
