// @vitest-environment node
import { expect, test } from 'vitest'
import type { LiveSession } from '#core/records/live.ts'
import { plain } from '../service/live/samples.ts'
import { newBackend } from '../testing.ts'

const AT = '/api/live/sessions'
const wish = { ...plain, title: '  Soup  ', format: 'solo' }

test('going live, being found, and the end', async () => {
  const { ask, tokenOf } = await newBackend()
  const [ana, ben, nina] = await Promise.all(['ana', 'ben', 'nina'].map(tokenOf))
  expect((await ask('POST', AT, wish, { as: nina })).body.detail).toEqual({
    error: 'feature_gate_blocked',
    gate: 'go_live',
  })
  expect((await ask('GET', `${AT}/host/active`, undefined, { as: ana })).body).toBeNull()
  const live: LiveSession = (await ask('POST', AT, wish, { as: ana })).body
  expect(live).toMatchObject({ title: 'Soup', format: 'solo', status: 'live', host_nickname: 'Ana' })
  const again = await ask('POST', AT, wish, { as: ana })
  expect([again.status, again.body.detail]).toEqual([409, expect.stringContaining('already have an active')])

  const list = (query: string) => ask('GET', `${AT}/active${query}`, undefined, { as: ben })
  const { sessions, total_count } = (await list('?skip=0&limit=20')).body
  expect(sessions[0].live_session_id).toBe(live.live_session_id)
  expect(total_count).toBe(sessions.length)
  expect((await list('?skip=1&limit=1')).body.sessions).toEqual([sessions[1]])

  const at = `${AT}/${live.live_session_id}`
  expect((await ask('PATCH', `${at}/pause`, {}, { as: ben })).status).toBe(403)
  expect((await ask('PATCH', `${at}/pause`, {}, { as: ana })).body.status).toBe('paused')
  // The answer to the first one may have been lost.
  for (const _ of [1, 2]) expect((await ask('PATCH', `${at}/end`, {}, { as: ana })).status).toBe(200)
  expect((await ask('GET', at, undefined, { as: ben })).status).toBe(404)
  expect((await ask('GET', `${at}/summary`, undefined, { as: ana })).body.format).toBe('solo')
  expect((await ask('GET', `${at}/summary`, undefined, { as: ben })).status).toBe(403)
})

test('a private session opens with its link only', async () => {
  const { ask, tokenOf } = await newBackend()
  const [ana, ben] = await Promise.all(['ana', 'ben'].map(tokenOf))
  const live = (await ask('POST', AT, { ...wish, audience_type: 'private' }, { as: ana })).body
  const at = `${AT}/${live.live_session_id}`
  const seen = async () => (await ask('GET', at, undefined, { as: ben })).status
  const redeem = (token: string) => ask('POST', `${at}/redeem-link`, { token }, { as: ben })
  expect(await seen()).toBe(404)
  expect((await ask('POST', `${at}/rtc-token`, undefined, { as: ben })).status).toBe(403)
  expect((await ask('POST', `${at}/share-link`, {}, { as: ben })).status).toBe(403)

  const old = (await ask('POST', `${at}/share-link`, {}, { as: ana })).body.token
  const { token } = (await ask('POST', `${at}/share-link/reset`, {}, { as: ana })).body
  expect((await redeem(old)).status).toBe(403)
  expect((await redeem(token)).body).toEqual({ status: 'ok' })
  expect(await seen()).toBe(200)
  await ask('PATCH', `${at}/end`, {}, { as: ana })
  expect((await redeem(token)).body).toEqual({ status: 'ended' })
})

test('a request for the spotlight is paid once, and given back when nothing came of it', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const ben = await tokenOf('ben')
  const { wallet } = backend.world.find({ nickname: 'ben' })!
  const coins = wallet.balance_cents
  await ask('POST', '/local/live/session', { host: 'ana' })
  await ask('POST', '/local/live/send', { as: 'ben', host: 'ana', event: 'live:join' })
  const { live_session_id: id } = (await ask('GET', `${AT}/active`, undefined, { as: ben })).body.sessions[0]
  const request = { content: 'Sing it again', client_id: 'v1' }
  const first = await ask('POST', `${AT}/${id}/vip-requests`, request, { as: ben })
  expect((await ask('POST', `${AT}/${id}/vip-requests`, request, { as: ben })).body).toEqual(first.body)
  expect(wallet.balance_cents).toBe(coins - 500)
  const end = () => ask('PATCH', `${AT}/${id}/end`, {}, { as: ana })
  const ana = await tokenOf('ana')
  await end()
  expect(wallet.balance_cents).toBe(coins)
})
