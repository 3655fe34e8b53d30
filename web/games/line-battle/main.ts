/*
 * Wires a run together: the player's callbacks turn what happens on the board into sounds,
 * vibration, pictures and news for the duel, while the frame loop moves the simulation on and
 * redraws. `startMatch` resets all state and counts down before the loop starts; `stop` halts the
 * loop and shows the results after a delay. Whether somebody is playing is simply whether the loop
 * runs.
 */
import '../kit/page.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { fillRoom } from '../kit/board-size.ts'
import { quality } from '../kit/canvas.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels } from '../kit/dom.ts'
import { frameLoop } from '../kit/frame-loop.ts'
import { isCalm } from '../kit/motion.ts'
import { actions } from './actions.ts'
import { COLS, ROWS } from './board.ts'
import { bindControls } from './controls.ts'
import { simulate } from './fall.ts'
import { updateHud } from './hud.ts'
import { playLobby } from './lobby.ts'
import { burstParticles, clearParticles, stepParticles } from './particles.ts'
import { drawOwn, drawPeer, sizeAllCanvases } from './pictures.ts'
import { makePlayer, resetPlayer } from './player.ts'
import { fillResults } from './results.ts'
import { show } from './show.ts'
import { CELL } from './sizes.ts'
import { play, playCombo } from './sound.ts'
import { versus } from './versus.ts'

const screens = panels('lobby', 'gameOver')
let matchStart = 0
/**
 * The results screen still to come, kept so that a new match can cancel it.
 */
let results: ReturnType<typeof setTimeout> | undefined

const player = makePlayer({
  held() {
    play('hold')
    haptic('light')
  },
  hardDropped(rows) {
    show.dropped(player.piece!, rows)
    haptic('medium')
  },
  locked: () => play('drop'),
  filled(rows) {
    if (!isCalm()) burstParticles(rows)
    show.cleared(rows)
    if (rows.length === 4) duel.session.leap()
    play(rows.length === 4 ? 'lines' : 'line')
    haptic(rows.length === 4 ? 'heavy' : 'medium')
  },
  combo: playCombo,
  buried() {
    play('garbage')
    haptic('heavy')
  },
  settled: () => duel.session.update(player.lines, { level: player.level }),
  toppedOut() {
    play('over')
    haptic('heavy')
    stop(400)
    duel.session.finish(player.lines)
  },
})

const loop = frameLoop((ms, now) => {
  picture.frame(now)
  // Garbage sets the shake to 200 ms and it runs down here: a frame of 16 ms leaves 184.
  player.shakeMs = isCalm() ? 0 : Math.max(0, player.shakeMs - ms)
  stepParticles(ms)
  simulate(player, ms)
  // `simulate` can end the run and stop the loop; that frame is then neither drawn nor synced.
  if (!playing()) return
  draw()
  duel.sync()
})
const playing = () => loop.running

/**
 * The player's callbacks name `duel` before it exists, which works because none of them runs until
 * a match has begun.
 */
const duel = versus({ player, playing, inLobby: () => screens.isShown('lobby'), start: startMatch, stop })

function draw() {
  drawOwn(player)
  if (duel.session.active) drawPeer(duel.peer.board)
  updateHud(player, duel.peer.run.lines)
}

let [factor, scale] = [0, 1]
function size() {
  // Until the room has been measured `factor` is 0, and a scale that comes first is only
  // remembered.
  if (!factor) return
  sizeAllCanvases(factor, scale)
  // The queue is empty until the first reset, so before that there is no run to draw.
  if (player.queue.length) draw()
}
const picture = quality('linesPerf', finer => {
  scale = finer.scale
  size()
})
fillRoom(byId('boardRoom'), { width: COLS * CELL, height: ROWS * CELL, unit: CELL }, larger => {
  factor = larger
  size()
})

const counter = countdown({
  layer: byId('countdown'),
  tick(_, last) {
    play(last ? 'go' : 'count')
    haptic(last ? 'medium' : 'light')
  },
})

function startMatch() {
  clearTimeout(results)
  resetPlayer(player)
  duel.reset()
  clearParticles()
  show.begin()
  screens.show()
  draw()
  counter.start(() => {
    // Taken after the countdown, which therefore doesn't count as playing time.
    matchStart = performance.now()
    loop.start()
  })
}

function stop(resultsAfterMs: number) {
  loop.stop()
  results = setTimeout(() => {
    fillResults(player, performance.now() - matchStart, duel.session.active)
    show.end()
    screens.show('gameOver')
  }, resultsAfterMs)
}

byId('startBtn').addEventListener('click', duel.session.pressStart)
byId('rematchBtn').addEventListener('click', startMatch)
byId('lobbyBtn').addEventListener('click', () => screens.show('lobby'))
bindControls(actions(player, playing, play), playing)
playLobby()
