/*
 * Holds the script for live sessions that run without real people: who is on air, who watches, and
 * what everybody says. Each session carries its own lines for viewers and host, while the lists at
 * the end serve any session. `answers` pairs a pattern with possible replies, and the patterns
 * overlap: "Hello, how old is your cello?" fits both the greeting and the question. Their order
 * therefore matters to code that stops at the first match. Nothing here sends or times anything;
 * these are plain values, built once when the module loads and shared by all who import them, so
 * they should be copied before being changed.
 */
import type { LiveSessionCreateRequest } from '#core/records/live.ts'

/** A session that is on air when somebody new comes. Its host has no phone and is always there. */
export interface SampleSession {
  /**
   * A nickname, as in `viewers` and `guests`. The type is a bare string, so a misspelt name still
   * compiles.
   */
  host: string
  /** Minutes on air so far. */
  since: number
  /**
   * Left out for sessions that are running; only the baking one sets it.
   */
  paused?: boolean
  /**
   * The same fields that a client sends to open a session. `title` and `format` are required, the
   * others may be left out, and a change to the request type shows up here as a type error.
   */
  wish: Pick<LiveSessionCreateRequest, 'title' | 'format'> & Partial<LiveSessionCreateRequest>
  /** In coins. */
  goal?: { title: string; target: number; count: number }
  /**
   * Those on stage are listed here, too: 'skye' is both a viewer and a guest of 'rosa'. Nobody
   * watches two sessions at once or hosts one while watching another, which is worth keeping when
   * names are added.
   */
  viewers: string[]
  /** Viewers who are on stage with the host. */
  guests?: string[]
  /** What viewers write, and what the host says in between. */
  said: string[]
  /**
   * Not paired with `said`: 'amira' has five lines here against nine from her viewers, so a line
   * must make sense after any of theirs.
   */
  host_says: string[]
}

/**
 * Makes a list from an indented block of text, one entry for each line. The outer `trim` comes
 * first because the blocks begin with a line break, which would otherwise give an empty first
 * entry. A blank line in the middle is kept as an empty entry, and a text with nothing in it gives
 * one empty entry, not an empty list. It has to stand above the lists, which call it while the
 * module loads.
 */
const lines = (text: string) =>
  text
    .trim()
    .split('\n')
    .map(line => line.trim())

/**
 * The entries differ on purpose in what they fill in: with and without a goal, with guests or
 * none, sound only, paused, or for a verified audience. Where there is a goal, `count` is still
 * below `target`, as with 3100 of 5000 coins for the encore, so there is something left to reach.
 */
export const sampleSessions: SampleSession[] = [
  {
    host: 'amira',
    since: 24,
    wish: { title: 'Cello for a rainy evening', format: 'solo', tags: ['cello', 'requests'] },
    goal: { title: 'One more encore', target: 5000, count: 3100 },
    viewers: ['clara', 'obi', 'sylvie', 'diego', 'ruth', 'kevin', 'nia'],
    said: lines(`
      That low note went right through my kitchen
      I was about to do the dishes. Not any more.
      Can you play the one from before again?
      My cat has sat down in front of the phone
      Is that a real cello or a very good mood?
      Rain outside, you inside. Perfect.
      I played the recorder once. We don't talk about it.
      Good evening from the night bus
      How old is your cello?`),
    host_says: lines(`
      This next one is for everybody who had a long day
      The window is open, so my neighbours are listening, too
      Tell me a colour and I play it
      My cello is older than both of us together
      One moment, I have to talk a string into staying in tune`),
  },
  {
    host: 'maryam',
    since: 51,
    wish: {
      title: 'Songs we never skip',
      format: 'audio',
      video_enabled: false,
      tags: ['music', 'night talk'],
      mood: 'deep',
      vibe_id: 'late_night_talk',
    },
    viewers: ['curtis', 'beatriz', 'jules', 'aiko', 'paloma', 'marcus', 'jade', 'sami', 'greta'],
    guests: ['curtis', 'beatriz'],
    said: lines(`
      The second verse of anything by my sister
      I never skip the one that my father hummed in the car
      Track seven. It is always track seven.
      You two should do this every night
      I just wrote that one down
      Songs that need three minutes before they begin!
      I am cooking to this. The rice is safe.
      What do you play when nobody is home?`),
    host_says: lines(`
      Raise a hand if you want to tell us yours
      Long intros are a sign of trust, I stand by that
      We go on until the tea is cold
      Somebody here has very good taste
      Next question: the song that you only sing alone`),
  },
  {
    host: 'kwame',
    since: 8,
    wish: { title: 'Two coffees, one bouquet', format: 'date', tags: ['coffee', 'flowers'] },
    viewers: ['ximena', 'rowan', 'odette', 'martin'],
    said: lines(`
      The second cup is getting cold. Somebody go!
      Ask him about the blue ones
      I would come, but I am allergic to lilies
      That bouquet has better posture than I have
      Is there cake, too?`),
    host_says: lines(`
      The chair over there is free, and so is the coffee
      Say hello and I ask you up. I don't bite, I water.
      These are sweet peas. They last four days and are worth each of them.
      First question is always the same: window or aisle?`),
  },
  {
    host: 'rosa',
    since: 33,
    wish: { title: 'Draw me a stranger', format: 'multi', max_guests: 3, tags: ['drawing', 'art'] },
    goal: { title: 'New pencils for the class', target: 8000, count: 2250 },
    viewers: ['skye', 'alice', 'gloria', 'felix', 'farah', 'hiro', 'tessa', 'anton'],
    guests: ['skye'],
    said: lines(`
      You gave me cheekbones. Thank you.
      Draw the dog! Draw the dog!
      Mine looks like a potato with plans
      I am drawing along on the back of a bill
      How do you do hands? Nobody can do hands.
      Skye, that is a very kind nose
      Which pencil is that?`),
    host_says: lines(`
      Raise a hand and I draw you in two minutes
      Start with the eyebrows. People are mostly eyebrows.
      There are no wrong lines, only early ones
      Show me yours when it is done
      I always keep the first sketch. It knows something.`),
  },
  {
    host: 'minh',
    since: 67,
    paused: true,
    wish: { title: 'Croissants, layer by layer', format: 'solo', tags: ['baking'] },
    viewers: ['maeve', 'ernesto', 'linh'],
    said: lines(`
      Twenty-seven layers. I have counted along.
      I can smell it from here
      My first ones looked like door stops
      How cold has the butter to be?`),
    host_says: lines(`
      The butter has rested, and so have I
      Cold hands, warm oven
      If it tears, fold it and say nothing
      Two more turns, then we wait again. Baking is mostly waiting.`),
  },
  {
    host: 'elijah',
    since: 15,
    wish: {
      title: 'Stories from the last train',
      format: 'solo',
      audience_type: 'verified',
      mod_verified_only: true,
      tags: ['stories'],
    },
    viewers: ['noa', 'stefan', 'yuki', 'imran', 'vera'],
    said: lines(`
      I was on that train, I think
      Did the tuba get its own seat?
      You should write these down
      The best talks are after midnight
      What is the oddest thing that somebody left behind?`),
    host_says: lines(`
      A wedding cake. Whole. On seat 42.
      Somebody proposed between two stops, and she made him wait until the third
      I know who is in love by how slowly they get off
      Next stop: the story with the tuba`),
  },
]

/** What hosts answer when somebody speaks to them. `{name}` is who did. */
export const answers: [asked: RegExp, answers: string[]][] = [
  [
    /^(hi|hey|hello|good (morning|evening)|hola)\b/i,
    ['Hi {name}! Good to have you here', 'Hello {name}, come in', 'Hey {name}! You are just in time'],
  ],
  [/\b(bye|good ?night|have to go)\b/i, ['Good night, {name}. Come back soon']],
  [
    /\b(beautiful|lovely|great|love (this|it)|wow|amazing)\b/i,
    ['Thank you, {name}. That stays with me', 'You are kind, {name}'],
  ],
  [/\?\s*$/, ['Good question, {name}. Give me a moment', 'I hoped that somebody would ask, {name}']],
]
/** What people write who come to somebody real. */
export const visitorLines = lines(`
  Hello from a very quiet kitchen
  I only wanted to look for a minute. That was ten minutes ago.
  Good light! Where is that?
  Is this your first stream? You are a natural
  My tea is getting cold and I don't mind
  What are we talking about today?
  Say hello to the plant behind you
  I like your voice. It would make a good alarm clock, and I mean that kindly
  Which song is stuck in your head right now?
  Just came in. What did I miss?
  My sister says hello, too`)

/**
 * For gifts or other kindness to a host. `{name}` is ordinary text in these quotes, not a
 * template, so it has to be replaced before the line is shown, just as in `answers`.
 */
export const thanks = ['{name}, you didn’t have to! Thank you', 'Look at that. Thank you, {name}!']
/**
 * Said to somebody who joins the host on stage, not to those who only come to watch.
 */
export const welcomes = ['Welcome to the stage, {name}!', '{name} is here! Make yourself at home']
