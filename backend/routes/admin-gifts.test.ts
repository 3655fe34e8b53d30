/*
 * Takes one gift through the console's edit and delete routes on a new backend, then checks from a
 * member's side what the shop and the gift history show. The two proof steps run first, because
 * each edit carries the x-mfa-session header that the second step returns. The last part tries
 * prices that are refused and adds one gift that is accepted.
 */
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

test('a gift that administrators change or take out stays what it was for those who have it', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const [olga, ana] = [await tokenOf('olga'), await tokenOf('ana')]
  const { mfa_token } = (
    await ask('POST', '/api/admin/mfa/verify-password', { password: 'lumora-demo' }, { as: olga })
  ).body
  const proof = await ask(
    'POST',
    '/api/admin/mfa/verify-totp',
    { mfa_token, totp_code: '123456' },
    { as: olga },
  )
  const headers = { 'x-mfa-session': proof.body.mfa_session_token }
  const edit = (method: string, path = '', body?: object) =>
    ask(method, `/api/admin/gifts/items${path}`, body, { as: olga, headers })
  const get = async (path: string) => (await ask('GET', `/api/gifts/${path}`, undefined, { as: ana })).body
  const names = async () => (await get('catalog')).map(({ name }: { name: string }) => name)

  const rose = (await get('catalog')).find(({ name }: { name: string }) => name === 'Rose')
  expect((await edit('PATCH', `/${rose.id}`, { name: 'Red Rose', price_cents: 20_000 })).status).toBe(200)
  expect(await names()).toContain('Red Rose')
  // The row is matched by its values, so the check doesn't depend on field names.
  expect((await get('history')).received.map((gift: object) => Object.values(gift))).toContainEqual(
    expect.arrayContaining(['Rose', 200]),
  )

  await edit('DELETE', `/${rose.id}`)
  expect(await names()).not.toContain('Red Rose')
  const to = backend.world.find({ nickname: 'ben' })!.profile_secure_id
  const give = (path: string) =>
    ask('POST', `/api/gifts/${path}`, { receiver_profile_secure_id: to, item_id: rose.id }, { as: ana })
  // Sending straight from the shop fails once the gift is withdrawn.
  expect((await give('send')).status).toBe(404)
  // Ana has bought some.
  expect((await give('send-from-inventory')).status).toBe(200)

  // Zero, negative and fractional prices are each refused.
  for (const price_cents of [0, -99, 0.5])
    expect((await edit('POST', '', { emoji: '🧁', name: 'Cupcake', price_cents })).status).toBe(422)
  await edit('POST', '', { emoji: '🧁', name: 'Cupcake', price_cents: 250 })
  // Added without a sort_order, the new gift doesn't push Flower from first place.
  expect((await names())[0]).toBe('Flower')
  expect(await names()).toContain('Cupcake')
})
