/*
 * Puts the game together: one race object is shared by the simulation, the drawing, the figures,
 * the duel and the lobby. startMatch lays out a run and starts the frame loop, and after the
 * countdown beginPlay lets the simulation move. Each frame of play takes fixed steps, looks for
 * the end, then updates effects, ghost and figures and draws. endMatch stops all this and shows
 * the results, from where a rematch or the lobby follows.
 */
import '../kit/page.css'
import './style.css'
import icon from '../catalog/icons/racer.svg?raw'
import { haptic } from '../kit/app.ts'
import { fillPage, quality } from '../kit/canvas.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels } from '../kit/dom.ts'
import { fixedSteps, frameLoop } from '../kit/frame-loop.ts'
import { isCalm } from '../kit/motion.ts'
import { runClock } from '../kit/run-clock.ts'
import { world } from '../kit/world.ts'
import { simBots } from './bots.ts'
import { bindControls } from './controls.ts'
import { simStep } from './drive.ts'
import { stepEffects } from './effects.ts'
import { lerpGhost } from './ghost.ts'
import { resetHud, updateHud } from './hud.ts'
import { playLobby } from './lobby.ts'
import { beginPlay, endPlay, type Happens, isOver, layOut, type Mode, makeRace, rampUp } from './race.ts'
import { bestOf, renderBest, showResults } from './results.ts'
import { type View, viewOf } from './scene/project.ts'
import { scene } from './scene/scene.ts'
import { type SkyView, skyView } from './scene/sky.ts'
import { engineUpdate, sfx, startMusic, stopSound } from './sound.ts'
import { STEP } from './tuning.ts'
import { versus } from './versus.ts'
import { drawEvening } from './world.ts'

document
  .querySelector('link[rel="icon"]')
  ?.setAttribute('href', `data:image/svg+xml,${encodeURIComponent(icon)}`)
const screens = panels('lobby', 'gameOver')
const evening = world(drawEvening)

/** Two players of a match drive the same road. */
const seed = () => new URLSearchParams(location.search).get('match') || `solo-${Date.now()}`

const happens: Happens = {
  boosted() {
    sfx('nitro')
    haptic('medium')
  },
  crashed() {
    sfx('crash')
    haptic('heavy')
  },
  skimmed(multiplier) {
    sfx('miss')
    haptic('light')
    // From the third pass of a chain on. duel is made further down, which works because nothing is
    // skimmed before this module has run through.
    if (multiplier >= 3) duel.session.leap()
  },
  passedBest() {
    sfx('win')
    haptic('medium')
  },
}
const race = makeRace(happens, { seed: seed() })
// Given afterwards, since this clock asks the race itself whether it is a duel.
race.now = runClock(() => race.inDuel)

const canvas = byId<HTMLCanvasElement>('raceCanvas')
const surface = canvas.getContext('2d', { alpha: false })!
const road = scene()
let view: View
let sky: SkyView

function draw(now: number, ms: number) {
  // For those who want little motion, shake and sparks are emptied before each drawing, whatever
  // the simulation has added.
  if (isCalm()) Object.assign(race, { shake: 0, sparks: [] })
  surface.save()
  if (race.shake)
    surface.translate((race.random() - 0.5) * 12 * race.shake, (race.random() - 0.5) * 8 * race.shake)
  road.render(surface, race, view, now, ms, sky)
  surface.restore()
}
/**
 * quality and fillPage need each other: the one calls resize, the other reads picture.scale. The
 * empty function holds the place until fillPage has returned the real one.
 */
let resize = () => {}
const picture = quality('racerPerf', () => resize())
resize = fillPage(
  canvas,
  () => picture.scale,
  (width, height) => {
    view = viewOf(width, height)
    sky = skyView(view, picture.scale)
    // A canvas is blank after its size was set, so the picture is drawn again without letting time
    // pass. In the lobby another scene does the drawing.
    if (race.phase !== 'lobby') draw(performance.now(), 0)
  },
)

const steps = fixedSteps(() => {
  simStep(race)
  if (!race.inDuel) simBots(race, STEP)
})
const loop = frameLoop((ms, now) => {
  if (race.phase === 'playing') {
    // Only play says how fast this phone is.
    picture.frame(now)
    steps(ms)
    engineUpdate(race)
    rampUp(race)
    // Checked after the steps and before drawing. Returning leaves the last frame's picture on the
    // canvas.
    if (isOver(race)) return endMatch()
  }
  // From here on the countdown is served as well, because the loop starts before it.
  stepEffects(race, ms / 1000)
  lerpGhost(race, ms / 1000)
  updateHud(race)
  draw(now, ms)
})

const duel = versus({
  race,
  inLobby: () => screens.isShown('lobby'),
  start: () => startMatch('sprint'),
  end: endMatch,
  showFace: road.showFace,
})
const counter = countdown({
  layer: byId('countdown'),
  words: ['3', '2', '1'],
  stepMs: 1000,
  tailMs: 1000,
  tick: () => sfx('count'),
})

function startMatch(mode: Mode) {
  // A duel is a sprint whatever was asked for. With a match in the address a rematch gets the same
  // road; a solo run gets a new seed from the time.
  layOut(race, seed(), race.inDuel ? 'sprint' : mode)
  // Has to follow layOut, which sets the mode that is read here.
  race.bestScore = bestOf(race.mode)
  steps.reset()
  evening.stayLit(false)
  screens.show()
  document.body.classList.add('in-match')
  resetHud(race)
  startMusic()
  loop.start()
  counter.start(() => {
    beginPlay(race)
    sfx('go')
    haptic('medium')
    // A hidden page draws no frames, but the other one waits for its end.
    duel.tell(() => isOver(race) && endMatch())
  })
}

function endMatch() {
  // Comes first: it settles the score that showResults reads. With the phase 'over', isOver
  // answers false, so the frame loop and the duel's check don't end the same run twice.
  endPlay(race)
  loop.stop()
  // A countdown that went on would call beginPlay on a race that is over.
  counter.cancel()
  controls.release()
  stopSound()
  document.body.classList.remove('in-match')
  duel.finish()
  sfx('win')
  showResults(race)
  evening.stayLit(true)
  screens.show('gameOver')
}

byId('startBtn').addEventListener('click', () => duel.session.pressStart())
byId('endlessBtn').addEventListener('click', () => startMatch('endless'))
byId('rematchBtn').addEventListener('click', () => startMatch(race.mode))
byId('lobbyBtn').addEventListener('click', () => {
  screens.show('lobby')
  lobby.redraw()
})
const controls = bindControls(race.input, () => race.phase === 'playing' || race.phase === 'countdown')
renderBest()
const lobby = playLobby(race, road, seed)
