/*
 * Lets the game play itself around the letters of a sign while the lobby is shown. The chase keeps
 * its own grid and state and has simpler rules than a real run: a bot steers the player, and a
 * catch only leads to a short rest and a new round. lobbyScene calls back into playLobby: place
 * works out the layout, paints the fair and the sign and makes the sprites, and play then steps
 * and draws the chase. So place has to run before play and playsIn, which read what it stored.
 */
import { byId } from '../kit/dom.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { clamp } from '../kit/numbers.ts'
import type { Surface } from '../kit/paint.ts'
import { drawDisc, drawGhost, stamp } from './actors.ts'
import { steer } from './bot.ts'
import { drawFair } from './fair.ts'
import { type Ghost, makeGhosts, mustChoose, turnBack } from './ghosts.ts'
import { countFood, passable, type Spot, tiles } from './maze.ts'
import { atCenter, consumeInput, DIRECTIONS, isReverse, stepEntity, tileOf } from './move.ts'
import { makePlayer } from './player.ts'
import { drawSign, signGrid, signSize } from './sign.ts'
import { makeSprites, type Sprites } from './sprites.ts'
import { treatPicture } from './treat-pictures.ts'
import type { View } from './walls.ts'
import { beyond, distancesTo } from './ways.ts'

/** Tiles a second: slower than in play, since the tiles are small. */
const SPEED = { player: 5.6, ghost: 4.6, fright: 3, eyes: 10 }
const FRIGHT_SECS = 7
const REST_SECS = 1.2
const START: Spot = { r: 7, c: 13 }
/**
 * Two on the left and two on the right, in rows 3 and 11; begin hands them out by index, so there
 * must be one for each ghost.
 */
const GHOST_STARTS: Spot[] = [1, 25].flatMap(c => [3, 11].map(r => ({ r, c })))
const TOUCH = 0.7

/** The player and the ghosts, in the lanes around the letters. */
function chase() {
  let grid = signGrid()
  const state = { simTime: 0, fright: 0, player: makePlayer(START), ghosts: [] as Ghost[], restT: 0 }
  const hunters = () => state.ghosts.filter(ghost => ghost.state === 'out')

  function begin() {
    // After a catch the next round goes on with the food that is left.
    if (!countFood(grid)) grid = signGrid()
    // The mouth is carried over so that its movement does not jump between rounds.
    state.player = { ...makePlayer(START), mouth: state.player.mouth }
    state.ghosts = makeGhosts().map((ghost, n) => ({ ...ghost, ...GHOST_STARTS[n]!, state: 'out', dc: 0 }))
    state.fright = 0
  }
  function choose(ghost: Ghost) {
    const tile = tileOf(ghost)
    Object.assign(ghost, tile, { chosen: tile })
    const isHome = ghost.state === 'eyes' && tile.r === START.r && tile.c === START.c
    // Done before the distances are measured, so a ghost that has just come home already looks for
    // the player with this choice.
    if (isHome) ghost.state = 'out'
    const steps = distancesTo(grid, [ghost.state === 'eyes' ? START : state.player])
    const ways = DIRECTIONS.filter(way => passable(grid, tile.r + way.dr, tile.c + way.dc))
    const onward = ways.filter(way => !isReverse(ghost, way))
    // Eyes never wander. The others do at every choice while frightened, and otherwise at about
    // two in five, which keeps them from all taking the same way.
    const wanders = ghost.state === 'out' && (state.fright > 0 || Math.random() < 0.4)
    const [best] = ways.sort(
      (one, other) => beyond(grid, steps, tile, one) - beyond(grid, steps, tile, other),
    )
    Object.assign(ghost, wanders ? onward[Math.floor(Math.random() * onward.length)] : best)
  }
  function eat() {
    const { r, c } = tileOf(state.player)
    // Only ghosts that are out turn back; eyes keep their course home.
    if (grid[r]![c] === tiles.power) {
      state.fright = FRIGHT_SECS
      for (const ghost of hunters()) turnBack(ghost)
    }
    // Runs after every step, also on a tile that is already empty, where it changes nothing.
    grid[r]![c] = tiles.floor
    if (!countFood(grid)) grid = signGrid()
  }

  begin()
  return {
    step(dt: number) {
      const { player } = state
      state.simTime += dt
      // After a catch everything stands still until the rest is over, and only then does a new
      // round begin.
      if (state.restT > 0) {
        state.restT -= dt
        if (state.restT <= 0) begin()
        return
      }
      state.fright = Math.max(0, state.fright - dt)
      if (atCenter(player)) {
        // The bot hunts only while more than a second of fright is left. In the last second it
        // already flees, so that it is not beside a ghost when the fright ends.
        const [hunting, prey] = state.fright > 1 ? [[], hunters()] : [hunters(), []]
        consumeInput(grid, player, steer(grid, player, hunting, prey))
      }
      stepEntity(grid, player, SPEED.player, dt)
      player.mouth += 10 * dt
      eat()
      for (const ghost of state.ghosts) {
        if (mustChoose(ghost)) choose(ghost)
        const speed = ghost.state === 'eyes' ? SPEED.eyes : state.fright > 0 ? SPEED.fright : SPEED.ghost
        stepEntity(grid, ghost, speed, dt)
        // Measured after the ghost has moved. Eyes are passed over, so an eaten ghost can neither
        // catch nor be eaten again.
        if (ghost.state !== 'out' || Math.hypot(ghost.r - player.r, ghost.c - player.c) > TOUCH) continue
        if (state.fright > 0) ghost.state = 'eyes'
        else state.restT = REST_SECS
      }
    },
    draw(surface: Surface, view: View, sprites: Sprites) {
      grid.forEach((row, r) => {
        row.forEach((code, c) => {
          if (code === tiles.pellet) stamp(surface, view, sprites.pellet, { r, c }, 0.8)
          if (code === tiles.power)
            stamp(surface, view, sprites.power, { r, c }, 0.8 + 0.2 * Math.sin(5 * state.simTime))
        })
      })
      for (const [kind, ghost] of state.ghosts.entries())
        drawGhost(surface, view, sprites, ghost, kind, state)
      if (state.restT <= 0) drawDisc(surface, view, sprites, state.player)
    },
  }
}

/** Sign and fair for a window. */
function layout({ width, height, free }: Stage) {
  // A free area narrower than the window means a desk layout, with something beside the scene.
  const onDesk = free.width < width
  const unit = signSize(1)
  // The tightest of width, height and upper limit wins, rounded down to whole pixels: on a desk,
  // room for 27.6 gives 27 and room for 40 gives 34.
  const tile = Math.floor(
    Math.min(
      (free.width - 16) / unit.width,
      ((onDesk ? 0.62 : 0.9) * free.height - 20) / unit.height,
      onDesk ? 34 : 18,
    ),
  )
  const size = signSize(tile)
  const view: View = {
    tile,
    x: Math.round(free.x + (free.width - size.width) / 2),
    y: Math.round(free.y + (onDesk ? 0.1 * free.height : 26)),
    grown: 1.2,
  }
  const horizon = onDesk ? Math.round(0.88 * height) : free.y + free.height - 14
  return { view, size, horizon }
}

/** The game plays itself around the letters of its name, over the fair. */
export function playLobby() {
  const game = chase()
  let place: ReturnType<typeof layout>
  let sprites: Sprites
  const rose = treatPicture('rose')
  rose.width = 30
  byId('lobbyInfo').querySelector('.treat')!.append(rose)

  lobbyScene({
    place(surface, stage) {
      place = layout(stage)
      const { view, size, horizon } = place
      // Pixels between the sign's lower edge and the horizon. With more than 100 the wheel stands
      // to the left at 23% of the free width, otherwise in its middle.
      const below = horizon - view.y - size.height
      byId('lobby').style.setProperty('--sign-top', `${view.y - stage.free.y}px`)
      drawFair(surface, stage.width, stage.height, {
        horizon,
        // Behind the sign; on a desk it looks over it.
        size: below > 100 ? horizon - 0.55 * view.y : 0.8 * (horizon - stage.free.y),
        tents: clamp(1.05 * below, 60, 260),
        wheelAt: (stage.free.x + (below > 100 ? 0.23 : 0.5) * stage.free.width) / stage.width,
        lit: 0.75,
      })
      drawSign(surface, view)
      sprites = makeSprites(1.2 * view.tile, Math.min(2, devicePixelRatio || 1))
    },
    playsIn: () => ({ x: place.view.x, y: place.view.y, ...place.size }),
    // A frame of 40 ms becomes two steps of 16.7 ms and one of 6.7 ms. In a full step even the
    // eyes move only 10 / 60, about 0.17 tiles.
    play(surface, _, ms) {
      // In small steps, so that nobody jumps over a crossing.
      for (let left = ms / 1000; left > 0; left -= 1 / 60) game.step(Math.min(left, 1 / 60))
      game.draw(surface, place.view, sprites)
    },
  })
}
