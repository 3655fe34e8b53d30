import { parseRateLimit } from '../errors/rate-limit.ts'
import { isDecided } from '../errors/unclear.ts'
import { onlyOne } from '../page/only-one.ts'
import { atSessionEnd } from '../page/session-end.ts'
import type { InteractionReply, ProfileInteraction } from '../records/people.ts'
import { personKeys } from '../storage/person.ts'

/** Milliseconds until it is tried again; each failure doubles them. */
const FIRST_PAUSE = 5_000
const LONGEST_PAUSE = 300_000

type PersonId = number | string | null
type Target = ProfileInteraction['target_profile_secure_id']
type Kind = ProfileInteraction['interaction_type']

/** What the app, or a page of the site, gives its decisions. */
interface Host {
  /** Who is signed in on this device. */
  whoIsHere(): PersonId
  /** Rejects without a status when no answer came. */
  send(decision: ProfileInteraction): Promise<InteractionReply | null>
  /** Whoever liked them has gone on to another page, or started the app anew, before there was an answer. */
  onLateMatch(id: Target, nickname: string): void
}

/** Whoever made a decision in this window and waits to hear how it went. */
interface Asker {
  answer: (reply: InteractionReply | null) => void
  fail: (error: unknown) => void
  onDelay?: (failure?: unknown) => void
}

/** The newest decision about one person. */
interface Entry {
  /** As the device keeps it. */
  text?: string
  asker?: Asker
  /** Set once this window sends it, and no other one does. */
  letGo?: () => void
  /** It can still be taken back. */
  isHeld?: boolean
}

/**
 * What one person decided about others: kept on the device, bound to that person, until the backend has it. It goes out
 * one by one, each from one window. About each of the others only the last decision counts.
 */
class Outbox {
  private readonly entries = new Map<Target, Entry>()
  /** What the service has, and since when: milliseconds since the epoch. */
  private readonly told = new Map<Target, { at: number; kind: Kind }>()
  /** What could not be stored lasts as long as the window. */
  private readonly unstored = new Map<string, string>()
  private readonly prefix: string
  private sending?: Entry
  private isRunning = false
  /** Ends the pause after a failure. */
  private wake: (() => void) | undefined
  isOver = false

  constructor(
    readonly owner: PersonId,
    private readonly host: Host,
  ) {
    this.prefix = `${personKeys.unsentDecisions}${owner}:`
    window.addEventListener('storage', this.hear)
  }

  private has = (id: Target) => this.read(id) !== undefined
  /** Told while a question was on its way, it may be missing in the answer. */
  newsOf(id: Target, asked: number): Kind | undefined {
    const told = this.told.get(id)
    return (
      parse(this.read(id)).decision?.interaction_type ?? (told && told.at >= asked ? told.kind : undefined)
    )
  }

  add(decision: ProfileInteraction, asker?: Asker, isHeld = false): Entry {
    const id = decision.target_profile_secure_id
    const known = this.entries.get(id)
    const entry: Entry = {
      ...known,
      asker,
      isHeld,
      text: JSON.stringify({ at: Date.now(), decision } satisfies Kept),
    }
    known?.asker?.answer(null)
    // To its end: others have waited longer.
    this.entries.delete(id)
    this.entries.set(id, entry)
    if (!known) void this.claim(id)
    this.write(id, entry.text!)
    if (this.wake) asker?.onDelay?.()
    void this.run()
    return entry
  }

  /** Kept like every other one, so that whoever closes the window has decided. */
  hold(decision: ProfileInteraction): HeldDecision {
    const id = decision.target_profile_secure_id
    const { decision: before } = parse(this.read(id))
    const held = this.add(decision, undefined, true)
    return {
      send: () => {
        held.isHeld = false
        void this.run()
      },
      takeBack: () => {
        if (this.entries.get(id) !== held || !held.isHeld) return
        if (before) this.add(before)
        else this.forget(id, held)
      },
    }
  }

  /** The network or the backend may be back, and an earlier window may have left something. */
  tryNow() {
    const left = Object.keys(localStorage)
      .filter(key => key.startsWith(this.prefix))
      .map(key => key.slice(this.prefix.length))
    for (const id of left.sort((a, b) => this.timeOf(a) - this.timeOf(b))) this.lookAfter(id)
    this.wake?.()
    void this.run()
  }

  end(error: unknown) {
    this.isOver = true
    this.wake?.()
    window.removeEventListener('storage', this.hear)
    for (const { asker, letGo } of this.entries.values()) {
      letGo?.()
      asker?.fail(error)
    }
    this.entries.clear()
  }

  /** Another window has decided something, or sent it. */
  private hear = ({ key }: StorageEvent) => {
    if (!key?.startsWith(this.prefix)) return
    const id = key.slice(this.prefix.length)
    const entry = this.entries.get(id)
    if (!entry) this.lookAfter(id)
    else if (entry.letGo && entry !== this.sending && entry.text !== this.read(id)) this.drop(id, entry)
  }

  /** Sends it as soon as no other window does. That one may close before it is done. */
  private lookAfter(id: Target) {
    if (!this.has(id) || this.entries.has(id)) return
    this.entries.set(id, {})
    void this.claim(id)
  }
  private async claim(id: Target) {
    const letGo = await onlyOne(this.prefix + id)
    const entry = this.entries.get(id)
    const text = this.read(id)
    if (!entry || this.isOver) return letGo()
    Object.assign(entry, { letGo, text: entry.text ?? text })
    if (text === undefined || text !== entry.text) this.drop(id, entry)
    else void this.run()
  }
  /** Another window has sent it, or has a newer one. */
  private drop(id: Target, { asker, letGo }: Entry) {
    this.entries.delete(id)
    letGo?.()
    asker?.answer(null)
    this.lookAfter(id)
  }

  private timeOf = (id: Target) => parse(this.read(id)).at ?? 0
  private next = () => [...this.entries].find(([, { letGo, isHeld }]) => letGo && !isHeld)

  private async run() {
    if (this.isRunning) return
    this.isRunning = true
    let pause = FIRST_PAUSE
    for (let next = this.next(); next && !this.isOver; next = this.next()) {
      const [id, entry] = next
      if (this.read(id) !== entry.text) {
        this.drop(id, entry)
        continue
      }
      // Another tab may have signed somebody else in, and this one hasn't heard of it yet.
      if (this.host.whoIsHere() !== this.owner) return this.end(new Error('Somebody else is here'))
      this.sending = entry
      try {
        const reply = await this.host.send(JSON.parse(entry.text!).decision)
        if (this.isOver) return
        this.note(id, entry)
        if (reply?.status === 'match' && !entry.asker && this.entries.get(id) === entry)
          this.host.onLateMatch(id, reply.target_nickname)
        this.settle(id, entry, asker => asker.answer(reply))
        pause = FIRST_PAUSE
      } catch (error) {
        if (this.isOver) return
        // The session is over, though nobody has told yet: all of it waits for its owner.
        if (this.host.whoIsHere() !== this.owner) return this.end(error)
        if (isDecided(error)) {
          const isDone = error instanceof SyntaxError
          if (isDone) this.note(id, entry)
          this.settle(id, entry, asker => (isDone ? asker.answer(null) : asker.fail(error)))
          continue
        }
        this.sending = undefined
        // Whatever is wrong with this one must not hold up the others.
        if (this.entries.get(id) === entry) {
          this.entries.delete(id)
          this.entries.set(id, entry)
        }
        for (const { asker } of this.entries.values()) asker?.onDelay?.(error)
        const asked = parseRateLimit((error as { status?: number }).status, error)?.retryAfterSeconds
        await this.rest(asked ? asked * 1000 : pause)
        pause = Math.min(2 * pause, LONGEST_PAUSE)
      }
    }
    this.sending = undefined
    this.isRunning = false
  }

  private note = (id: Target, { text }: Entry) =>
    void this.told.set(id, { at: Date.now(), kind: parse(text).decision!.interaction_type })

  /** A newer decision about the same person has taken this one's place, and stays. */
  private settle(id: Target, sent: Entry, tell: (asker: Asker) => void) {
    this.sending = undefined
    if (this.entries.get(id) !== sent) return
    if (this.read(id) !== sent.text) return this.drop(id, sent)
    this.forget(id, sent)
    if (sent.asker) tell(sent.asker)
  }
  private forget(id: Target, { letGo }: Entry) {
    this.entries.delete(id)
    this.write(id, undefined)
    letGo?.()
  }

  private rest(pause: number) {
    return new Promise<void>(done => {
      const timer = setTimeout(() => this.wake?.(), pause)
      this.wake = () => {
        clearTimeout(timer)
        this.wake = undefined
        done()
      }
    })
  }

  private read = (id: Target): string | undefined =>
    this.unstored.get(id) ?? localStorage.getItem(this.prefix + id) ?? undefined

  private write(id: Target, text: string | undefined) {
    this.unstored.delete(id)
    if (text === undefined) return localStorage.removeItem(this.prefix + id)
    try {
      // Nobody is signed in: there is no owner to keep it for.
      if (this.owner === null) throw new Error('Nobody')
      localStorage.setItem(this.prefix + id, text)
    } catch {
      this.unstored.set(id, text)
    }
  }
}

/** A decision with its time, as the device keeps it. */
interface Kept {
  at: number
  decision: ProfileInteraction
}
function parse(text: string | undefined): Partial<Kept> {
  try {
    return Object(JSON.parse(text ?? '{}'))
  } catch {
    return {}
  }
}

/** One that can be taken back until it is sent. */
export interface HeldDecision {
  send(): void
  takeBack(): void
}

/** Likes and passes of whoever is signed in. Made once in a window. */
export function makeDecisions(host: Host) {
  let outbox: Outbox | undefined
  const end = (error: unknown) => {
    outbox?.end(error)
    outbox = undefined
  }
  const own = (): Outbox => {
    if (outbox && (outbox.isOver || outbox.owner !== host.whoIsHere())) end(new Error('Signed out'))
    outbox ??= new Outbox(host.whoIsHere(), host)
    return outbox
  }
  atSessionEnd(() => end(new Error('Signed out')))

  return {
    /**
     * Likes somebody, or passes on them: the one way to do so. Resolves with the backend's answer, however long that
     * takes; with null when another decision has replaced this one. Rejects when it was refused, or the person has
     * signed out. `onDelay`: it is kept, and goes out later.
     */
    decide: (decision: ProfileInteraction, onDelay?: Asker['onDelay']): Promise<InteractionReply | null> =>
      new Promise((answer, fail) => own().add(decision, { answer, fail, onDelay })),
    /** The same for what can be taken back for a while: the service itself forgets no decision. */
    hold: (decision: ProfileInteraction): HeldDecision => own().hold(decision),
    /**
     * What was decided about somebody that an answer of the backend can't know yet: it is on its way, or arrived after
     * the question at `asked` (milliseconds since the epoch).
     */
    unsent: (profileSecureId: string, asked = Number.POSITIVE_INFINITY) =>
      own().newsOf(profileSecureId, asked),
    /** Sends what an earlier window, or a time without a network, has left. */
    sendDecisions() {
      if (host.whoIsHere() !== null) own().tryNow()
    },
  }
}
export type Decisions = ReturnType<typeof makeDecisions>
