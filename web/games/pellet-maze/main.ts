/*
 * Ties the game to the page, its sounds and the match with another player. The loop calls pass,
 * which advances the game, and the game answers through the callbacks given to makeGame, which
 * start sounds, effects and banners. A run lies between start and end, and end stops the loop and
 * fills the result screen. The callbacks use constants declared further down, such as maze, scene
 * and controls, so none of them may run before the module has been read to its end.
 */
import '../kit/page.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { byId, panels, setText } from '../kit/dom.ts'
import { playLoop } from '../kit/frame-loop.ts'
import { savedBest } from '../kit/saved.ts'
import { board } from './board.ts'
import { bindControls } from './controls.ts'
import { dressPage } from './dress-page.ts'
import { PELLET, PLAYER_SKINS } from './figures.ts'
import { frame } from './flow.ts'
import { enter, localPlayer, makeGame, queueDir, resetRun } from './game.ts'
import { updateHud } from './hud.ts'
import { playLobby } from './lobby.ts'
import { TREAT_TILE } from './maze.ts'
import type { Player } from './player.ts'
import { fillDuelResults, fillResults, outcomeOf } from './results.ts'
import { show } from './show.ts'
import { wailOf } from './siren.ts'
import { play, playGhostEaten, wail, waka } from './sound.ts'
import { versus } from './versus.ts'

dressPage()
const screens = panels('lobby', 'gameOver')
const banner = byId('readyBanner')
const card = byId('interstitial')
const best = savedBest('pelletChaseHiScore')
/**
 * Read again only when a run alone ends; until then updateHud takes the higher of this and the
 * running score.
 */
let stored = best.read()

const isOwn = (player: Player) => player === localPlayer(game)
const game = makeGame({
  // Clears what an earlier life or level left behind every time, but plays the sound only when
  // `fresh` is set.
  ready(fresh) {
    maze.fun.clear()
    banner.classList.remove('hidden')
    card.classList.add('hidden')
    screens.show()
    controls.applyControlMode()
    if (fresh) play('ready')
  },
  started: () => banner.classList.add('hidden'),
  // Sparks and the report to the match are for either player, sound and haptics only for the one
  // on this device.
  ate(player, tile, isPower) {
    duel.ate(tile)
    maze.fun.spark(tile, PELLET, 3)
    if (!isOwn(player)) return
    waka()
    if (!isPower) return
    play('power')
    haptic('medium')
  },
  frightOver: () => play('frightEnd'),
  treatShown: () => play('treatShow'),
  treatEaten(player, { points }) {
    maze.fun.popup(TREAT_TILE, `+${points}`, '#ffc933')
    if (!isOwn(player)) return
    play('treatGet')
    haptic('medium')
  },
  ghostEaten(player, ghost, chain, points) {
    maze.fun.popup(ghost, String(points), '#7df3ff')
    scene.caught(ghost)
    if (!isOwn(player)) return
    playGhostEaten(chain)
    haptic('medium')
    duel.session.leap()
  },
  extraLife(player) {
    play('extraLife')
    maze.fun.popup(player, '1UP', '#4ade80')
  },
  hit(player) {
    if (isOwn(player)) haptic('heavy')
    // In a duel the play goes on after a hit, so the siren keeps sounding and the maze does not
    // shake.
    if (game.duel) return maze.fun.burst(player, PLAYER_SKINS[player.idx]!.rim, 12)
    wail.stop()
    play('death')
    maze.shake()
  },
  cleared() {
    wail.stop()
    play('levelClear')
    scene.cleared()
  },
  nextLevel(level) {
    setText(byId('interstitialText'), `LEVEL ${level}`)
    card.classList.remove('hidden')
  },
  over: end,
})
const maze = board(game)
const scene = show(game, maze)

/**
 * start and end are function declarations, so they can be handed over here, above their text.
 */
const duel = versus({
  game,
  inLobby: () => screens.isShown('lobby'),
  start,
  end,
  told({ pellets, caught, hasScored }) {
    for (const tile of pellets) maze.fun.spark(tile, PELLET, 2)
    for (const ghost of caught) scene.caught(ghost)
    if (hasScored) waka()
  },
})

/**
 * What frame returns is given back to it on the next call, so it has to outlive the single frame.
 */
let rest = 0
function pass(seconds: number) {
  if (duel.session.isCutOff) return
  // During play a guest only moves the clock on and does not run the game's own rules. In every
  // other mode it goes through frame too.
  if (game.mode === 'play' && duel.isGuest) game.simTime += seconds
  else rest = frame(game, seconds, rest)
  // The mode is read again, since frame may just have ended the play.
  if (game.mode === 'play') duel.tick()
}
const loop = playLoop(
  ms => {
    const seconds = ms / 1000
    pass(seconds)
    if (game.mode === 'play') {
      scene.follow()
      wail.follow(wailOf(game.pelletsEaten / game.pelletsTotal, game.fright > 0))
    }
    // Effects run on while a player is dying, so that a burst or a popup does not freeze in the
    // air.
    if (game.mode === 'play' || game.mode === 'dying') maze.fun.step(seconds)
    maze.draw()
    updateHud(game, stored)
  },
  () => duel.session.active,
)

/**
 * The run is reset before the loop starts, so that its first frame does not see the old one.
 */
function start() {
  scene.begin()
  resetRun(game)
  duel.begin()
  loop.start()
}

function end() {
  enter(game, 'over')
  loop.stop()
  wail.stop()
  banner.classList.add('hidden')
  const me = localPlayer(game)
  // The loop has stopped and will not refresh the display again, so the final score is written
  // here.
  updateHud(game, stored)
  if (game.duel) {
    const other = game.players.find(player => player !== me)
    const outcome = outcomeOf(me, other)
    fillDuelResults(outcome, me, other, duel.peerName)
    play(outcome === 'win' ? 'levelClear' : 'death')
    duel.finish()
  } else {
    const isNewBest = best.offer(me.score)
    // Read after the offer, so that the results show a best score that this run has just set.
    stored = best.read()
    fillResults(me.score, stored, game.level, isNewBest)
  }
  scene.end()
  screens.show('gameOver')
  controls.applyControlMode()
}

/** After a match one goes on alone, on the page without it. */
function playAgain() {
  if (!game.duel) return start()
  const alone = new URL(location.href)
  alone.searchParams.delete('match')
  location.assign(alone)
}

/**
 * Directions count from the ready banner on, so a player can queue the first turn before the play
 * starts.
 */
const controls = bindControls(
  direction => queueDir(game, direction),
  () => game.mode === 'ready' || game.mode === 'play',
)
// The button goes through the match's session, which got start as a callback, and does not call it
// directly.
byId('startBtn').addEventListener('click', duel.session.pressStart)
byId('rematchBtn').addEventListener('click', playAgain)
byId('lobbyBtn').addEventListener('click', () => {
  enter(game, 'lobby')
  screens.show('lobby')
  controls.applyControlMode()
})
controls.applyControlMode()
// Shows the stored best score before any run has started the loop.
updateHud(game, stored)
playLobby()
