// @vitest-environment node
import { expect, test } from 'vitest'
import { markVerified } from '../service/tax-review.ts'
import { newBackend } from '../testing.ts'

/**
 * Complete but for tax_id, which the tests add. Keys written after the spread replace these.
 */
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
  // Two bad numbers, two outcomes: 12-34 is refused at once and leaves the status as it was, while
  // 000-45-6789 is accepted and fails only when it is checked.
  expect((await send('12-34')).status).toBe(400)
  expect(await status()).toBe('not_started')
  await send('000-45-6789')
  expect(await status()).toBe('pending')
  // The check is due within 31 seconds of the world's own clock. The status is polled, as the
  // result need not be there the moment the clock has moved.
  backend.world.moveClock(31_000)
  await expect.poll(status).toBe('failed')

  // The first of these would fail, as above, but the second arrives before the clock moves, and
  // the outcome is that of the second.
  await send('000456789')
  await send('12-3456789')
  backend.world.moveClock(31_000)
  await expect.poll(status).toBe('verified')
})

test('an administrator’s word on a W-9 holds, and its export bears what people call themselves', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const [as, olga] = [await tokenOf('ana'), await tokenOf('olga')]
  await ask(
    'POST',
    '/api/tax/w9',
    { ...form, legal_first_name: '=1+1', legal_last_name: '"x",', tax_id: '000456789' },
    { as },
  )
  // The number sent is one that fails its check. The decision falls while that check is still due,
  // so the 31 seconds after it would end in "failed" if the check overruled the administrator.
  markVerified(
    backend.world,
    backend.world.find({ nickname: 'olga' })!,
    backend.world.find({ nickname: 'ana' }),
  )
  backend.world.moveClock(31_000)
  expect((await ask('GET', '/api/tax/status', undefined, { as })).body.tax_profile_status).toBe('verified')
  const year = new Date(backend.world.now()).getFullYear()
  const read = async (path: string) =>
    (await ask('GET', `/api/admin/tax/${path}`, undefined, { as: olga })).body
  const verified = await read(`profiles?year=${year}&verification_status=verified`)
  // The list names her by nickname, not by the legal name sent above, and gives the last four
  // digits; the next line searches the whole answer for the full number.
  expect(verified[0]).toMatchObject({ nickname: 'Ana', tax_id_type: 'ssn', tax_id_last4: '6789' })
  expect(JSON.stringify(verified)).not.toContain('000456789')
  // The two legal names are joined by a space. The apostrophe in front keeps a spreadsheet from
  // taking the cell for a formula, and the quotation marks inside are doubled, as CSV asks.
  expect(await read(`export/${year - 1}`)).toContain(`\r\n101,"'=1+1 ""x"",","ssn","6789",`)
})

test('whoever is away finds one notice for several messages, which goes with reading them', async () => {
  const { ask, tokenOf } = await newBackend()
  const [as, ben] = [await tokenOf('ana'), await tokenOf('ben')]
  const notices = async () => (await ask('GET', '/api/notifications', undefined, { as })).body.notifications
  for (const content of ['Soup?', 'At seven?'])
    await ask('POST', '/api/messages/send', { recipient_id: 101, content, message_type: 'text' }, { as: ben })
  // 102 is Ben. His two messages, sent one after the other, share the newest notice, which quotes
  // the later one; the next notice is already about something else.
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
  // Before any new scan, the list and the categories run in the same order, so index 1 means the
  // same scan in both.
  expect(scan).toEqual(posture.categories[1])
  expect((await read('scans/0', 'olga')).status).toBe(404)
})

test('a new scan finds less where something was mended meanwhile', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const as = await tokenOf('olga')
  const posture = async () => (await ask('GET', '/api/admin/security/posture', undefined, { as })).body
  const before = await posture()
  await ask('POST', '/api/admin/security/scans/trigger', undefined, { as })
  await ask('POST', '/api/admin/security/scans/trigger', undefined, { as })
  backend.world.moveClock(60_000)
  const after = await posture()
  expect(after.posture_score).toBeGreaterThan(before.posture_score)
  // The posture has no more categories than before, while the list of scans holds two for each of
  // them.
  expect(after.categories).toHaveLength(before.categories.length)
  const { items } = (await ask('GET', '/api/admin/security/scans?days=1', undefined, { as })).body
  expect(items).toHaveLength(2 * after.categories.length)
})
