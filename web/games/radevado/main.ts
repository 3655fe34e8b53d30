/*
 * Wires the page together: the run's events become sound, sparks, lamps, score and messages to
 * other players, and a frame loop steps the run, moves the view and draws. A flight goes from
 * `startRun` through the countdown to playing, perhaps on to watching others, and ends in
 * `showGameOver`, which stops the loop. Solo flights, duels and rooms all share the one `run` and
 * `view`; `link` picks whose connection is used. Nothing may call the run's events before the
 * whole module has run, as they use constants made further down.
 */
import '../kit/page.css'
import '../kit/room.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { fillPage, quality } from '../kit/canvas.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels } from '../kit/dom.ts'
import { fixedSteps, frameLoop } from '../kit/frame-loop.ts'
import { ease } from '../kit/numbers.ts'
import { joinByAddress } from '../kit/room-link.ts'
import { type Bird, STEP } from './bird.ts'
import { bindControls } from './controls.ts'
import { BIRD_X, painter, screenX } from './draw.ts'
import type { View } from './far.ts'
import { courseTop, fadeHint, hideHint, resetHud, showMedal, showRanks, showScore } from './hud.ts'
import { playLobby } from './lobby.ts'
import { botPicker } from './picker.ts'
import { broadcaster, peerNames } from './relay.ts'
import { fillResults, showBest } from './results.ts'
import { rooms } from './rooms.ts'
import { camera, flapOwn, land, layRun, makeRun, stepRun, watchRivals } from './run.ts'
import { skyAt } from './sky.ts'
import { skyLayer } from './sky-layer.ts'
import { pad, play } from './sound.ts'
import { sparks } from './sparks.ts'
import { versus } from './versus.ts'

const screens = panels('lobby', 'groupLobby', 'gameOver')
const bots = botPicker()
const names = peerNames()
const scene = painter()
const fx = sparks()
/**
 * The pending switch to the result; `startRun` cancels it.
 */
let results: ReturnType<typeof setTimeout> | undefined

const run = makeRun({
  flapped() {
    const { x, y } = ownPlace()
    fx.flap(x, y)
    play('flap')
    link()?.sendInput('flap')
  },
  passed() {
    const { score } = run.bird
    const { x, y } = ownPlace()
    fx.text(x + 30, y - 26, '+1', '#ffd966')
    // The score is already raised here, and pipes count from 0: a score of 1 lights pipe 0.
    scene.light(score - 1, performance.now())
    sky.show(skyAt(score))
    showScore(score)
    play('ding')
    haptic('light')
    if (!group.room.state) duel.session.update(score)
  },
  // The seven lamps get times from 0 to 540 ms ahead. Until its time comes, the painter's clamp
  // keeps a pipe dark, so they go on one after the other.
  medal(medal) {
    showMedal('medalChip', medal)
    // The whole way ahead lights up.
    for (let ahead = 0; ahead < 7; ahead++)
      scene.light(run.bird.score + ahead, performance.now() + 90 * ahead)
    sky.flare()
    duel.session.leap()
    play('medal')
    haptic('medium')
  },
  died() {
    const { x, y } = ownPlace()
    fx.burst(x, y, '#ffd966', 22)
    fx.shake()
    hideHint()
    play('crash')
    haptic('heavy')
    tellEnd()
  },
  botOut(bot) {
    burstOut(bot, 14)
    const { x, y } = placeOf(bot)
    fx.text(x, y - 24, `${bot.name} OUT`, '#fb7185')
  },
  ghostOut: ghost => burstOut(ghost, 14),
  over(resultsAfterMs) {
    results = setTimeout(showGameOver, resultsAfterMs)
  },
})

const duel = versus({
  run,
  names,
  start: startRun,
  endAlone() {
    land(run)
    tellEnd()
  },
})
const group = rooms({ run, names, screens, start: startRun })
/**
 * Looked up at each use, since there may be no link yet, or none at all. A room's goes before a
 * duel's.
 */
const link = () => group.room.link ?? duel.session.link
const broadcast = broadcaster(link, () => run.bird)

/**
 * Ends the player's own flight for the others: no more positions, then the death, then the final
 * score. Without a room's link the score goes to the duel's session, in a solo flight too.
 */
function tellEnd() {
  const { score } = run.bird
  broadcast.stop()
  link()?.sendInput('dead', { p: score })
  if (group.room.link) group.room.link.sendFinish(score)
  else duel.session.finish(score)
}

/**
 * One object for good, changed in place: `layCourseOut` sets the size, the loop and `resetRun` set
 * `at`.
 */
const view: View = { width: 0, height: 0, at: 0 }
/** Where the course begins, in pixels from the top of the window. */
let top = 0
/**
 * Pixels below the course's top, not the window's. `draw` moves the surface by `top` before the
 * sparks are drawn, so both agree.
 */
const placeOf = ({ d, y }: Bird) => ({ x: screenX(view, d), y: y * view.height })
const ownPlace = () => ({ x: BIRD_X * view.width, y: run.bird.y * view.height })
function burstOut(bird: Bird & { tint: string }, count: number) {
  const { x, y } = placeOf(bird)
  fx.burst(x, y, bird.tint, count)
}

const canvas = byId<HTMLCanvasElement>('gameCanvas')
const surface = canvas.getContext('2d')!
const sky = skyLayer([...document.querySelectorAll<HTMLCanvasElement>('.sky')], byId('flare'))
function draw(now: number) {
  const time = skyAt(run.bird.score)
  // Behind the lobby and the result there is just the landscape: no birds, pipes or shaking.
  const isStill = run.phase === 'lobby' || screens.isShown('gameOver')
  const [x, y] = isStill ? [0, 0] : fx.offset()
  surface.clearRect(0, 0, innerWidth, innerHeight)
  surface.save()
  surface.translate(x, top + y)
  if (isStill) scene.drawPlace(surface, view, time, now)
  else {
    scene.draw(surface, view, run, time, now)
    fx.draw(surface)
  }
  surface.restore()
}
/** The two players of a duel stand above every opening, so the course is a little lower there. */
function layCourseOut() {
  // With a height of 800 and 140 pixels to keep free, it is (140 - 80) / 0.9 = 66.7. The course is
  // then 733.3 high, and its highest opening starts at 66.7 + 73.3 = 140.
  top = courseTop(innerHeight)
  Object.assign(view, { width: innerWidth, height: innerHeight - top })
  scene.size(view.width, view.height, picture.scale, top)
}
/**
 * `quality` wants a callback before `fillPage` has returned one, and `fillPage` needs the scale
 * from `quality`. The arrow function looks `resize` up when called; passing `resize` itself would
 * hand over this empty one for good.
 */
let resize = () => {}
const picture = quality('radevadoPerf', () => resize())
resize = fillPage(
  canvas,
  () => picture.scale,
  (width, height) => {
    // The view has to fit the new size before anything is drawn. The drawing at the end is needed
    // because a resized canvas is empty and the loop may be standing still.
    layCourseOut()
    sky.size(width, height)
    sky.show(skyAt(run.bird.score))
    draw(performance.now())
  },
)

const steps = fixedSteps(() => stepRun(run), STEP * 1000)
const loop = frameLoop((ms, now) => {
  const flying = run.phase === 'playing' || run.phase === 'spectate'
  if (flying) picture.frame(now)
  steps(ms)
  watchRivals(run, ms)
  if (flying) showRanks(run)
  byId('skipBtn').classList.toggle('hidden', !maySkip())
  if (run.phase === 'playing') pad.follow(run.bird.score)
  // While the bird lives the view is locked to it, which keeps it at `BIRD_X`. After its death the
  // view glides to the camera's target, and once the run is over it rests.
  if (run.phase !== 'over') view.at = run.bird.alive ? run.bird.d : ease(view.at, camera(run, now), ms / 250)
  fx.step(ms / 1000)
  draw(now)
})

const counter = countdown({
  layer: byId('countdown'),
  words: ['3', '2', '1'],
  stepMs: 1000,
  tailMs: 1000,
  tick: () => play('count'),
})

function resetRun() {
  const room = group.room.state
  // Equal seeds lay equal courses, so players of one room or one duel meet the same pipes. A solo
  // flight draws a new course each time.
  const seed = group.seed() || duel.session.link?.matchId || `solo-${Math.floor(Math.random() * 1e9)}`
  // Bots fly in solo flights only.
  layRun(run, seed, room || duel.session.active ? 0 : bots.count)
  scene.begin()
  fx.clear()
  resetHud()
  pad.reset()
  sky.show(skyAt(0))
  view.at = 0
}

function startRun() {
  // A second start during the countdown or the flight is ignored; one while watching others is
  // allowed.
  if (run.phase === 'countdown' || run.phase === 'playing') return
  // Otherwise the last flight's result could pop up in this one and stop its loop.
  clearTimeout(results)
  duel.begun()
  screens.show()
  // On a desk the players of a duel have just moved to its sides.
  layCourseOut()
  resetRun()
  run.phase = 'countdown'
  steps.reset()
  loop.start()
  counter.start(() => {
    run.phase = 'playing'
    run.clock = performance.now()
    play('go')
    haptic('medium')
    fadeHint()
    broadcast.start()
  })
}

/** Whoever waits for bots only need not wait: they fly to their ends at once. */
const maySkip = () => run.phase === 'spectate' && ![...run.ghosts.values()].some(({ alive }) => alive)
/**
 * Each pass is a sixtieth of a second, so the limit is about 28 minutes of flight; it keeps the
 * page from hanging should the run not end. Living rivals forbid skipping, as their flights happen
 * elsewhere in real time.
 */
function skip() {
  for (let n = 0; n < 100_000 && maySkip(); n++) stepRun(run)
}

function showGameOver() {
  loop.stop()
  broadcast.stop()
  pad.stop()
  if (fillResults(run, !!link())) play('best')
  screens.show('gameOver')
  // The loop has stopped, so this is the last picture. It comes after the panel is shown, which
  // makes `draw` leave out birds and pipes.
  draw(performance.now())
}

function toLobby() {
  run.phase = 'lobby'
  showBest()
  screens.show('lobby')
}

byId('startBtn').addEventListener('click', duel.pressStart)
byId('againBtn').addEventListener('click', startRun)
byId('lobbyBtn').addEventListener('click', toLobby)
byId('skipBtn').addEventListener('click', skip)
bindControls(() => flapOwn(run))
showBest()
playLobby()
duel.unlessDuel(() => void joinByAddress(group.room))
