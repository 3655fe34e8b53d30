import { clamp } from '../kit/numbers.ts'
import { makeSim, putt, type Sim, STEP_MS, stepSim } from './ball.ts'
import { HOLES } from './course.ts'
import type { Aim } from './draw.ts'

const AGAIN_MS = 5000
const NEXT_MS = 1600
/** Before a putt it aims, so that one sees how that is done. */
const AIM_MS = 900
const HOLE = HOLES[0]!

/** The ball that putts by itself in the lobby, on the first hole. */
export interface LobbyBall {
  sim: Sim
  now: number
  nextShotMs: number
  /** Where it will go next; nothing until shortly before. */
  aim: Aim | undefined
}

export const makeLobbyBall = (): LobbyBall => ({
  sim: makeSim(HOLE.start.x, HOLE.start.y),
  now: 0,
  nextShotMs: AIM_MS,
  aim: undefined,
})

function takeAim({ ball }: Sim): Aim {
  const [dx, dy] = [HOLE.hole.x - ball.x, HOLE.hole.y - ball.y]
  return {
    angle: Math.atan2(dy, dx) + (Math.random() - 0.5) * 0.05,
    power: clamp(Math.hypot(dx, dy) / 24, 3, 9),
  }
}

/** A sixtieth of a second; tells whether the ball has dropped in it. */
export function stepLobbyBall(lobby: LobbyBall): boolean {
  lobby.now += STEP_MS
  if (lobby.sim.moving) {
    if (!stepSim(lobby.sim, HOLE, 0).some(({ type }) => type === 'sink')) return false
    lobby.sim = makeSim(HOLE.start.x, HOLE.start.y)
    lobby.nextShotMs = lobby.now + NEXT_MS
    return true
  }
  if (lobby.now >= lobby.nextShotMs - AIM_MS) lobby.aim ??= takeAim(lobby.sim)
  if (!lobby.aim || lobby.now < lobby.nextShotMs) return false
  putt(lobby.sim, lobby.aim.angle, lobby.aim.power)
  lobby.aim = undefined
  lobby.nextShotMs = lobby.now + AGAIN_MS
  return false
}

/** How far it has drawn back for its next putt, 0 to 1. */
export const drawnBack = ({ now, nextShotMs }: LobbyBall) =>
  clamp(1 - (nextShotMs - now) / (0.7 * AIM_MS), 0, 1)
