// @vitest-environment node
import { expect, test, vi } from 'vitest'
import { newBackend } from '../testing.ts'

const ROOT = '/api/games/findme/quick-match'

async function searchers() {
  const { ask, tokenOf } = await newBackend()
  // Turns off the stranger from the crowd, who would otherwise join a search after 12 seconds and
  // spoil the counts.
  await ask('PATCH', '/local/messages', { answers: false })
  const [ana, ben, cleo] = await Promise.all(['ana', 'ben', 'cleo'].map(tokenOf))
  const post = async (as: string | undefined, call: string, body: object = {}) =>
    (await ask('POST', `${ROOT}/${call}`, body, { as })).body
  return { ask, post, ana, ben, cleo }
}

test('two who want the same game meet, in the preferred one where several fit', async () => {
  const { post, ana, ben, cleo } = await searchers()
  await post(ana, 'enqueue', { game_ids: ['racer', 'lines'], preferred_game_id: 'lines' })
  expect(await post(cleo, 'enqueue', { game_id: 'snake' })).toEqual({ status: 'searching' })
  // Racer comes first in both lists, but Ana's preference decides for lines, though Ben names
  // none.
  const match = await post(ben, 'enqueue', { game_ids: ['racer', 'lines'] })
  expect(match).toMatchObject({ status: 'matched', game: 'lines', opponent: { nick_name: 'Ana' } })
  // Cleo still waits; the two are out of every queue.
  expect(await post(ana, 'heartbeat')).toMatchObject({ status: 'expired', counts: { snake: 1 }, total: 1 })
})

test('a search widens, shrinks, and lapses after 45 seconds of silence', async () => {
  // On a busy machine the calls themselves take seconds.
  vi.useFakeTimers({ toFake: ['Date'] })
  const { ask, post, ana, ben } = await searchers()
  await post(ana, 'enqueue', { game_ids: ['racer'] })
  // Adds to the first search instead of replacing it; after the cancel, racer and lines remain.
  await post(ana, 'enqueue', { game_ids: ['lines', 'snake'] })
  await post(ana, 'cancel', { game_ids: ['snake'] })
  await ask('POST', '/local/clock', { ahead_ms: 44_000 })
  // 44 seconds are within the limit, and this heartbeat starts the silence anew. Ana's own search
  // is not in her total.
  expect(await post(ana, 'heartbeat')).toMatchObject({ status: 'searching', waiting_seconds: 44, total: 0 })
  // One searcher in two games counts once in each, but only once in the total.
  expect(await post(ben, 'heartbeat')).toMatchObject({ counts: { racer: 1, lines: 1 }, total: 1 })
  // Now 46 seconds have passed since that heartbeat, one more than allowed.
  await ask('POST', '/local/clock', { ahead_ms: 46_000 })
  expect(await post(ana, 'heartbeat')).toMatchObject({ status: 'expired' })
  expect(await post(ben, 'heartbeat')).toMatchObject({ total: 0 })
})
