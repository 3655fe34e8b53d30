/*
 * Fills a real host's room with sample people, who act through the same functions as everybody
 * else. After begin, a timer runs one step at a time: act draws a number, somebody comes, writes,
 * raises a hand, gives or likes, and the next step is scheduled. The loop stops when the host
 * isn't in the room or the session has ended.
 */
import type { StageInvite } from '#core/records/live.ts'
import { visitorLines } from '../../people/live.ts'
import { type Pick, picker } from '../../portraits/looks.ts'
import type { Person, World } from '../../world.ts'
import { catalogOf } from '../gifts.ts'
import { hasLiked, like } from '../likes.ts'
import { say } from './chat.ts'
import { giveLive } from './gifts.ts'
import type { Live } from './live.ts'
import { askToMatch } from './match-requests.ts'
import { join } from './room.ts'
import { seatOf } from './samples.ts'
import { hostedBy, viewersOf } from './sessions.ts'
import { answerInvite, raiseHand } from './stage.ts'
import { earsOf } from './tell.ts'

/** Milliseconds between two things that happen. */
const PAUSES = [3000, 9000] as const
const FEWEST = 3
const MOST = 9
const DEAREST_GIFT = 7500

/** Who comes when somebody real goes live. They write, raise a hand, give something, and would like to match. */
export class SampleAudience {
  private readonly pick: Pick
  private readonly lines: string[]
  /**
   * True while a step is scheduled, so that calling begin twice doesn't start two loops.
   */
  private isLively = false

  constructor(
    private readonly world: World,
    private readonly live: Live,
  ) {
    this.pick = picker(live.id)
    this.lines = this.pick.order(visitorLines)
  }

  begin() {
    if (this.isLively) return
    this.isLively = true
    this.later(this.pick.number(...PAUSES), () => {
      // Reset before the host is looked for, so that begin can start the loop again after it has
      // stopped.
      this.isLively = false
      const { members, host, pausedAt } = this.live
      if (![...members.values()].some(({ person }) => person === host)) return
      // A break skips the step but keeps the loop going.
      if (!pausedAt) this.act()
      this.begin()
    })
  }

  private act() {
    const { world, live, pick } = this
    // Sample people sit on the connection seatOf gives; real viewers on others are left out.
    const here = [...viewersOf(live).keys()].filter(person => live.members.has(seatOf(person)))
    const chance = pick.number(1, 100)
    // With two here somebody comes whatever the number. From three to eight, 86 to 100 brings one
    // more; at nine those numbers fall through to a like.
    if (here.length < FEWEST || (chance > 85 && here.length < MOST)) return this.arrive()
    const person = pick.of(here)
    if (chance <= 40) this.comment(person)
    else if (chance <= 60) raiseHand(world, person, live.id)
    else if (chance <= 75) this.give(person)
    else if (!hasLiked(world, person, live.host))
      askToMatch(world, person, live.host, live.id, like(world, person, live.host))
  }

  private arrive() {
    const { world, live, pick } = this
    const free = world.people.filter(
      person => person.crowd && !viewersOf(live).has(person) && !hostedBy(world, person),
    )
    const person = pick.of(free)
    // Set before joining, so that no invitation is missed. It is accepted after 3 s.
    earsOf(world).set(seatOf(person), (event, payload) => {
      if (event === 'live:guest_invited' && (payload as StageInvite).session_id === live.id)
        this.later(3000, () => answerInvite(world, person, live.id, true))
    })
    join(world, person, live.id, seatOf(person))
  }

  private comment(person: Person) {
    const { world, live, lines } = this
    // The line goes to the back, so all the others come before it is heard again.
    const line = lines.shift()!
    lines.push(line)
    say(world, person, live.id, seatOf(person), line, `sample-${world.newId()}`)
  }

  private give(person: Person) {
    const { world, live, pick } = this
    const { id } = pick.of(catalogOf(world).filter(({ price_cents }) => price_cents <= DEAREST_GIFT))
    giveLive(world, person, seatOf(person), { session_id: live.id, item_id: id, tip_coins: 0 })
  }

  private later(ms: number, act: () => void) {
    // Nothing happens once the session has ended, which also breaks the loop of begin.
    this.world.after(ms, () => this.live.endedAt || act())
  }
}
