import { expect, test } from 'vitest'
import { noteCall } from '../service/call-history.ts'
import { newBackend } from '../testing.ts'

test('a suspicious message is pointed out to whom it is for, as long as they want that', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const [ana, ben] = [await tokenOf('ana'), await tokenOf('ben')]
  const told: unknown[] = []
  const { emit } = backend.world
  backend.world.emit = (to, event, payload) => {
    if (event === 'message_safety_alert') told.push([to.nickname, payload])
    emit.call(backend.world, to, event, payload)
  }
  const write = (content: string) =>
    ask('POST', '/api/messages/send', { recipient_id: 101, content, message_type: 'text' }, { as: ben })
  await write('Good morning')
  const risky = (await write('Text me on Telegram')).body
  const alert = { message_id: risky.id, detection_category: 'contact_redirect', sender_id: 102 }
  expect(told).toMatchObject([['ana', alert]])
  const alerts = async (query = '') =>
    (await ask('GET', `/api/messages/safety-alerts/102${query}`, undefined, { as: ana })).body
  expect(await alerts()).toMatchObject([alert])
  expect(await alerts(`?dismissed_ids=7,${risky.id}`)).toEqual([])

  const off = { ai_moderation_enabled: false }
  await ask('PUT', '/api/messages/moderation-settings', off, { as: ana })
  expect((await ask('GET', '/api/messages/moderation-settings', undefined, { as: ana })).body).toEqual(off)
  await write('Telegram, please')
  expect(told).toHaveLength(1)
})

test('both see a call in their history, and in the conversation; a refusal is the caller’s alone', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const { world } = backend
  const [ana, ben] = ['ana', 'ben'].map(nickname => world.find({ nickname })!) as [never, never]
  const call = { caller: ben, callee: ana, type: 'video', at: world.now(), duration: 0 } as const
  noteCall(world, { ...call, status: 'missed' })
  noteCall(world, { ...call, status: 'gift_required' })
  const history = async (nickname: string) => {
    const as = await tokenOf(nickname)
    const { body } = await ask('GET', '/api/messages/call-history?limit=2', undefined, { as })
    return body.map((entry: Record<string, string>) => `${entry.call_direction} ${entry.status}`)
  }
  expect((await history('ana'))[0]).toBe('incoming missed')
  expect(await history('ben')).toEqual(['outgoing gift_required', 'outgoing missed'])

  const as = await tokenOf('ana')
  const list = async () => (await ask('GET', '/api/messages/conversations', undefined, { as })).body
  expect((await list())[0]).toMatchObject({
    other_user_name: 'Ben',
    last_message_content: '📹 No answer 📵',
    unread_count: 1,
  })
  const { profile_secure_id } = world.find({ nickname: 'ben' })!
  await ask('POST', '/api/block', { profile_secure_id, reason: 'Other' }, { as })
  expect((await list())[0].other_user_name).not.toBe('Ben')
  expect(await history('ana')).not.toContain('incoming completed')
})
