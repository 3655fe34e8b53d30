/*
 * Serves the chat between two people: lists and pages of messages, sending, files, reading,
 * reactions, scheduled texts and presence. Texts and files both pass through `send`, which checks
 * the sender's right, stores the message and then sets off warning, notice and answer. Storage and
 * its rules lie in the services; the handlers check the input and turn ids into people, mostly
 * through `partner`. The `/local` routes at the end read conversations, change the chat rules and
 * fill in long talks.
 */
import { previewTextForMessage } from '#core/chat/preview.ts'
import type { ChatMessageType } from '#core/records/chat.ts'
import { refuse, routes } from '../kit.ts'
import { longTalk } from '../people/long-talk.ts'
import { sentFile } from '../sent-file.ts'
import { presenceOf } from '../service/activity.ts'
import { isBlocked } from '../service/blocks.ts'
import { needGate } from '../service/gates.ts'
import {
  chatRules,
  conversationsOf,
  type EchoTime,
  findShared,
  messagesOf,
  react,
  read,
  replyOf,
  talkOf,
  unsend,
  viewOf,
  type Written,
  write,
} from '../service/messages.ts'
import { notifyOfMessage } from '../service/notices.ts'
import { needWelcome } from '../service/privacy.ts'
import { riskIn } from '../service/risk.ts'
import { warn } from '../service/safety-alerts.ts'
import { callOff, schedule, scheduledFor } from '../service/scheduled-messages.ts'
import { answerLater } from '../service/small-talk.ts'
import type { Person, World } from '../world.ts'

/**
 * The kinds that the send route takes. Voice messages and files are not among them: the upload
 * route sets those types itself.
 */
const KINDS: ChatMessageType[] = ['text', 'location', 'gif', 'sticker']
const LONGEST = 4000
/**
 * 25 MiB, or 26,214,400 bytes; a file of exactly this size still passes.
 */
const LARGEST = 25 * 1024 * 1024
const ECHOES: EchoTime[] = ['before', 'after', 'never']

/**
 * An unknown id, one's own id and a block give the same 404, so the caller cannot tell a block
 * from a missing person. Ids arrive as numbers or as text from paths and forms, hence `Number`.
 */
function partner(world: World, me: Person, id: unknown): Person {
  const other = world.find({ user_id: Number(id) })
  if (!other || other === me || isBlocked(world, me, other))
    throw refuse(404, 'This person is no longer here.')
  return other
}

/** Who may not begin a conversation may go on with one. */
function send(world: World, me: Person, to: Person, written: Written) {
  // The gate is asked only while the two have no messages; the recipient's privacy is asked each
  // time.
  if (!talkOf(world, me, to).length) needGate(me, 'message')
  needWelcome(world, me, to)
  // A repeated `client_id` makes `write` give back the earlier message and the list does not grow.
  // Comparing the count keeps a retry from warning, notifying and being answered a second time.
  const count = messagesOf(world).length
  // A missing type counts as text. Other kinds, such as files, are not searched for risks.
  const isRisky = (written.type ?? 'text') === 'text' && !!riskIn(written.content)
  // The flag comes after the spread, so nothing in `written` can override it.
  const message = write(world, me, to, { ...written, risk_flag: isRisky })
  if (messagesOf(world).length > count) {
    warn(world, message)
    // The preview is made from the recipient's view of the message, since the notice goes to them.
    notifyOfMessage(world, me, to, previewTextForMessage(viewOf(world, message, to)))
    answerLater(world, message)
  }
  return replyOf(world, message)
}

export default routes(on => {
  on.get('/api/messages/conversations', ({ world, me }) => conversationsOf(world, me))

  // Both paths share one handler, which does not use `:id`.
  for (const path of ['/api/messages/conversation/:user/', '/api/messages/conversation/:user/:id'])
    on.get(
      path,
      ({ world, me, params, query }) => {
        const talk = talkOf(world, me, partner(world, me, params.user))
        if (!talk.length) throw refuse(404, 'There are no messages yet')
        // Counted back from the newest. Of five messages, offset 2 and limit 2 give an end of 3,
        // so the slice from 1 to 3 holds the second and third. At offset 6 the end is -1; without
        // the clamp to 0, `slice` would count from the back and return messages instead of an
        // empty page.
        const end = talk.length - Number(query.offset ?? 0)
        const page = talk.slice(Math.max(0, end - Number(query.limit ?? 30)), Math.max(0, end))
        return page.map(message => viewOf(world, message, me))
      },
      { query: ['limit', 'offset'] },
    )

  on.post(
    '/api/messages/send',
    {
      recipient_id: 'number',
      content: 'text',
      message_type: 'text',
      client_id: 'text?',
      reply_to_id: 'number?',
    },
    ({ world, me, body }) => {
      // `written` keeps the content, `client_id` and `reply_to_id`; the other two go to `send` in
      // checked form.
      const { recipient_id, message_type, ...written } = body
      const type = KINDS.find(kind => kind === message_type)
      if (!type) throw refuse(422, 'No such kind of message')
      // Trimming serves only the test for emptiness: the text is stored with its spaces. Length is
      // counted in UTF-16 units, so many an emoji takes two or more.
      if (!body.content.trim() || body.content.length > LONGEST)
        throw refuse(422, 'Write 1 to 4000 characters.')
      return send(world, me, partner(world, me, recipient_id), { ...written, type })
    },
  )

  on.post(
    '/api/messages/upload-file',
    {
      recipient_id: 'text',
      file: 'file',
      message_type: 'text?',
      duration_seconds: 'text?',
      is_self_destruct: 'text?',
      client_id: 'text?',
    },
    ({ world, me, body: { file, ...body } }) => {
      // Form fields are text, which is why the flag below is compared with 'true'. Without a
      // `message_type` the upload counts as a file.
      const isVoice = body.message_type === 'voice_message'
      if (!isVoice && (body.message_type ?? 'file') !== 'file') throw refuse(422, 'No such kind of message')
      if (file.size > LARGEST) throw refuse(413, 'The file is too large')
      const reply = send(world, me, partner(world, me, body.recipient_id), {
        type: isVoice ? 'voice_message' : 'file',
        content: isVoice ? `Voice: ${body.duration_seconds ?? 0}` : `File: ${file.name}`,
        file: { name: file.name, type: file.type, bytes: file },
        once: body.is_self_destruct === 'true',
        client_id: body.client_id,
      })
      return { ...reply, filename: file.name }
    },
  )
  on.get('/api/messages/file/:id', ({ world, me, params }) => {
    // A message sent as text has no file and ends in the 404 below.
    const { file } = findShared(world, me, params.id)
    if (!file) throw refuse(404, 'This file is no longer here')
    // Some files hold a function that produces the bytes, so they are made only when somebody
    // asks.
    const bytes = typeof file.bytes === 'function' ? file.bytes() : file.bytes
    return sentFile(bytes, file.type)
  })

  on.post('/api/messages/mark-read', { message_ids: 'list' }, ({ world, me, body }) => {
    // Ids are compared by value and type: the text "5" does not match the number 5. Ids without a
    // message are passed over.
    const ids = new Set(body.message_ids)
    read(
      world,
      me,
      messagesOf(world).filter(({ id }) => ids.has(id)),
    )
  })
  on.post('/api/messages/mark-read-conversation/:user', {}, ({ world, me, params }) => {
    const talk = talkOf(world, me, partner(world, me, params.user))
    // A picture to be looked at once is read by the look.
    read(
      world,
      me,
      talk.filter(({ once }) => !once),
    )
  })

  on.post('/api/messages/:id/reactions', { emoji: 'text' }, ({ world, me, params, body }) =>
    react(world, me, params.id, body.emoji),
  )
  // An emoji of null takes the reaction back.
  on.delete('/api/messages/:id/reactions', ({ world, me, params }) => react(world, me, params.id, null))
  on.delete('/api/messages/delete/:id', ({ world, me, params }) => unsend(world, me, params.id))

  on.get('/api/messages/online-status/:user', ({ world, me, params }) => {
    // Presence is asked for with `me` as the one who looks. A missing time of last activity is
    // sent as null.
    const { online, status, last_active } = presenceOf(world, partner(world, me, params.user), me)
    return { online, status, last_seen: last_active ?? null }
  })

  on.post(
    '/api/messages/schedule',
    { recipient_id: 'number', content: 'text', message_type: 'text', scheduled_at: 'text' },
    ({ world, me, body }) => {
      const to = partner(world, me, body.recipient_id)
      // The same two conditions as in `send`, checked here at the time of scheduling, so a wish
      // that may not be sent is refused at once.
      if (!talkOf(world, me, to).length) needGate(me, 'message')
      needWelcome(world, me, to)
      return schedule(world, me, to, body.content, body.scheduled_at)
    },
  )
  // Looks the person up directly rather than through `partner`, so a block does not turn this list
  // into a 404.
  on.get('/api/messages/scheduled/:user', ({ world, me, params }) =>
    scheduledFor(world, me, world.find({ user_id: Number(params.user) })),
  )
  on.delete('/api/messages/scheduled/:id', ({ world, me, params }) => callOff(world, me, Number(params.id)))

  // What two people have written, oldest first.
  on.get(
    '/local/messages',
    ({ world, query }) => {
      const [a, b] = [world.find({ nickname: query.of }), world.find({ nickname: query.with })]
      // An unknown nickname gives an empty list, not an error.
      return a && b ? talkOf(world, a, b).map(({ content }) => content) : []
    },
    { open: true, query: ['of', 'with'] },
  )
  // When writers hear their own messages, and whether people without a window answer.
  on.patch(
    '/local/messages',
    { echo: 'text?', answers: 'flag?' },
    ({ world, body }) => {
      const rules = chatRules(world)
      const echo = ECHOES.find(time => time === body.echo)
      // A wrong word is refused before any rule changes; a missing or empty one keeps the present
      // rule.
      if (body.echo && !echo) throw refuse(422, `echo is none of ${ECHOES.join(', ')}`)
      return Object.assign(rules, { echo: echo ?? rules.echo, answers: body.answers ?? rules.answers })
    },
    { open: true },
  )
  // A long conversation, for whoever wants to see how one behaves.
  on.post(
    '/local/talk',
    { between: 'list', count: 'number' },
    ({ world, body }) => {
      // Names after the second are ignored; with fewer than two, the missing one is undefined and
      // leads to the 404.
      const [a, b] = body.between.map(name => world.find({ nickname: String(name) }))
      if (!a || !b) throw refuse(404, 'nobody is called so')
      longTalk(world, a, b, body.count)
    },
    { open: true },
  )
})
