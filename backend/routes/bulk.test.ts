import { beforeEach, expect, test } from 'vitest'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { newBackend } from '../testing.ts'

let its: Awaited<ReturnType<typeof newBackend>>
let as: string
beforeEach(async () => {
  its = await newBackend()
  as = await its.tokenOf('ana')
})

const ask = async (method: string, path: string, body?: unknown) => its.ask(method, path, body, { as })
const criteria = { min_age: 25, max_age: 35 }
const find = async (): Promise<DiscoveryUserCard[]> =>
  (await ask('POST', '/api/search/', criteria)).body.users
const talks = async () => (await ask('GET', '/api/messages/conversations')).body
const balance = async () => (await ask('GET', '/api/gifts/wallet')).body.balance_cents

test('a message reaches those whom the criteria find, each by name, and nobody twice', async () => {
  const before = (await talks()).length
  const send = () =>
    ask('POST', '/api/search/bulk-message', { message: 'Hi {name}!', search_criteria: criteria })
  const { recipients_count, fatigue_excluded_count, sent_profile_secure_ids } = (await send()).body
  expect(recipients_count).toBeGreaterThan(5)
  expect(fatigue_excluded_count).toBeGreaterThan(0)
  const written = (await find()).filter(card => sent_profile_secure_ids.includes(card.profile_secure_id))
  expect(written).toHaveLength(recipients_count)
  expect(written.every(card => card.has_conversation)).toBe(true)
  const all = await talks()
  expect(all).toHaveLength(before + recipients_count)
  expect(all[0].last_message_content).toContain(`Hi ${all[0].other_user_name}!`)
  expect((await send()).body.recipients_count).toBe(0)
})

test('gifts are paid for everybody who is reached, or nobody gets anything', async () => {
  const people = (await find()).filter(({ has_conversation }) => !has_conversation)
  const recipient_profile_secure_ids = people.map(card => card.profile_secure_id)
  const message = { message: 'Hi', recipient_profile_secure_ids }
  const coins = await balance()
  const refused = await ask('POST', '/api/search/bulk-message', { ...message, virtual_item_ids: [17] })
  expect([refused.status, refused.body.detail]).toEqual([400, expect.stringMatching(/^insufficient balance/)])
  expect(await balance()).toBe(coins)
  expect((await find()).filter(({ has_conversation }) => !has_conversation)).toHaveLength(people.length)
  const { body } = await ask('POST', '/api/search/bulk-message', { ...message, virtual_item_ids: [1] })
  expect(body.gifts_sent).toBe(1)
  expect(await balance()).toBe(coins - 100 * body.recipients_count)
})

test('invitations wait for their answers, and the day has an end', async () => {
  const schedule_data = {
    proposed_datetimes: [new Date(its.backend.world.now() + 86_400_000).toISOString()],
    locations: [{ name: 'Park', address: 'Park' }],
  }
  const send = (search_criteria: object) =>
    ask('POST', '/api/search/bulk-date-invitation', { schedule_data, search_criteria })
  const { body } = await send(criteria)
  expect(body.daily_limit_remaining).toBe(100 - body.recipients_count)
  const pending = (await ask('GET', '/api/schedule/pending-receiver-ids')).body
  expect(pending.user_ids).toEqual(pending.profile_secure_ids)
  for (const card of await find()) {
    expect(card.has_pending_invitation).toBe(true)
    expect(pending.user_ids).toContain(card.profile_secure_id)
  }
  expect((await send(criteria)).body.recipients_count).toBe(0)
  const past = { ...schedule_data, proposed_datetimes: ['2020-01-01T12:00:00.000Z'] }
  const late = { schedule_data: past, search_criteria: {} }
  expect((await ask('POST', '/api/search/bulk-date-invitation', late)).status).toBe(400)
  await its.ask('PATCH', '/local/people/ana', { gates: { can_schedule_date: false } })
  expect((await send({})).status).toBe(403)
})
