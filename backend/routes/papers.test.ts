// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

const form = {
  legal_first_name: 'Ana',
  legal_last_name: 'Reyes',
  tax_id_type: 'ssn',
  address_line1: '1 Bleecker Street',
  address_line2: '',
  city: 'New York',
  state: 'ny',
  zip_code: '10012',
  is_us_person: true,
  certify: true,
}

test('a W-9 is checked for a while; a corrected one counts in place of the first', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const as = await tokenOf('ana')
  const status = async () => (await ask('GET', '/api/tax/status', undefined, { as })).body.tax_profile_status
  const send = (tax_id: string) => ask('POST', '/api/tax/w9', { ...form, tax_id }, { as })
  expect((await send('12-34')).status).toBe(400)
  expect(await status()).toBe('not_started')
  await send('000-45-6789')
  expect(await status()).toBe('pending')
  backend.world.moveClock(31_000)
  await expect.poll(status).toBe('failed')

  await send('000456789')
  await send('12-3456789')
  backend.world.moveClock(31_000)
  await expect.poll(status).toBe('verified')
})

test('whoever is away finds one notice for several messages, which goes with reading them', async () => {
  const { ask, tokenOf } = await newBackend()
  const [as, ben] = [await tokenOf('ana'), await tokenOf('ben')]
  const notices = async () => (await ask('GET', '/api/notifications', undefined, { as })).body.notifications
  for (const content of ['Soup?', 'At seven?'])
    await ask('POST', '/api/messages/send', { recipient_id: 101, content, message_type: 'text' }, { as: ben })
  const [first, second] = await notices()
  expect(first).toMatchObject({ type: 'new_message', body: 'At seven?', unread_count: 2, resource_id: 102 })
  expect(second.type).toBe('user_liked_you')
  await ask('POST', '/api/messages/mark-read-conversation/102', {}, { as })
  expect((await notices())[0].is_read).toBe(true)
})

test('only administrators see how safe the system is', async () => {
  const { ask, tokenOf } = await newBackend()
  const read = async (path: string, nickname: string) =>
    ask('GET', `/api/admin/security/${path}`, undefined, { as: await tokenOf(nickname) })
  expect((await read('posture', 'ana')).status).toBe(403)
  const { body: posture } = await read('posture', 'olga')
  const { items } = (await read('scans?days=30&page=1&page_size=50', 'olga')).body
  expect(items[0]).not.toHaveProperty('findings')
  const { body: scan } = await read(`scans/${items[1].scan_id}`, 'olga')
  expect(scan).toEqual(posture.categories[1])
  expect((await read('scans/0', 'olga')).status).toBe(404)
})
