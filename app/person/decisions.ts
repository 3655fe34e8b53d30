import { atSessionEnd } from '#core/page/session-end.ts'
import type { InteractionReply, ProfileInteraction } from '#core/records/people.ts'
import { personKeys } from '#core/storage/person.ts'
import { useNetwork } from '../native/network.ts'
import { parseRateLimit } from '../session/useApi.ts'
import { whoIsHere } from '../session/who-is-here.ts'
import { sendInteraction } from './api.ts'

/** Milliseconds until it is tried again; each failure doubles them. */
const FIRST_PAUSE = 5_000
const LONGEST_PAUSE = 300_000

type Target = ProfileInteraction['target_profile_secure_id']
/** Whoever made a decision in this run of the app and waits to hear how it went. */
interface Asker {
  decision: ProfileInteraction
  answer: (reply: InteractionReply | null) => void
  fail: (error: unknown) => void
  onDelay?: () => void
}

/**
 * What one person decided about others: kept on the device, bound to that person, until the backend has it. It goes out
 * one by one. About each of the others only the last decision counts.
 */
class Outbox {
  private list: ProfileInteraction[]
  private readonly askers = new Map<Target, Asker>()
  private readonly times = new Map<Target, number>()
  private isSending = false
  /** Ends the pause after a failure. */
  private wake: (() => void) | undefined
  private isOver = false

  constructor(readonly owner: ReturnType<typeof whoIsHere>) {
    this.list = stored(owner)
  }

  has = (id: Target) => this.list.some(({ target_profile_secure_id }) => target_profile_secure_id === id)
  decidedAt = (id: Target) => this.times.get(id) ?? 0

  add(asker: Asker) {
    const id = asker.decision.target_profile_secure_id
    this.askers.get(id)?.answer(null)
    this.askers.set(id, asker)
    this.times.set(id, Date.now())
    this.list = [...this.without(id), asker.decision]
    this.keep()
    if (this.wake) asker.onDelay?.()
    void this.send()
  }

  /** The network or the backend may be back. */
  tryNow() {
    this.wake?.()
    void this.send()
  }

  end(error: unknown) {
    this.isOver = true
    this.wake?.()
    for (const { fail } of this.askers.values()) fail(error)
    this.askers.clear()
  }

  private async send() {
    if (this.isSending) return
    this.isSending = true
    let pause = FIRST_PAUSE
    for (let next = this.list[0]; next && !this.isOver; next = this.list[0]) {
      try {
        const reply = await sendInteraction(next)
        if (this.isOver) return
        this.settle(next, asker => asker.answer(reply))
        pause = FIRST_PAUSE
      } catch (error) {
        if (this.isOver) return
        // The session is over, though nobody has told yet: the list waits for its owner.
        if (whoIsHere() !== this.owner) return endOutbox(error)
        if (isAnswer(error)) {
          this.settle(next, asker => (error instanceof SyntaxError ? asker.answer(null) : asker.fail(error)))
          continue
        }
        // Whatever is wrong with this one must not hold up the others.
        if (this.list[0] === next) this.list = [...this.list.slice(1), next]
        for (const { onDelay } of this.askers.values()) onDelay?.()
        const asked = parseRateLimit((error as { status?: number }).status, error)?.retryAfterSeconds
        await this.rest(asked ? asked * 1000 : pause)
        pause = Math.min(2 * pause, LONGEST_PAUSE)
      }
    }
    this.isSending = false
  }

  /** A newer decision about the same person has taken this one's place, and stays. */
  private settle(sent: ProfileInteraction, tell: (asker: Asker) => void) {
    const id = sent.target_profile_secure_id
    if (!this.list.includes(sent)) return
    this.list = this.without(id)
    this.keep()
    const asker = this.askers.get(id)
    this.askers.delete(id)
    if (asker) tell(asker)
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

  private without = (id: Target) => this.list.filter(other => other.target_profile_secure_id !== id)

  private keep() {
    // Nobody is signed in: there is no owner to keep it for.
    if (this.owner === null) return
    const key = personKeys.unsentDecisions + this.owner
    try {
      if (this.list.length) localStorage.setItem(key, JSON.stringify(this.list))
      else localStorage.removeItem(key)
    } catch {
      // Without storage it lasts as long as the app runs.
    }
  }
}

function stored(owner: ReturnType<typeof whoIsHere>): ProfileInteraction[] {
  try {
    const list: unknown = JSON.parse(localStorage.getItem(personKeys.unsentDecisions + owner) ?? '[]')
    return Array.isArray(list) ? list.filter(entry => entry?.target_profile_secure_id) : []
  } catch {
    return []
  }
}

/** A refusal, or a yes whose body can't be read. All else may go better the next time. */
function isAnswer(error: unknown): boolean {
  const { status = 0 } = Object(error) as { status?: number }
  return error instanceof SyntaxError || (status >= 400 && status < 500 && ![401, 408, 429].includes(status))
}

let outbox: Outbox | undefined
function ownOutbox(): Outbox {
  if (outbox && outbox.owner !== whoIsHere()) endOutbox(new Error('Signed out'))
  outbox ??= new Outbox(whoIsHere())
  return outbox
}
function endOutbox(error: unknown) {
  outbox?.end(error)
  outbox = undefined
}
atSessionEnd(() => endOutbox(new Error('Signed out')))

/**
 * Likes somebody, or passes on them: the one way to do so. Resolves with the backend's answer, however long that takes;
 * with null when another decision has replaced this one. Rejects when it was refused, or the person has signed out.
 * `onDelay`: it is kept, and goes out later.
 */
export const decide = (
  decision: ProfileInteraction,
  onDelay?: () => void,
): Promise<InteractionReply | null> =>
  new Promise((answer, fail) => ownOutbox().add({ decision, answer, fail, onDelay }))

/**
 * Whether an answer of the backend can't know yet what was decided about somebody: it is on its way, or came after the
 * question at `asked` (milliseconds since the epoch).
 */
export const isNews = (profileSecureId: string | undefined, asked = Number.POSITIVE_INFINITY): boolean =>
  !!profileSecureId && (ownOutbox().has(profileSecureId) || ownOutbox().decidedAt(profileSecureId) >= asked)

/** Sends what an earlier run of the app, or a time without a network, has left. */
export function sendDecisions(): void {
  if (whoIsHere() !== null && useNetwork().online.value) ownOutbox().tryNow()
}
window.addEventListener('lu:network-online', sendDecisions)
