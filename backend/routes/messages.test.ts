// @vitest-environment node
import { beforeEach, expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

/**
 * Must match the ids the sample people have in a new backend; the requests address people by these
 * numbers.
 */
const IDS = { ana: 101, ben: 102, cleo: 103, nina: 105 }
type Name = keyof typeof IDS

let service: Awaited<ReturnType<typeof newBackend>>
/**
 * Holds promises rather than tokens, so that calls made at the same time share one sign-in.
 */
let tokens: Map<Name, Promise<string>>
// Tokens belong to one backend, so both are renewed together. Answers are switched off because a
// reply from somebody without a window would upset the counts and the order of messages.
beforeEach(async () => {
  service = await newBackend()
  tokens = new Map()
  await service.ask('PATCH', '/local/messages', { answers: false })
})
/**
 * The promise is stored before it is awaited: the three simultaneous calls for cleo in the first
 * test find the same one.
 */
async function as(who: Name, method: string, path: string, body?: unknown) {
  const token = tokens.get(who) ?? service.tokenOf(who)
  tokens.set(who, token)
  return service.ask(method, `/api/messages/${path}`, body, { as: await token })
}
const write = (from: Name, to: Name, content: string, more: object = {}) =>
  as(from, 'POST', 'send', { recipient_id: IDS[to], content, message_type: 'text', ...more })
/**
 * The `x` fills the last part of the longer path, which the route does not read.
 */
const thread = (who: Name, other: Name, page = 'limit=30&offset=0') =>
  as(who, 'GET', `conversation/${IDS[other]}/x?${page}`)
/**
 * Moves the backend's clock instead of waiting.
 */
const later = (ms: number) => service.ask('POST', '/local/clock', { ahead_ms: ms })

test('a message that is sent twice is one message, and nobody else reads it', async () => {
  const first = await write('ana', 'ben', 'Hello', { client_id: 'a' })
  expect((await write('ana', 'ben', 'Hello', { client_id: 'a' })).body).toEqual(first.body)
  const { body } = await thread('ben', 'ana', 'limit=2&offset=0')
  expect(body.map((message: { content: string }) => message.content).at(-1)).toBe('Hello')
  // With two messages on the page, index 1 is the newest one. This relies on ana and ben having
  // written before. The sender's `client_id` must not reach the recipient.
  expect(body[1]).not.toHaveProperty('client_id')
  const { id } = first.body
  const strangers = await Promise.all([
    as('cleo', 'POST', `${id}/reactions`, { emoji: '🔥' }),
    as('cleo', 'GET', `file/${id}`),
    as('cleo', 'DELETE', `delete/${id}`),
    as('ben', 'DELETE', `delete/${id}`),
  ])
  // Cleo is told the message does not exist. Ben can see it, so his attempt to delete it gets a
  // 403 instead.
  expect(strangers.map(({ status }) => status)).toEqual([404, 404, 404, 403])
  expect((await thread('ana', 'nina')).status).toBe(404)
})

test('nobody reads others by an answer to them, and no words come by a reaction or after a block', async () => {
  const { id } = (await write('ana', 'ben', 'Only for Ben')).body
  expect((await write('ben', 'ana', 'Yes', { reply_to_id: id })).body.reply_data.content).toBe('Only for Ben')
  // Cleo's message still goes out; only the quotation is withheld, as the message she points to is
  // between two others.
  expect((await write('cleo', 'nina', 'Look', { reply_to_id: id })).body.reply_data).toBeNull()

  const react = async (emoji: string) => (await as('ben', 'POST', `${id}/reactions`, { emoji })).status
  // Words are refused, yet one emoji may consist of several code points: the astronaut has four,
  // the red heart two. A check on length would not do.
  expect([await react('Call me'), await react('👩🏽‍🚀'), await react('❤️')]).toEqual([422, 200, 200])
  const { profile_secure_id } = service.backend.world.find({ nickname: 'ben' })!
  const block = { profile_secure_id, reason: 'Other' }
  // Blocking lies outside `/api/messages/`, so `as` cannot send it. Ana's token is there because
  // she wrote first.
  await service.ask('POST', '/api/block', block, { as: await tokens.get('ana')! })
  expect(await react('🔥')).toBe(404)
})

test('pages count from the newest message and are told oldest first', async () => {
  // Sent one after another, since the order is what the test is about.
  for (const text of ['1', '2', '3', '4', '5']) await write('ben', 'cleo', text)
  const page = async (offset: number) =>
    (await thread('cleo', 'ben', `limit=2&offset=${offset}`)).body.map(
      ({ content }: { content: string }) => content,
    )
  // The lone "1" at offset 4 shows that these two had no earlier messages. Past the beginning
  // comes an empty page, not an error.
  expect([await page(0), await page(2), await page(4), await page(6)]).toEqual([
    ['4', '5'],
    ['2', '3'],
    ['1'],
    [],
  ])
})

test('a picture to be looked at once is read by the look, and gone half a minute later', async () => {
  const form = new FormData()
  // The content of this file, "picture", is what ben must get back below.
  form.set('file', new File(['picture'], 'sea.jpg', { type: 'image/jpeg' }))
  for (const [name, value] of Object.entries({
    recipient_id: '102',
    message_type: 'file',
    is_self_destruct: 'true',
    client_id: 'sea',
  }))
    form.set(name, value)
  const authorization = `Bearer ${await service.tokenOf('ana')}`
  const send = async () => {
    // No content type is set: `Request` derives it from the form, together with the boundary that
    // separates the fields.
    const request = { method: 'POST', body: form, headers: { authorization } }
    const reply = await service.backend.fetch(
      new Request('http://site.localhost/api/messages/upload-file', request),
    )
    return ((await reply.json()) as { message_id: number }).message_id
  }
  const message_id = await send()
  // After a lost answer it comes once more.
  expect(await send()).toBe(message_id)
  const status = async () => (await thread('ana', 'ben', 'limit=1&offset=0')).body[0].status
  await as('ben', 'POST', `mark-read-conversation/${IDS.ana}`, {})
  // Reading the whole conversation leaves the picture at "sent"; only naming its id marks it as
  // read.
  expect(await status()).toBe('sent')
  await as('ben', 'POST', 'mark-read', { message_ids: [message_id] })
  // The entries are awaited in order. Ben can still fetch the picture after the look, as the half
  // minute has not passed.
  expect([await status(), (await as('ben', 'GET', `file/${message_id}`)).body]).toEqual(['read', 'picture'])
  await later(30_000)
  expect((await as('ben', 'GET', `file/${message_id}`)).status).toBe(404)
})

test('somebody without a window answers once to several messages; a scheduled text goes at its time', async () => {
  await service.ask('PATCH', '/local/messages', { answers: true })
  const texts = async () => (await service.ask('GET', '/local/messages?of=ana&with=cleo')).body as string[]
  const before = (await texts()).length
  await write('ana', 'cleo', 'One')
  await write('ana', 'cleo', 'Two')
  await later(5000)
  // Two messages and a single answer to both make three.
  expect((await texts()).length).toBe(before + 3)

  // Counted from the backend's clock, which is five seconds ahead of the real one by now.
  const scheduled_at = new Date(service.backend.world.now() + 600_000).toISOString()
  const wish = { recipient_id: IDS.cleo, content: 'Later', message_type: 'text', scheduled_at }
  await as('ana', 'POST', 'schedule', wish)
  const dropped = (await as('ana', 'POST', 'schedule', { ...wish, content: 'Never' })).body
    .scheduled_message_id
  expect((await as('cleo', 'DELETE', `scheduled/${dropped}`)).status).toBe(404)
  await as('ana', 'DELETE', `scheduled/${dropped}`)
  await later(600_000)
  // An exact list: the scheduled text has arrived, and the one that was called off has not.
  expect((await texts()).slice(before + 3)).toEqual(['Later'])
})
