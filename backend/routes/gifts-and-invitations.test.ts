// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

test('a gift moves coins once and earns half of them as points; a refused one moves nothing', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const [as, ben] = [await tokenOf('ana'), await tokenOf('ben')]
  const { profile_secure_id } = backend.world.find({ nickname: 'ben' })!
  const points = async () =>
    (await ask('GET', '/api/gifts/wallet', undefined, { as: ben })).body.points_balance
  const before = await points()
  const send = (item_id: number, receiver_profile_secure_id = profile_secure_id, client_id?: string) =>
    ask('POST', '/api/gifts/send', { receiver_profile_secure_id, item_id, client_id }, { as })

  const paid = { item_name: 'Strawberry', sender_balance_cents: 11_650 }
  const { body: first } = await send(4, profile_secure_id, 'c1')
  expect(first).toMatchObject(paid)
  expect((await send(4, profile_secure_id, 'c1')).body).toEqual(first)
  expect(await points()).toBe(before + 175)
  const refused = await Promise.all([send(17), send(99), send(1, 'nobody')])
  expect(refused.map(({ status }) => status)).toEqual([400, 404, 404])
  expect((await ask('GET', '/api/gifts/wallet', undefined, { as })).body.balance_formatted).toBe('$116.50')
})

test('somebody is asked on a date once at a time, and sees who asks', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const [as, ben] = [await tokenOf('ana'), await tokenOf('ben')]
  const request = {
    receiver_id: backend.world.find({ nickname: 'ben' })!.user_id,
    proposed_datetimes: [new Date(Date.now() + 86_400_000).toISOString()],
    locations: [{ name: 'The Green Kettle', address: 'Bleecker Street' }],
    message: null,
  }
  const invite = (more: object = {}) =>
    ask('POST', '/api/schedule/invitations', { ...request, ...more }, { as })
  expect((await invite({ proposed_datetimes: ['2020-01-01T10:00:00Z'] })).status).toBe(400)
  expect((await invite()).status).toBe(200)
  expect((await invite()).body.detail).toBe('You already have a pending invitation to this person.')
  const received = (await ask('GET', '/api/schedule/invitations/received', undefined, { as: ben })).body
  expect(received).toMatchObject([
    { sender_nickname: 'Ana', status: 'Pending', locations: request.locations },
  ])

  // The chats send no zone. Whatever it is here, ten hours behind Greenwich this time is still to come.
  const time = new Date(backend.world.now() - 9 * 3_600_000).toISOString().slice(0, 16)
  expect((await invite({ receiver_id: 105, proposed_datetimes: [time] })).status).toBe(200)
})
