/*
 * Turns the state and the events of a battle into pictures, sounds, shakes and light. The ground
 * has a canvas of its own that is painted whole on a resize or a new battle and otherwise gets new
 * craters only, while the moving things are cleared and drawn anew on top. The battle calls
 * `happens` as things occur, `step` moves the effects on, and `frame` draws. The battle is fetched
 * through a function each time, so a new one can take its place; `begin` must follow then, to drop
 * old effects and lay the new ground.
 */
import { haptic } from '../kit/app.ts'
import { fillPage, type Quality, quality } from '../kit/canvas.ts'
import { byId } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { world } from '../kit/world.ts'
import { type Battle, type Happenings, seenWind, seenX } from './battle.ts'
import { camera } from './camera.ts'
import { HEALTH, SHIELD } from './colours.ts'
import { render } from './draw.ts'
import { aboveTank } from './draw-tank.ts'
import { HEAL_AMOUNT } from './drops.ts'
import { far } from './far.ts'
import type { Point } from './flight.ts'
import {
  addShake,
  makeFx,
  muzzleFlash,
  spawnExplosionFx,
  spawnFloater,
  spawnPickupFx,
  throwUp,
  updateFx,
} from './fx.ts'
import { paintCrater, repaintTerrain } from './ground.ts'
import { drawSky } from './sky.ts'
import { sfx } from './sound.ts'
import { unearthed } from './treasures.ts'
import { fieldView, least } from './view.ts'

/** Units that the streaks drift in so many milliseconds. */
const driftOf = (wind: number, ms: number) => (ms / (10 - Math.min(8, Math.abs(wind)))) * Math.sign(wind)

/** Everything that is seen and heard of a battle. */
export function show(battle: () => Battle, canAct: () => boolean, aim: () => Point | undefined) {
  let view = fieldView()
  let fx = makeFx()
  let drift = 0
  const [ground, moving] = ['groundCanvas', 'battleCanvas'].map(id => byId<HTMLCanvasElement>(id)) as [
    HTMLCanvasElement,
    HTMLCanvasElement,
  ]
  const [earth, surface] = [ground.getContext('2d')!, moving.getContext('2d')!]
  const place = world((sky, _width, _height, lit) => drawSky(sky, fieldView(), lit))
  const distance = far()
  const lens = camera(byId('field'))

  const layGround = () => {
    if (battle().phase !== 'lobby') repaintTerrain(earth, battle(), view)
  }
  fillPage(
    ground,
    () => Math.min(2, devicePixelRatio || 1),
    () => {
      // The view comes first, since the two calls below work from it.
      view = fieldView()
      distance.lay(view)
      layGround()
    },
  )
  // `quality` wants its callback before `fillPage` has returned the real function. The arrow looks
  // `resize` up when it is called, so the later assignment counts.
  let resize = () => {}
  const picture: Quality = quality('artilleryPerf', () => resize())
  resize = fillPage(moving, () => picture.scale, draw)

  function draw(now = performance.now()) {
    if (battle().phase === 'lobby') return
    surface.clearRect(0, 0, view.width, view.height)
    render(surface, { battle: battle(), fx, view, now, canAct: canAct(), drift, aim: aim() })
  }

  // From the battle's units to the page's; `seenX` comes first, as it gives the x on the side
  // where this player sees it.
  const onPage = ({ x, y }: Point): Point => ({
    x: view.x + seenX(battle(), x) * view.scale,
    y: view.y + y * view.scale,
  })
  const above = (tank: Point, up: number, text: string, colour: string, big = false) =>
    spawnFloater(
      fx,
      seenX(battle(), tank.x),
      tank.y - least(view, up, up) - aboveTank(view),
      text,
      colour,
      big,
    )

  const happens: Happenings = {
    fired(tank) {
      muzzleFlash(fx, battle(), tank)
      sfx('fire')
    },
    split: () => sfx('pop'),
    // Over the damage, which comes with it.
    shielded: tank => above(tank, 44, 'SHIELD', SHIELD),
    hurt(tank, damage, isDirect) {
      above(tank, 20, `-${damage}`, isDirect ? '#fca5a5' : '#fde047', isDirect)
      addShake(fx, isDirect ? 16 : 10)
      // A hit on the player's own tank is felt in the hand, one on the rival lights up the
      // distance.
      if (tank === battle().tanks.host) haptic('heavy')
      else place.light(isDirect ? 1 : 0.6)
    },
    exploded(at, blastR, isDirect) {
      // The crater must have been carved before this is called, for the last one in the list is
      // taken as this blast's.
      const crater = battle().terrain.craters.at(-1)!
      paintCrater(earth, battle(), view, crater)
      // Effects live in seen coordinates, so what comes from the battle goes through `seenX`
      // first.
      const seen = { x: seenX(battle(), at.x), y: at.y }
      spawnExplosionFx(fx, seen, blastR)
      for (const { x, y, image } of unearthed(battle(), crater))
        throwUp(fx, { x: seenX(battle(), x), y }, image)
      sfx('boom')
      addShake(fx, isDirect ? 16 : 8)
      distance.wake()
    },
    taken(tank, { x, y, kind }) {
      const isHealth = kind === 'health'
      above(tank, 30, isHealth ? `+${HEAL_AMOUNT}` : 'SHIELD', isHealth ? HEALTH : SHIELD)
      spawnPickupFx(fx, { x: seenX(battle(), x), y }, isHealth ? HEALTH : SHIELD)
      sfx('pickup')
    },
  }

  return {
    happens,
    // A function and not the value, because `view` is replaced on a resize.
    screenView: () => view,
    /** A new battle, or the same one from the other side. */
    begin() {
      fx = makeFx()
      place.stayLit(false)
      distance.sleep()
      layGround()
      if (!isCalm()) byId('field').animate({ opacity: [0, 1] }, 250)
    },
    step() {
      updateFx(fx, battle())
      const flying = battle().shots.at(-1)
      // `idx` can run past the end of the path; the last point then stands for it.
      if (flying) distance.watch(onPage(flying.points[Math.min(flying.idx, flying.points.length - 1)]!))
    },
    frame(ms: number, now: number) {
      picture.frame(now)
      const wind = seenWind(battle(), battle().wind)
      // The drift is summed up, so a change of wind alters its speed without a jump. With wind 4,
      // 12 ms add 12 / (10 - 4) = 2 units; beyond 8 it gets no faster, which keeps the divisor at
      // 2 or more.
      drift += driftOf(wind, ms)
      distance.blow(wind)
      lens.follow(battle(), view)
      lens.shake(fx)
      draw(now)
    },
    end(hasWon: boolean) {
      place.stayLit(hasWon)
    },
  }
}
