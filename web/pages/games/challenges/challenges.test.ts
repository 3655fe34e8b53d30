/*
 * Tests the challenges on the games page against prepared answers: the greeting, accepting,
 * declining and nudging. Answers are set by path on the page opened before each test, and a test
 * may replace them midway to play a server whose state has changed. The checks read the shared
 * lists, the toasts, the requests made and the address, not the functions' return values.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { noAnswer, openPage, refusal, settle } from '../test-page.ts'
import { acceptInvite, declineInvite } from './answer.ts'
import { arenaGames, heroVariant, inboxInvites, own } from './invites.ts'
import { nudgeInvite, nudgingIds } from './nudge.ts'

/**
 * A pending challenge by default; the second argument overrides or adds fields.
 */
const invite = (id: number, more = {}) => ({
  id,
  status: 'pending',
  from: `P${id}`,
  game_id: 'lines',
  ...more,
})
let page: ReturnType<typeof openPage>
beforeEach(() => {
  // The imported modules live on between tests, so the session is ended first to let each one
  // start afresh.
  tellSessionEnded()
  page = openPage({ '/pending': { invites: [invite(1)] }, '/sent': { invites: [] } })
})
// Some tests switch to fake timers, which would otherwise carry over into the next one.
afterEach(() => vi.useRealTimers())
// They are in sight.
for (const one of own) one.follow()
const loadOwn = () => Promise.all(own.map(one => one.read()))
const inbox = () => inboxInvites.value.map(({ id }) => id)

// Each row gives a person, the answers that differ from the defaults, and the expected greeting.
// The challenge with status "odd" shows that an unfamiliar status still counts as a challenge.
it.each([
  ['a newcomer', {}, 'noGamesYet'],
  [
    'somebody whose challenge was declined',
    { '/sent': { invites: [invite(2, { status: 'declined' })] } },
    'caughtUp',
  ],
  ['somebody who has played', { '/me': { games_played: 3 } }, 'caughtUp'],
  ['somebody who is challenged', { '/pending': { invites: [invite(1, { status: 'odd' })] } }, 'inbox'],
  ['nobody knows whom', { '/me': refusal(500) }, 'failed'],
])('greets %s', async (_, answers, variant) => {
  // The inbox is emptied first and the row's answers are spread after it, so a row can put a
  // challenge back.
  Object.assign(page.answers, { '/pending': { invites: [] }, ...answers })
  // Before anything is read the greeting must not guess, not even for a newcomer.
  expect(heroVariant.value).toBe('loading')
  await loadOwn()
  expect([heroVariant.value, arenaGames.value]).toEqual([variant, []])
})

it('celebrates what was accepted, and leads there when the call to it gets lost', async () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<div id="confetti-container"></div>'
  const layer = document.body.firstElementChild!
  await loadOwn()
  page.answers['/accept'] = { match_id: 'm 1', game: 'snake' }
  // From here on the server lists no challenges, so the accepted one has to disappear from the
  // inbox.
  page.answers['/pending'] = {}
  const [row] = inboxInvites.value
  // Two presses at once on the same row; only one request may go out.
  await Promise.all([acceptInvite(row!), acceptInvite(row!)])
  expect(page.asked.filter(([what]) => what.endsWith('/1/accept'))).toHaveLength(1)
  // The confetti is up at once, while the address has not changed yet.
  expect([layer.childElementCount, location.href]).toEqual([24, ''])
  // Well past the 800 ms of cheering, so the page has changed and the confetti has been cleared.
  await vi.advanceTimersByTimeAsync(3000)
  expect([inbox(), layer.childElementCount, location.href]).toEqual([
    [],
    0,
    '/games/snake-arena/?match=m%201',
  ])
})

// After each kind of failure, the third value lists the ids still in the inbox: the challenge
// vanishes only when it is gone on the server.
it.each([
  ['gone', refusal(404), [], 'This challenge is no longer available'],
  ['refused', refusal(400, 'You are playing already.'), [1], 'You are playing already.'],
  ['unanswered', noAnswer(), [1], expect.stringContaining('No answer yet')],
])('does not take a challenge that is %s for accepted', async (_, failure, left, said) => {
  await loadOwn()
  page.answers['/accept'] = failure
  page.answers['/pending'] = { invites: left.map(id => invite(id)) }
  await acceptInvite(inboxInvites.value[0]!)
  await settle()
  expect([inbox(), page.toasts]).toEqual([left, [said]])
})

it('keeps a challenge whose refusal could not be told', async () => {
  await loadOwn()
  page.answers['/decline'] = refusal(500)
  await declineInvite(inboxInvites.value[0]!)
  expect([inbox(), page.toasts]).toEqual([[1], ['Could not decline the challenge']])
  // The second try succeeds and the server then lists nothing, so the row may go.
  page.answers['/decline'] = page.answers['/pending'] = {}
  await declineInvite(inboxInvites.value[0]!)
  expect(inbox()).toEqual([])
})

// A 429 and a 400 with the cooldown reason have to read the same to the person.
it.each([
  [{}, 'Nudge sent'],
  [refusal(429), 'Already nudged — try again later'],
  [refusal(400, { reason: 'nudge_cooldown' }), 'Already nudged — try again later'],
  [refusal(500), 'Could not send nudge'],
])('reminds once, and rests: %#', async (answer, said) => {
  vi.useFakeTimers()
  page.answers['/nudge'] = answer
  page.answers['/sent'] = { invites: [invite(7)] }
  await loadOwn()
  const row = arenaGames.value[0]!
  // The second nudge falls into the first one's run, so one toast is expected, not two.
  await Promise.all([nudgeInvite(row), nudgeInvite(row)])
  expect(page.toasts).toEqual([said])
  // The rest lasts exactly 3000 ms: at 2999 the id is still held, and one more millisecond frees
  // it, whatever the answer was.
  await vi.advanceTimersByTimeAsync(2999)
  expect(nudgingIds.has(7)).toBe(true)
  await vi.advanceTimersByTimeAsync(1)
  expect(nudgingIds.has(7)).toBe(false)
})
