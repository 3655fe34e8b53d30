/*
 * Supplies the messages that the sample people have already exchanged. The talks are written as
 * short lines giving speaker, age in minutes and content; `sampleTalks` turns them into messages
 * dated back from the world's clock. Ana is the first of the two in each written talk. Gifts are
 * not written here but read from the world, one message for each, so both people and gifts have to
 * be in place before the call.
 */
import { readFileSync } from 'node:fs'
import { cardOf, giftsOf } from '../service/gifts.ts'
import type { Kept } from '../service/messages.ts'
import type { Person, World } from '../world.ts'
import { voiceNote } from './voice-note.ts'

type Sample = Pick<Kept, 'from' | 'to' | 'content' | 'at'> & Partial<Kept>
/**
 * Fields a line may add or override. Sender, receiver, content and time are left out because the
 * line itself settles them, and a single `reaction` stands in for the map.
 */
type More = Partial<Omit<Kept, 'from' | 'to' | 'content' | 'at' | 'reactions'>> & {
  reaction?: string
  unread?: true
}
/** Who says it (0 is the first of the two), minutes ago, and what. */
type Line = [who: 0 | 1, ago: number, content: string, more?: More]

/**
 * In minutes, not milliseconds, to fit `ago`. A larger subtraction means later: `11 * DAY - 9` is
 * 15831 minutes ago, nine minutes after `11 * DAY`.
 */
const HOUR = 60
const DAY = 24 * HOUR

/** Drawn from Ben's portrait. Clients take no drawings for photos, which could hold more than a picture. */
const selfie: Kept['file'] = {
  name: 'photo.jpg',
  type: 'image/jpeg',
  // Read from disk each time the bytes are asked for, not on load. The path is relative to this
  // module, so the working directory doesn't matter.
  bytes: () => new Blob([readFileSync(new URL('../static/photos/flour.jpg', import.meta.url))]),
}
const voice = (seconds: number): More => ({
  type: 'voice_message',
  file: { name: 'voice.wav', type: 'audio/wav', bytes: () => voiceNote(seconds) },
})

/** What Ana and Ben have written in the eleven days since they met: every kind of message is among it. */
const anaAndBen: Line[] = [
  [1, 11 * DAY, 'Hi Ana. Your sketches on the train: do people ever notice?'],
  [0, 11 * DAY - 9, 'Once. He asked for the drawing and got off at the wrong stop.'],
  [1, 11 * DAY - 14, 'Worth it'],
  [1, 11 * DAY - 15, 'I repair radios, so nobody ever watches me work. The cat maybe.', { reaction: '❤️' }],
  [0, 10 * DAY, 'What is the oldest one that still sings?'],
  [1, 10 * DAY - 40, 'A 1938 Philco. It takes a minute to warm up, like me.'],
  [1, 10 * DAY - 41, 'photo.jpg', { type: 'image', file: selfie }],
  [0, 10 * DAY - 50, 'Is that flour on your sleeve?'],
  [1, 10 * DAY - 52, 'Bread number forty. Getting better.'],
  [0, 10 * DAY - 55, '😂'],
  [1, 6 * DAY, 'Listen to this, it is the Philco after I changed two valves', {}],
  [1, 6 * DAY - 1, 'Voice: 7', voice(7)],
  [0, 6 * DAY - 20, 'It sounds like my grandmother’s kitchen. I mean that as the highest praise.'],
  [1, 6 * DAY - 22, '📞 Audio call · 24 min ✅', { type: 'call_log' }],
  [0, 5 * DAY, 'Where was that place with the good soup?'],
  [1, 5 * DAY - 4, '{"lat":40.7295,"lng":-73.9873,"label":"The Green Kettle"}', { type: 'location' }],
  [0, 5 * DAY - 6, 'Noted, in ink'],
  [0, 1 * DAY + 2 * HOUR, 'I found the little bookshop you told me about'],
  [0, 1 * DAY + 2 * HOUR - 1, 'You were right about the cat', { reaction: '😂' }],
  [1, 1 * DAY + 2 * HOUR - 8, 'Did he sit on your book?'],
  [0, 1 * DAY + 2 * HOUR - 11, 'On all of them. I had to buy the one he left free.'],
  [0, 1 * DAY + 90, '📹 Video call · 1 min ✅', { type: 'call_log' }],
  [1, 55, 'Want to go back there together one day?'],
  [1, 54, 'I know a baker around the corner. Me, mostly.'],
]

/**
 * By the nickname of the other person; who isn't in the world is passed over.
 */
const others: Record<string, Line[]> = {
  cleo: [
    [1, 3 * DAY, 'Seven-year-olds have voted: your profile picture is "a nice lady who knows horses"'],
    [0, 3 * DAY - 30, 'I have never met a horse. Please don’t tell them.'],
    [1, 3 * HOUR + 12, '📹 No answer 📵', { type: 'call_log', unread: true }],
    [
      1,
      3 * HOUR,
      'There is a dance evening on Thursday, beginners and people with two left feet',
      { unread: true },
    ],
    [1, 3 * HOUR - 1, 'You would be in good company 💃', { unread: true }],
  ],
  mia: [
    [0, 2 * DAY + 180, '📞 No answer 📵', { type: 'call_log' }],
    [0, 2 * DAY, 'How was the night shift?'],
    [
      1,
      2 * DAY - 7 * HOUR,
      'Long. Then the sea at six, alone with two seals. Nobody can be tired after that.',
    ],
    [0, 2 * DAY - 8 * HOUR, 'I would like to be the third seal'],
  ],
  finn: [
    [1, 26 * HOUR, 'I made a bowl today that is almost round'],
    [0, 25 * HOUR, 'Almost round is the best kind'],
  ],
  theo: [
    [0, 4 * DAY, 'Is the noodle place on Mott Street really worth the queue?'],
    [1, 4 * DAY - 90, 'Only on rainy days. Then it is worth two queues.'],
  ],
  nora: [
    [1, 6 * DAY + 2, '/local/gifs/1f63b.svg', { type: 'gif' }],
    [1, 6 * DAY, '🎉', { type: 'sticker' }],
  ],
  jonas: [
    [1, 6 * HOUR, '📞 Declined 🚫', { type: 'call_log' }],
    [1, 5 * HOUR, 'Hey beautiful, I am hardly ever on here', { unread: true }],
    [1, 5 * HOUR - 1, 'Write me on WhatsApp instead, it is easier: +1 555 010 0199', { unread: true }],
  ],
}

/** What people had written before anybody signed in here. */
export function sampleTalks(world: World): Sample[] {
  const [ana, ben] = [world.find({ nickname: 'ana' }), world.find({ nickname: 'ben' })]
  // Without both of them nothing is returned, not even the gifts or the other talks.
  if (!ana || !ben) return []
  const now = world.now()
  const talk = (other: Person, lines: Line[]) =>
    lines.map(([who, ago, content, { reaction, unread, ...more } = {}]): Sample => {
      const [from, to] = who === 0 ? [ana, other] : [other, ana]
      // A line with `ago` 55 is dated 55 minutes back, delivered a second later and read after a
      // minute, unless it is marked unread. The reaction is filed under the receiver's id, so the
      // heart on Ben's line about the radios is Ana's. `more` is spread last and therefore wins
      // over these defaults.
      const at = now - ago * 60_000
      return {
        from,
        to,
        content,
        at,
        delivered_at: at + 1000,
        read_at: unread ? undefined : at + 60_000,
        reactions: new Map(reaction ? [[to.user_id, reaction]] : []),
        ...more,
      }
    })
  const known = Object.entries(others).flatMap(([nickname, lines]) => {
    const other = world.find({ nickname })
    return other ? talk(other, lines) : []
  })
  // Both ends of a gift must be people of this world: the lookups are not checked, and a failed
  // one would leave the message without a sender or receiver.
  const gifts = giftsOf(world).map((gift): Sample => {
    const { item, at } = gift
    return {
      from: world.find({ user_id: gift.from })!,
      to: world.find({ user_id: gift.to })!,
      content: `${item.emoji} ${item.name}`,
      type: 'gift',
      at,
      delivered_at: at + 1000,
      read_at: at + 60_000,
      // Made when asked for, so it is built from the gift as it is at that moment.
      card: () => ({ gift_data: cardOf(gift) }),
    }
  })
  // Grouped by talk, with the gifts at the end, and not sorted by time across the whole.
  return [...talk(ben, anaAndBen), ...known, ...gifts]
}
