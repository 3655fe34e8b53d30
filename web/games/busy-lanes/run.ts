import { clamp } from '../kit/numbers.ts'
import { applyMoveStart, checkCollision, fall, hop, type Player } from './chicken.ts'
import { growRoad, lanesAround, moveTraffic, type Road } from './road.ts'

export interface Run {
  road: Road
  /** Whom the picture follows comes first. */
  players: Player[]
  /** Time of the last frame; none before the first. */
  frameAt: number | undefined
  happens: {
    /** A wish has become a hop. */
    hopped?: (player: Player, direction: string) => void
    landed?: (player: Player) => void
    crashed?: (player: Player) => void
  }
}

/** One frame of a run; `now` in milliseconds. */
export function animate(run: Run, now: number) {
  const { road, players, happens } = run
  // Below 20 frames a second the traffic slows down: it never jumps.
  const ms = clamp(now - (run.frameAt ?? now), 0, 50)
  run.frameAt = now
  growRoad(road, Math.max(...players.map(({ state }) => state.lane)))
  moveTraffic(lanesAround(road, players[0]!.state.lane), ms)
  for (const player of players) {
    if (!player.alive) continue
    player.controller.tick({ now })
    for (let wish = player.controller.consume(); wish; wish = player.controller.consume())
      if (applyMoveStart(player, wish, road.lanes, now)) happens.hopped?.(player, wish)
    if (hop(player, now)) happens.landed?.(player)
    if (player.kind === 'remote' || !checkCollision(player.state, road.lanes)) continue
    fall(player)
    happens.crashed?.(player)
  }
}
