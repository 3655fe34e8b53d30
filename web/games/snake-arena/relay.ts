import type { MatchLink } from '#core/globals/games.ts'
import { wholeNum } from '../kit/numbers.ts'
import type { Arena } from './arena.ts'
import { handleFoodEat } from './food.ts'
import { findPeer, handleSnakeState, type Look, markPeerDown, ownState } from './peers.ts'

const BROADCAST_MS = 80

/** What duels and rooms have in common: everybody plays their own snake and shows those of the others. */
export function hearBoard(link: MatchLink, arena: Arena, look: Look) {
  link.onPeerInput(({ action, user_id = 'peer', payload }) => {
    if (arena.phase === 'lobby') return
    if (action === 'snake_state') handleSnakeState(arena, user_id, payload ?? null, look)
    if (action === 'food_eat') handleFoodEat(arena, wholeNum(payload?.seq, -1, 1e6, -1))
  })
  link.onPeerFinish(({ user_id = 'peer', final_score }) => {
    const snake = findPeer(arena, user_id)
    if (snake) snake.score = wholeNum(final_score, 0, 999_999) || snake.score
  })
  link.onPeerDisconnected(({ user_id }) => markPeerDown(arena, user_id))
}

/** Tells everybody of the own snake, from the start of a match to its end; `ms` since the last time. */
export function broadcaster(arena: Arena, tell: (state: ReturnType<typeof ownState>, ms: number) => void) {
  let timer: ReturnType<typeof setInterval> | undefined
  let last = 0
  function say() {
    const now = arena.now()
    const ms = now - last
    last = now
    tell(ownState(arena.host!), ms)
  }
  return {
    start() {
      clearInterval(timer)
      last = arena.now()
      timer = setInterval(say, BROADCAST_MS)
    },
    /** With a last word: a crash that ends the match is news to the others. */
    stop() {
      if (timer === undefined) return
      clearInterval(timer)
      timer = undefined
      say()
    },
  }
}
