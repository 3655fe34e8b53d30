/*
 * Runs a battle without a player as the moving background of the lobby. `layout` finds room for
 * title and field, `place` paints what stands still, and `play` advances the battle in fixed steps
 * and draws each frame over it. Battle, effects and ground are shared variables that `begin`
 * replaces together, so the callbacks read them afresh each time. `place` has to run before
 * `play`, since it sets the layout and creates the first battle.
 */
import { fixedSteps } from '../kit/frame-loop.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { clamp } from '../kit/numbers.ts'
import { picture } from '../kit/paint.ts'
import { type Battle, type Happenings, makeBattle } from './battle.ts'
import { type BotMemory, botPlay } from './bot.ts'
import { render } from './draw.ts'
import { hang, moonPicture, sailsOf } from './far.ts'
import { type Fx, makeFx, muzzleFlash, spawnExplosionFx, updateFx } from './fx.ts'
import { paintCrater, repaintTerrain } from './ground.ts'
import { drawSky, millsAt } from './sky.ts'
import { drawTitle, titleBlast, titleRatio } from './title.ts'
import { commitShot, prepareShot, RATE, step } from './turns.ts'
import type { View } from './view.ts'

/** Rows of the field between which the hills lie. */
const [HILLS, FOOT] = [270, 545]

function layout({ width, height, free }: Stage) {
  // Where something takes up part of the width, the free area is narrower than the stage.
  const isDesk = free.width < width
  const wide = Math.min(
    free.width - 40,
    isDesk ? 560 : 330,
    ((isDesk ? 0.4 : 0.56) * free.height) / titleRatio,
  )
  const title = {
    x: free.x + (free.width - wide) / 2,
    y: free.y + (isDesk ? 0.04 * free.height : 2),
    width: wide,
  }
  const below = title.y + wide * titleRatio
  // The hills reach up behind the title where there is little room.
  const foot = isDesk ? height - 0.1 * height : free.y + free.height + 18
  // As near as both tanks stay in sight.
  const nearest = Math.min(0.9, (free.width - 76) / 740)
  // The 275 rows from HILLS to FOOT should fill the gap below the title: 220 pixels give 0.8. The
  // lower bound is the scale at which 1000 units span the free width.
  const scale = clamp((foot - below) / (FOOT - HILLS), free.width / 1000, nearest)
  const field: View = {
    x: free.x + (free.width - 1000 * scale) / 2,
    y: foot - FOOT * scale,
    scale,
    width,
    height: isDesk ? height : free.y + free.height + 40,
    top: free.y,
    // Beside the name's shorter line.
    moon: isDesk
      ? { x: title.x + 0.98 * wide, y: title.y + 0.7 * wide * titleRatio, r: 0.08 * wide }
      : { x: title.x + 1.02 * wide, y: title.y + 0.6 * wide * titleRatio, r: 0.072 * wide },
  }
  return { title, field }
}

/** Two bots fight under the title, on ground that gives way. */
export function playLobby() {
  let place: ReturnType<typeof layout>
  let ground: HTMLCanvasElement
  let battle: Battle
  let fx: Fx
  let memories: Record<string, BotMemory>
  let [clock, drift] = [0, 0]

  const happens: Partial<Happenings> = {
    fired: tank => muzzleFlash(fx, battle, tank),
    exploded(at, blastR) {
      spawnExplosionFx(fx, at, blastR)
      paintCrater(ground.getContext('2d')!, battle, place.field, { ...at, r: blastR })
    },
  }
  function begin() {
    // The battle comes before the ground, which is painted from its terrain.
    battle = makeBattle(Math.random, false, happens)
    fx = makeFx()
    memories = { host: { powAdj: 0, angAdj: 0 }, rival: { powAdj: 0, angAdj: 0 } }
    layGround()
  }
  function layGround() {
    const { width, height } = place.field
    // The terrain is kept as a picture of its own: a frame merely copies it, and an explosion
    // paints just its crater into it.
    ground = picture(width, height, surface => repaintTerrain(surface, battle, place.field))
  }
  const steps = fixedSteps(() => {
    const { phase, steps, shooter } = battle
    if (phase === 'ended' && steps > 3 * RATE) begin()
    // Goes on counting after the end, as the wait of 3 s above reads this number.
    if (phase === 'ended') battle.steps++
    // Each bot waits 0.7 s before it fires, so that the turns can be told apart.
    if (phase === 'aiming' && steps > 0.7 * RATE) {
      botPlay(battle, shooter, 'normal', memories[shooter]!)
      commitShot(battle, shooter, prepareShot(battle, battle.tanks[shooter]))
    }
    step(battle)
    updateFx(fx, battle)
  }, 1000 / RATE)

  lobbyScene({
    place(surface, stage, layer) {
      place = layout(stage)
      const { field, title } = place
      drawSky(surface, field, false)
      drawTitle(surface, title.x, title.y, title.width)
      const moon = moonPicture()
      hang(moon, field.moon!)
      layer.append(
        moon,
        ...millsAt(field).map(mill => sailsOf(mill).canvas),
        titleBlast(title.x, title.y, title.width),
      )
      // A new size keeps the battle that is running and only paints its ground again.
      if (battle) layGround()
      else begin()
    },
    playsIn: ({ width }) => ({ x: 0, y: 0, width, height: place.field.height }),
    play(surface, _stage, ms) {
      clock += ms
      steps(ms)
      const { field } = place
      surface.drawImage(ground, 0, 0, field.width, field.height)
      // 100 units a second, whatever the frame rate.
      drift += (ms / 1000) * 100
      render(surface, { battle, fx, view: field, now: clock, canAct: false, drift })
    },
  })
}
