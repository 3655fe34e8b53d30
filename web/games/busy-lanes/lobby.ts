/*
 * Plays an endless scene behind the lobby, in which three bots cross a short road towards the
 * sign. Whenever the page is laid out, place works out the scale and the number of lanes, and
 * begin makes road and bots anew. Each frame then moves the run on, lifts chickens onto the
 * letters and sends those that have rested back to the start. The map over links these steps: a
 * crash or an arrival enters a player, and the bot gets no move until the entry is gone.
 */
import { lobbyScene, type Stage as Page } from '../kit/lobby-scene.ts'
import { clamp } from '../kit/numbers.ts'
import { botDecide } from './bot.ts'
import { type Player, place, spawnPlayer } from './chicken.ts'
import { type Lane, layLane, START_LANE, TILE } from './road.ts'
import { animate, type Run } from './run.ts'
import type { Look } from './scene/camera.ts'
import { LETTER_HIGH } from './scene/letters.ts'
import { makeSign, SIGN_WIDE } from './scene/sign.ts'
import type { Stage } from './scene/stage.ts'

const TURN: Look['turn'] = [50, 11, 0]
/**
 * The tilt shortens what lies on the ground to cos 50° ≈ 0.64 of its length and, by RISE, what
 * stands upright to sin 50° ≈ 0.77. The turn of 11° takes about 2 % off the width.
 */
const [SLOPE, ACROSS] = [Math.cos((TURN[0] * Math.PI) / 180), Math.cos((TURN[1] * Math.PI) / 180)]
const RISE = Math.sin((TURN[0] * Math.PI) / 180)
/** Height of the line above the title. */
const EYEBROW = 26
const REST_MS = 1300
const COLORS = ['#ffffff', '#3b82f6', '#f59e0b']

/** From the sign down to the start: never more than three roads without a rest. */
const KINDS: Lane['type'][] = ['car', 'truck', 'car', 'forest', 'truck', 'car', 'forest', 'car', 'truck']

function layout({ width, height, free }: Page) {
  const onDesk = free.width < width
  const room = free.height - EYEBROW
  // The tighter of width and height decides, and 1.15 is the limit on large screens.
  const scale = Math.min(
    (0.88 * free.width) / SIGN_WIDE / ACROSS,
    (0.56 * room) / (2.2 * LETTER_HIGH * RISE),
    1.15,
  )
  const letter = LETTER_HIGH * RISE * scale
  const lane = TILE * SLOPE * scale
  const foot = free.y + EYEBROW + (onDesk ? 12 : 4) + 2.16 * letter
  const bottom = onDesk ? height : free.y + free.height
  return {
    scale,
    /** Lanes between the sign and the start. */
    lanes: clamp(Math.floor((bottom - foot) / lane - 1.4), 2, KINDS.length),
    behind: (1.16 * letter) / SLOPE / scale,
    at: { x: free.x + free.width / 2, y: foot },
    height: Math.min(height, bottom),
  }
}

/** Chickens on their way to the game's name. Who gets there sits on its letters. */
export function playLobby(stage: Stage) {
  const sign = makeSign()
  let now = 0
  let look: Look | undefined
  let goal = START_LANE
  // Who has crashed or arrived, and when by the scene's own clock.
  const over = new Map<Player, number>()
  const run: Run = {
    road: { lanes: [], random: Math.random },
    players: [],
    frameAt: undefined,
    happens: {
      crashed(player) {
        stage.burst(player)
        over.set(player, now)
      },
      landed(player) {
        if (player.state.lane < goal) return
        over.set(player, now)
        sign.press(player.state.x)
      },
    },
  }

  function begin(lanes: number) {
    goal = START_LANE + lanes + 1
    // KINDS is read from the sign downwards: with 3 lanes, the one below the goal is KINDS[0] and
    // the one after the start is KINDS[2]. Lanes outside that stretch are field.
    const kindOf = (index: number) =>
      index > START_LANE && index < goal ? KINDS[goal - index - 1]! : 'field'
    run.road.lanes = Array.from({ length: 40 }, (_, index) => layLane(index, kindOf(index), Math.random))
    const lobby = new window.MultiplayerCore!.Lobby()
    run.players = COLORS.map((color, n) => {
      // The callback reads player, which is assigned further down, so it can run only after this
      // step is done.
      const added = lobby.addBot(() => (over.has(player) ? null : botDecide(player, run.road)), {
        cooldownMs: 280,
      })
      added.color = color
      const player = spawnPlayer(added, TILE / 2, 5 + 2 * n)
      return player
    })
    over.clear()
    run.frameAt = undefined
  }

  const draw = (ms: number) =>
    // The world ends behind the upper word.
    stage.draw(goal - 12, { x: 0, y: (goal - START_LANE) * TILE }, ms, look)
  const show = () => {
    // Before the first layout there is no view to draw with.
    if (!look) return
    stage.show(run.road, run.players, sign.root)
    draw(0)
  }

  lobbyScene({
    place(_, page) {
      const { lanes, behind, ...seen } = layout(page)
      look = { turn: TURN, ...seen }
      begin(lanes)
      sign.put((goal - START_LANE) * TILE, behind)
      show()
    },
    playsIn: () => ({ x: 0, y: 0, width: 1, height: 1 }),
    play(_, __, ms) {
      // Time counts only while the scene plays, so rests and hops don't jump ahead after a pause.
      now += ms
      animate(run, now)
      sign.step(ms)
      for (const { state } of run.players) {
        const high = sign.heightAt(state.x)
        // This comes after animate, since landing sets z to 0. In the last hop the letter's height
        // is added bit by bit and is complete after about 154 of 200 ms.
        if (state.lane === goal) state.z = high
        // It leaps up there.
        else if (state.lane === goal - 1 && state.moves[0] === 'up')
          state.z += high * Math.min(1, (1.3 * (now - state.stepStart!)) / 200)
      }
      for (const [player, since] of over) {
        if (now - since < REST_MS) continue
        over.delete(player)
        // A crash has set this to false, and botDecide gives no moves to the dead.
        player.alive = true
        place(player.state, START_LANE, 4 + Math.floor(8 * Math.random()))
      }
      draw(ms)
    },
  })
  return show
}
