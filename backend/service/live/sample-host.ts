/*
 * Plays a sample host and the sample viewers of that host's room. Two things drive it: a loop from
 * begin, which takes one random step after another while somebody real is watching, and the events
 * sent to the host's seat, which reactions answers after a short delay. Both end in the functions
 * that real people use, such as say, giveLive and invite. Every delay goes through later, so
 * nothing scheduled here acts on a session that has ended.
 */
import type { ServerEvents } from '#core/records/events.ts'
import { slot } from '../../kit.ts'
import { answers, sampleSessions, thanks, welcomes } from '../../people/live.ts'
import { type Pick, picker } from '../../portraits/looks.ts'
import type { Person, World } from '../../world.ts'
import { catalogOf } from '../gifts.ts'
import { isMatch, like } from '../likes.ts'
import { say } from './chat.ts'
import { giveLive, thankSender } from './gifts.ts'
import type { Live } from './live.ts'
import { join, leave } from './room.ts'
import { resume } from './running.ts'
import { seatOf } from './samples.ts'
import { hostedBy, viewersOf } from './sessions.ts'
import { invite } from './stage.ts'
import { earsOf } from './tell.ts'
import { grantVip, openVip } from './vip.ts'

/** Milliseconds between two things that happen in a room. */
const PAUSES = [4000, 14_000] as const
const FEWEST_VIEWERS = 3
const DEAREST_GIFT = 2500

let isAwake = false
/** From now on, sample people do things by themselves: for people at work, not in tests. */
export const wakeCompany = () => {
  isAwake = true
}
/**
 * isAwake is read when the rules are made, so wakeCompany doesn't change rules that exist already.
 */
export const companyRules = slot(() => ({ awake: isAwake }))

/**
 * Somebody real is whoever has a connection other than their own seat. Sample people alone don't
 * keep a room going.
 */
const isWatched = ({ members }: Live) =>
  [...members].some(([connection, { person }]) => connection !== seatOf(person))

/** Somebody who hosts without a window: acts, and answers, like the people in the room. */
export class SampleHost {
  private readonly pick: Pick
  private readonly lines: { said: string[]; host_says: string[] }
  /**
   * True while a step is scheduled; it keeps begin from starting a second loop.
   */
  private isLively = false
  private lastAnswer = 0

  constructor(
    private readonly world: World,
    private readonly live: Live,
  ) {
    const { host } = live
    this.pick = picker(host.user_id)
    // A host without an entry gets two empty lists. Their lines then come out as empty text, which
    // say leaves unsaid.
    const { said = [], host_says = [] } = sampleSessions.find(each => each.host === host.nickname) ?? {}
    this.lines = { said: this.pick.order(said), host_says: this.pick.order(host_says) }
    // Makes this object the ears of the host's seat: what is sent to that connection arrives in
    // hear.
    earsOf(world).set(seatOf(host), (event, payload) => this.hear(event, payload as never))
  }

  begin() {
    if (this.isLively) return
    this.isLively = true
    this.later(this.pick.number(...PAUSES), () => this.goOn())
  }

  private goOn() {
    // Reset first, so that begin works again after an unwatched room has let the loop stop.
    this.isLively = false
    if (!isWatched(this.live)) return
    this.act()
    this.begin()
  }

  act() {
    const { pick, world, live } = this
    // A paused room does nothing else: the step ends the break, and the host says something.
    if (live.pausedAt) {
      resume(world, live.host, live.id)
      return this.speak(this.next('host_says'))
    }
    const chance = pick.number(1, 100)
    // Of 100 numbers, 45 make a viewer write, 20 the host speak, 15 bring somebody, 8 let somebody
    // go and 12 bring a gift.
    if (chance <= 45) this.comment()
    else if (chance <= 65) this.speak(this.next('host_says'))
    else if (chance <= 80) this.arrive()
    else if (chance <= 88) this.go()
    else this.give()
  }

  /** Lines come in turn, so that none is heard again soon. */
  private next(who: 'said' | 'host_says'): string {
    const line = this.lines[who].shift() ?? ''
    this.lines[who].push(line)
    return line
  }

  private say(person: Person, text: string) {
    const { world, live } = this
    // Each line gets a new id, because one with a known id would be taken for a repeat and not be
    // heard.
    if (text) say(world, person, live.id, seatOf(person), text, `sample-${world.newId()}`)
  }
  private readonly speak = (text: string) => this.say(this.live.host, text)

  /** Sample viewers who are not on stage. */
  private audience() {
    const { live } = this
    // Guests are left out, so nobody is made to leave, write or give from the stage by a random
    // step.
    return [...viewersOf(live).keys()].filter(
      person => live.members.has(seatOf(person)) && !live.guests.has(person),
    )
  }

  private comment() {
    const viewers = this.audience()
    if (viewers.length) this.say(this.pick.of(viewers), this.next('said'))
  }

  private arrive() {
    const { world, live, pick } = this
    const free = world.people.filter(
      person => person.crowd && !viewersOf(live).has(person) && !hostedBy(world, person),
    )
    const person = pick.of(free)
    join(world, person, live.id, seatOf(person))
  }

  private go() {
    const viewers = this.audience()
    // With three sample viewers nobody leaves; with four, one may.
    if (viewers.length > FEWEST_VIEWERS) leave(this.world, this.live.id, seatOf(this.pick.of(viewers)))
  }

  private give() {
    const { world, live, pick } = this
    const viewers = this.audience()
    if (!viewers.length) return
    const from = pick.of(viewers)
    const { id } = pick.of(catalogOf(world).filter(({ price_cents }) => price_cents <= DEAREST_GIFT))
    giveLive(world, from, seatOf(from), { session_id: live.id, item_id: id, tip_coins: 0 })
  }

  /** Sample hosts know what any host is told, and act on it a moment later. */
  private hear<Event extends keyof ServerEvents>(event: Event, payload: ServerEvents[Event]) {
    // The optional call drops events that have no entry in reactions.
    if (companyRules(this.world).awake) this.reactions[event]?.(payload)
  }

  /**
   * Most entries first pass the id through real, so that sample people don't set off replies to
   * each other. A raised hand is the exception: whoever raises it is invited.
   */
  private readonly reactions: { [Event in keyof ServerEvents]?: (payload: ServerEvents[Event]) => void } = {
    'live:chat_message': ({ profile_secure_id, text }) => this.answer(this.real(profile_secure_id), text),
    'live:host_gift_receive': ({ sender_profile_secure_id: id }) => {
      const from = this.real(id)
      if (!from) return
      // The name is looked up now, but thanks are given 2.5 s later, first through thankSender and
      // then as a line in the chat.
      this.later(2500, () => {
        thankSender(this.world, this.live.host, this.live.id, id)
        this.speak(this.to(from, thanks))
      })
    },
    'live:request_added': ({ profile_secure_id }) => this.inviteSoon(profile_secure_id),
    'live:guest_joined': ({ profile_secure_id }) => {
      const guest = this.real(profile_secure_id)
      if (guest) this.later(2000, () => this.speak(this.to(guest, welcomes)))
    },
    'live:match_request_new': ({ sender_profile_secure_id }) => {
      const { world, live } = this
      const from = this.real(sender_profile_secure_id)
      // Every second one likes back.
      if (from && live.host.user_id % 2)
        this.later(12_000, () => isMatch(world, live.host, from) || like(world, live.host, from))
    },
  }

  private real(profile_secure_id: string): Person | undefined {
    const person = this.world.find({ profile_secure_id })
    // Undefined for an unknown id, and for a person who sits in this room on a sample seat.
    return person && !this.live.members.has(seatOf(person)) ? person : undefined
  }
  private to = ({ profile }: Person, lines: string[]) =>
    this.pick.of(lines).replace('{name}', profile.nick_name)

  private answer(from: Person | undefined, text: string) {
    const { world, live } = this
    // The first pattern that fits the text decides, so the order of answers matters.
    const known = answers.find(([asked]) => asked.test(text))?.[1]
    // During a break, or less than 4 s after the last question taken up, the host stays silent.
    // lastAnswer starts at 0, so the first question gets through.
    const isBusy = live.pausedAt || world.now() - this.lastAnswer < PAUSES[0]
    if (!from || !known || isBusy) return
    // Set when the question comes, not when it is answered: after one at 0 s, another at 3 s is
    // ignored although the answer was given at 2.5 s, and one at 4 s is taken.
    this.lastAnswer = world.now()
    this.later(2500, () => this.speak(this.to(from, known)))
    // On a date, whoever asks something the host can answer is also invited on stage. Ignored
    // questions have returned above.
    if (live.wish.format === 'date') this.inviteSoon(from.profile_secure_id)
  }

  private inviteSoon(guestId: string) {
    const { world, live } = this
    this.later(5000, () => invite(world, live.host, live.id, guestId))
  }

  /** Who asks for the spotlight gets it. */
  grantSoon() {
    const { world, live } = this
    this.later(5000, () => {
      // The open requests are read when the 5 s are over, so one that came in meanwhile is granted
      // as well.
      for (const request of openVip(world, live)) grantVip(world, request)
    })
  }

  private later(ms: number, act: () => void) {
    // The check is made when the time comes, not when the step is planned, since the session may
    // end in between.
    this.world.after(ms, () => this.live.endedAt || act())
  }
}
