// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

test('what is bought, given, earned and cashed out stands in one book', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const [as, ben] = [await tokenOf('ana'), await tokenOf('ben')]
  const to = backend.world.find({ nickname: 'ben' })!
  const get = async (path: string, who = as) =>
    (await ask('GET', `/api/gifts/${path}`, undefined, { as: who })).body
  const post = (path: string, body: object, who = as) => ask('POST', `/api/gifts/${path}`, body, { as: who })
  const give = { receiver_profile_secure_id: to.profile_secure_id, item_id: 14 }

  expect((await post('send-from-inventory', give)).status).toBe(404)
  await post('buy', { item_id: 14 })
  expect(await get('inventory')).toContainEqual(
    expect.objectContaining({ item_name: 'Crown', item_emoji: '👑', quantity: 1 }),
  )
  const { gift_transaction_id: id, sender_balance_cents } = (await post('send-from-inventory', give)).body
  expect([sender_balance_cents, (await get('inventory')).length]).toEqual([7000, 2])

  // Only whom it is for can open it, and its time stays.
  expect(await get('unopened-count', ben)).toEqual({ unopened_count: 1 })
  expect((await post(`${id}/open`, {})).status).toBe(404)
  const { opened_at } = (await post(`${id}/open`, {}, ben)).body
  expect((await post('open-bulk', { gift_transaction_ids: [id] }, ben)).body[0].opened_at).toBe(opened_at)
  expect(await get('unopened-count', ben)).toEqual({ unopened_count: 0 })
  expect((await get('history', ben)).received[0]).toMatchObject({
    counterparty_name: 'Ana',
    status: 'accepted',
  })

  const cash = (points_requested: number) => post('wallet/cashout', { points_requested }, ben)
  expect((await cash(2951)).status).toBe(400)
  expect((await cash(2000)).body).toMatchObject({ status: 'paid', payout_formatted: '$20.00' })
  const rows = (await get('wallet/transactions', ben)).slice(0, 2)
  expect(rows).toMatchObject([
    { type: 'cash_out', is_credit: false, amount_display: '2,000 pts', balance_after_display: '950 pts' },
    { type: 'gift_received', is_credit: true, balance_after_display: '2,950 pts', counterparty_name: 'Ana' },
  ])
})

test('no money goes out above the yearly limit without tax information', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  backend.world.find({ nickname: 'ben' })!.wallet.points_balance = 90_000
  const cash = async () =>
    ask('POST', '/api/gifts/wallet/cashout', { points_requested: 40_000 }, { as: await tokenOf('ben') })
  // So much waits for somebody to look at it.
  expect((await cash()).body.status).toBe('pending')
  backend.world.moveClock(4 * 86_400_000)
  const refused = await cash()
  expect([refused.status, refused.body.detail.reason]).toEqual([403, 'tax_verification_required'])
})
