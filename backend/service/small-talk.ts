/*
 * Lets people who are not online react to a message in timed steps: they come by, read, begin to
 * type and then write. Each step checks again when its time comes whether it still applies, so a
 * chain can stop halfway. The text depends on the kind and content of the message and on what the
 * answering person has already written in that chat.
 */
import type { World } from '../world.ts'
import { comeBy } from './activity.ts'
import { isBlocked } from './blocks.ts'
import { chatRules, type Kept, messagesOf, read, talkOf, write } from './messages.ts'

/** Milliseconds until somebody looks, begins to write, and has written. */
const LOOKS = 1200
const BEGINS = 2200
const WRITES = 4500

const lines = [
  'Ha, I was about to write the same',
  'Tell me more, I have tea and time',
  'That made me smile on a very full bus',
  'I have to think about that one',
  'You would get on well with my sister',
  'Now I am curious',
  'Yes. Definitely yes.',
  'I read that twice',
]
/**
 * The first match wins, so "Hi, how are you?" gets the greeting. The question mark comes last, for
 * questions that nothing above recognises.
 */
const answers: [asked: RegExp, answer: string][] = [
  [/^(hi|hey|hello)\b/i, 'Hi! How is your day going?'],
  [/how are you|how is/i, 'Good, and better now. You?'],
  [/coffee|tea|dinner|lunch|drink/i, 'I know a place. Thursday?'],
  [/sorry/i, 'Nothing to be sorry about'],
  [/\?\s*$/, 'Good question. Ask me again in person?'],
]
const toOther: Partial<Record<Kept['type'], string>> = {
  image: 'That light! Where is it?',
  file: 'Thank you, I will have a look tonight',
  voice_message: 'You have a good voice for bad news. And for good news.',
  location: 'I can be there in twenty minutes',
  gift: 'You didn’t have to. I am very glad that you did.',
  gif: '😂',
  sticker: '🥰',
}

function answerTo(world: World, { type, content, from, to }: Kept): string {
  const known = toOther[type] ?? answers.find(([asked]) => asked.test(content))?.[1]
  // What the answering person has written so far; the message's recipient is the one who speaks
  // here.
  const already = talkOf(world, from, to).filter(message => message.from === to)
  // A fitting answer isn't repeated while it is among their last four messages. Then a general
  // line follows: 6 messages and user 13 give 19 % 8 = 3, the fourth line.
  return known && !already.slice(-4).some(message => message.content === known)
    ? known
    : lines[(already.length + to.user_id) % lines.length]!
}

/** Somebody who has no window open answers a moment later, so that whoever writes finds the chat alive. */
export function answerLater(world: World, message: Kept) {
  const { from, to } = message
  // Asked when a timer fires, not when it is set. The last condition compares objects, so it needs
  // the very message that the list holds.
  const isAway = () =>
    chatRules(world).answers &&
    !world.online(to) &&
    !isBlocked(world, from, to) &&
    // One answer to several messages.
    messagesOf(world).findLast(other => other.from === from && other.to === to) === message
  const later = (ms: number, act: () => void) => world.after(ms, () => isAway() && act())
  later(LOOKS, () => comeBy(world, to))
  later(LOOKS, () =>
    read(
      world,
      to,
      talkOf(world, from, to).filter(({ once }) => !once),
    ),
  )
  later(BEGINS, () => world.emit(from, 'user_typing', { user_id: to.user_id }))
  later(WRITES, () => {
    // Typing ends before the message itself is written.
    world.emit(from, 'stop_typing', { user_id: to.user_id })
    write(world, to, from, { content: answerTo(world, message) })
  })
}
