/*
 * Fills a conversation with a long made-up past, so that whatever the two people have already
 * written stays the newest part. Times and ids are both counted backwards from what exists, and
 * the finished batch goes in front of the world's message list in one step, oldest first. Pictures
 * are drawn only when their bytes are asked for.
 */
import { type Kept, messagesOf, talkOf } from '../service/messages.ts'
import type { Person, World } from '../world.ts'

const MINUTE = 60_000
const lines = [
  'Yes',
  'I walked along the river today, all the way to the bridge and back, and thought of your story about the ferry.',
  '😂😂',
  'Did you see the moon?',
  'Two things. First: the soup was perfect. Second: I have burnt the pot, and I am not sorry.\n\nThird: come over.',
]

/** A picture of one colour, in one of several shapes. */
const picture = (n: number) => (): Blob =>
  new Blob([
    `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="${200 + (n % 4) * 150}"><path d="M0 0h400v800H0z" fill="hsl(${n * 7} 40% 60%)"/></svg>`,
  ])

/** Puts so many messages before what two people have written, a picture now and then. */
export function longTalk(world: World, a: Person, b: Person, count: number) {
  const all = messagesOf(world)
  const end = (talkOf(world, a, b)[0]?.at ?? world.now()) - MINUTE
  const firstId = all[0]?.id ?? world.newId()
  const talk = Array.from({ length: count }, (_, n): Kept => {
    const [from, to] = n % 7 < 3 ? [a, b] : [b, a]
    // Seven minutes apart: the last one, n = count - 1, lands 7 minutes before `end` and has the
    // id `firstId - 1`.
    const at = end - (count - n) * 7 * MINUTE
    return {
      id: firstId - count + n,
      from,
      to,
      at,
      delivered_at: at,
      read_at: at,
      reactions: new Map(),
      ...(n % 11 === 5
        ? {
            type: 'image',
            content: 'photo.svg',
            file: { name: 'photo.svg', type: 'image/svg+xml', bytes: picture(n) },
          }
        : { type: 'text', content: lines[(n * 5 + (n >> 2)) % lines.length]! }),
    }
  })
  all.unshift(...talk)
}
