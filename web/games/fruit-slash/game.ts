/*
 * Ties one run of the game to the page: canvas, HUD, panels, sound, countdown and a possible duel.
 * A start resets the run and sets the loop going at once, so the field is drawn behind the
 * countdown; the run's phase turns to 'playing' when the countdown is through. From then on events
 * come back through the callbacks given to `makeRun`, until `over` opens the results. The run
 * object is shared by all of this and is reset, not replaced, between games.
 */
import { haptic } from '../kit/app.ts'
import { fillPage, quality } from '../kit/canvas.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels } from '../kit/dom.ts'
import { fixedSteps, frameLoop } from '../kit/frame-loop.ts'
import { isCalm, leap } from '../kit/motion.ts'
import { drawBadges } from './badges.ts'
import { renderLobbyBest } from './best.ts'
import { bindControls } from './controls.ts'
import { drawTip, render } from './draw.ts'
import { updateHud, updateHudTime, updateScore } from './hud.ts'
import { playLobby } from './lobby.ts'
import { fillResults } from './results.ts'
import { drawRules } from './rule-pictures.ts'
import { isStill, type Mode, makeRun, passClock, resetRun, resizeRun, windowFactor } from './run.ts'
import { show } from './show.ts'
import { sfx, startMusic, stopMusic } from './sound.ts'
import { type Stamps, stampsFor } from './stamps.ts'
import { runOut, STEP, update } from './update.ts'
import { versus } from './versus.ts'

/** Milliseconds: a page that comes back doesn't jump ahead. */
const LONGEST_FRAME = 50

export function beginGame() {
  const screens = panels('lobby', 'gameOver')
  const place = show()

  // The callbacks use `duel`, which is declared further down and itself needs `run`. So none of
  // them may be called before the setup below has passed that line.
  const run = makeRun({
    heard: sfx,
    scored() {
      updateScore(run)
      duel.scored()
    },
    sliced({ golden }, perfect) {
      haptic(perfect || golden ? 'medium' : 'light')
      if (golden) place.light(0.35)
    },
    combo(count, juice) {
      // Two fruits pour 0.25, three 0.5, and from five on it stays at 1.
      place.pour(juice, Math.min(1, 0.25 * (count - 1)))
      haptic('medium')
      leap(byId('hudScore'))
      duel.session.leap()
    },
    bombed: () => haptic('heavy'),
    missed() {
      updateHud(run)
      haptic('heavy')
    },
    ended: stopMusic,
    over: showResults,
  })

  const duel = versus({
    run,
    inLobby: () => screens.isShown('lobby'),
    start: () => startGame('rush'),
    // The countdown goes first: its callback would otherwise set the phase to 'playing' after the
    // run had ended.
    end() {
      counter.cancel()
      runOut(run)
    },
  })

  const canvas = byId<HTMLCanvasElement>('fruitCanvas')
  const surface = canvas.getContext('2d')!
  let stamps!: Stamps
  /** Figures and faces cover the window down to here. */
  let top = 0
  // `quality` wants a resize and `fillPage` wants the scale from `quality`, so an empty function
  // stands here until both exist.
  let resize = () => {}
  const picture = quality('fruitPerf', () => resize())
  resize = fillPage(
    canvas,
    () => picture.scale,
    (width, height) => {
      resizeRun(run, width, height)
      const [scale, size] = [picture.scale, windowFactor(run)]
      // Stamps are made anew only when scale or window factor changes. On the first call there are
      // none yet, hence the `?.`.
      if (stamps?.scale !== scale || stamps.size !== size) stamps = stampsFor(scale, size)
      top = figuresEnd()
    },
  )
  function figuresEnd() {
    const figures = document.querySelector(duel.session.active ? '.mp-strip' : '.game-hud')
    return figures?.getBoundingClientRect().bottom ?? 0
  }

  const controls = bindControls(run, () => byId('hint').classList.add('faded'))

  let frameAt = 0
  let now = 0
  const steps = fixedSteps(() => update(run, STEP, now), 1000 * STEP)
  const loop = frameLoop(
    (ms, at) => {
      // `ms` is capped at 50, `at` is not. After a gap of 200 ms the steps play 50 and the other
      // 150 go to the clock as 0.15 s. `frameAt` must still hold the last frame here.
      if (run.phase === 'playing') picture.frame(at)
      // Two who play against each other have the same time, however slowly one of the phones draws.
      if (duel.session.active) passClock(run, (at - frameAt - ms) / 1000)
      frameAt = now = at
      controls.step(ms / 1000, at)
      steps(ms)
      if (run.phase === 'playing') updateHudTime(run)
      draw()
      // At rest the loop ends itself; `startGame` sets it going again.
      if (isStill(run)) loop.stop()
    },
    { capMs: LONGEST_FRAME },
  )

  function draw() {
    const shake = run.shake > 0.5 && !isCalm() ? run.shake : 0
    // A shake of 10 moves the picture by up to 5 pixels each way.
    const [x, y] = [shake * (Math.random() - 0.5), shake * (Math.random() - 0.5)]
    place.follow(run, x, y)
    surface.clearRect(0, 0, run.width, run.height)
    surface.save()
    surface.translate(x, y)
    render(surface, stamps, run, now)
    surface.restore()
    // Drawn after the restore, so badges and tip keep still while the field shakes.
    drawBadges(surface, stamps, run, top, now)
    if (controls.tip) drawTip(surface, stamps, controls.tip)
  }

  const counter = countdown({
    layer: byId('countdown'),
    stepMs: 800,
    tailMs: 600,
    tick(_, last) {
      sfx(last ? 'go' : 'count')
      haptic(last ? 'medium' : 'light')
    },
  })

  function startGame(mode: Mode) {
    // A duel is played as 'rush', whichever button was pressed.
    resetRun(run, duel.session.active ? 'rush' : mode)
    screens.show()
    document.body.classList.add('in-match')
    place.stayLit(false)
    updateHud(run)
    // Measured after the HUD boxes were shown or hidden, as that can move its lower edge.
    top = figuresEnd()
    loop.start()
    counter.start(() => {
      run.phase = 'playing'
      // Frames ran during the countdown too; a duel's clock is measured from this moment.
      frameAt = performance.now()
      duel.begin()
      updateScore(run)
      startMusic()
    })
  }

  function showResults() {
    duel.finish(run.score)
    document.body.classList.remove('in-match')
    const sound = fillResults(run)
    sfx(sound)
    place.stayLit(sound === 'best' || duel.session.active)
    screens.show('gameOver')
  }

  function toLobby() {
    run.phase = 'lobby'
    loop.stop()
    screens.show('lobby')
  }

  updateHud(run)
  renderLobbyBest()
  drawRules()
  playLobby()
  byId('classicBtn').addEventListener('click', () => startGame('classic'))
  byId('rushBtn').addEventListener('click', () => startGame('rush'))
  byId('againBtn').addEventListener('click', () => startGame(run.mode))
  byId('menuBtn').addEventListener('click', toLobby)
}
