import { isDecided, isUnclear } from '../errors/unclear.ts'
import type { DateLocation, DiscreetHelpRequest } from '../records/dates.ts'
import { within } from '../time/within.ts'

/** Milliseconds that a position may hold the call up, the question for the permission included. */
const POSITION = 5000
/** Milliseconds from the press until somebody in danger learns that nobody has answered. */
const ANSWER = 10_000
/** Milliseconds between a refusal and the next try. */
const AGAIN = 3000
/** Milliseconds that one request may take: a slow network needs longer than a person can wait for news. */
export const HELP_PATIENCE = 60_000

export const HELP_SENT = 'Help request sent — stay safe'
export const HELP_FAILED = 'Could not send help request — try again or call emergency services'
export const HELP_REFUSED = 'Your help request was refused — call 911 or your local emergency number'

/** `failed`: not through yet. It goes on trying all the same. `refused`: no further try would help. */
export type HelpState = 'idle' | 'calling' | 'failed' | 'refused' | 'sent'

export interface Position {
  lat: number
  lng: number
}
interface HelpCallOptions {
  place: DateLocation | null
  /** May fail, and may never answer. */
  locate: () => Promise<Position | null | undefined>
  /** Goes out at once or rejects: what waits in a queue helps nobody. */
  send: (request: DiscreetHelpRequest) => Promise<unknown>
  onChange: (state: HelpState) => void
}

/** A call for help that never waits in silence: within ten seconds it says how it stands, and it tries until it is through. */
export function callForHelp({ place, locate, send, onChange }: HelpCallOptions) {
  let state: HelpState = 'idle'
  let position: Position | null | undefined
  let isOver = false
  let notice: ReturnType<typeof setTimeout> | undefined
  /** Ends the wait for the next try. */
  let hurry = () => {}

  function become(next: HelpState) {
    if (isOver || state === next || state === 'sent') return
    state = next
    onChange(next)
  }
  const isOpen = () => !isOver && state !== 'sent'

  /** How it ended. One that stays without an answer goes on while the next ones are sent. */
  function attempt() {
    const { lat: latitude = null, lng: longitude = null } = position ?? {}
    const sending = (async () => send({ latitude, longitude, location_context: place }))()
    const outcome = sending.then(
      (): HelpState => {
        clearTimeout(notice)
        become('sent')
        hurry()
        return 'sent'
      },
      (error: unknown): HelpState => (isDecided(error) && !isUnclear(error) ? 'refused' : 'failed'),
    )
    return within(ANSWER, outcome)
  }

  async function run() {
    // A position that comes later goes with the next try.
    const locating = (async () => {
      position = await locate()
    })().catch(() => {})
    await within(POSITION, locating)
    // Whoever presses and puts the phone away at once is heard, too.
    do {
      const outcome = await attempt()
      if (outcome === 'refused') {
        clearTimeout(notice)
        return become('refused')
      }
      become('failed')
      if (outcome === 'failed' && isOpen())
        await within(
          AGAIN,
          new Promise<void>(resolve => {
            hurry = resolve
          }),
        )
    } while (isOpen())
  }

  return {
    /** Pressed again, it tries at once, and says anew how it stands. */
    press() {
      if (!isOpen() || state === 'calling') return
      const isEnded = state === 'idle' || state === 'refused'
      become('calling')
      clearTimeout(notice)
      notice = setTimeout(() => become('failed'), ANSWER)
      if (isEnded) void run()
      else hurry()
    },
    /** The network is back. */
    retry: () => hurry(),
    /** Nobody is there any more who could be helped: it makes no further tries. */
    end() {
      isOver = true
      clearTimeout(notice)
      hurry()
    },
  }
}
