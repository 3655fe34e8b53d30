import type { MatchLink } from '#core/globals/games.ts'
import type { Bird } from './bird.ts'
import { hear, hearFinish, keyOf, lose, ownState, type PeerKey } from './rivals.ts'
import { ghostOut, type Run } from './run.ts'

const GHOST_MS = 125
const LONGEST_NAME = 24

/** What rivals are called, by their id. */
export function peerNames() {
  const names = new Map<PeerKey, string>()
  return {
    learn(key?: PeerKey, name?: string) {
      if (key !== undefined && name) names.set(key, name.slice(0, LONGEST_NAME))
    },
    /** `only` is how the one opponent of a duel is known, if at all. */
    of(key: PeerKey, only?: string): string {
      if (!names.size && only) names.set(key, only)
      return names.get(key) ?? `P${String(key).slice(-3)}`
    },
  }
}

/** What duels and rooms have in common: everybody flies on their own phone and shows the others as ghosts. */
export function hearRivals(link: MatchLink, run: Run, nameOf: (key: PeerKey) => string) {
  const flown = ghostOut(run)
  const ghostOf = (event: { user_id?: number }) => run.ghosts.get(keyOf(event))
  link.onPeerInput(event => hear(event, { ghosts: run.ghosts, now: performance.now(), nameOf, flown }))
  link.onPeerFinish(event => hearFinish(ghostOf(event), event.final_score, flown))
  link.onPeerLeft(event => hearFinish(ghostOf(event), undefined, flown))
  link.onPeerDisconnected(({ user_id }) => lose(run.ghosts, user_id))
}

/** Tells the others of the own bird, eight times a second. */
export function broadcaster(link: () => MatchLink | null, bird: () => Bird) {
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  return {
    stop,
    start() {
      stop()
      if (!link()) return
      timer = setInterval(() => bird().alive && link()?.sendInput('bird', ownState(bird())), GHOST_MS)
    },
  }
}
