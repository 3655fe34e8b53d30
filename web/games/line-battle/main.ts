import '../kit/page.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { quality } from '../kit/canvas.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels } from '../kit/dom.ts'
import { frameLoop } from '../kit/frame-loop.ts'
import { actions } from './actions.ts'
import { bindControls } from './controls.ts'
import { simulate } from './fall.ts'
import { updateHud } from './hud.ts'
import { burstParticles, clearParticles, stepParticles } from './particles.ts'
import { drawOwn, drawPeer, sizeAllCanvases } from './pictures.ts'
import { makePlayer, resetPlayer } from './player.ts'
import { fillResults } from './results.ts'
import { play, playCombo } from './sound.ts'
import { versus } from './versus.ts'

const screens = panels('lobby', 'gameOver')
const picture = quality('linesPerf', ({ scale }) => sizeAllCanvases(scale))
let matchStart = 0

const player = makePlayer({
  held() {
    play('hold')
    haptic('light')
  },
  hardDropped: () => haptic('medium'),
  locked: () => play('drop'),
  filled(rows) {
    burstParticles(rows)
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
  player.shakeMs = Math.max(0, player.shakeMs - ms)
  stepParticles(ms)
  simulate(player, ms)
  if (!playing()) return
  draw()
  duel.sync()
})
const playing = () => loop.running

const duel = versus({ player, playing, inLobby: () => screens.isShown('lobby'), start: startMatch, stop })

function draw() {
  drawOwn(player)
  if (duel.session.active) drawPeer(duel.peer.board)
  updateHud(player, duel.peer.lines)
}

const counter = countdown({
  layer: byId('countdown'),
  tick(_, last) {
    play(last ? 'go' : 'count')
    haptic(last ? 'medium' : 'light')
  },
})

function startMatch() {
  resetPlayer(player)
  duel.reset()
  clearParticles()
  screens.show()
  draw()
  counter.start(() => {
    matchStart = performance.now()
    loop.start()
  })
}

function stop(resultsAfterMs: number) {
  loop.stop()
  setTimeout(() => {
    fillResults(player, performance.now() - matchStart, duel.session.active)
    screens.show('gameOver')
  }, resultsAfterMs)
}

byId('startBtn').addEventListener('click', duel.session.pressStart)
byId('rematchBtn').addEventListener('click', startMatch)
byId('lobbyBtn').addEventListener('click', () => screens.show('lobby'))
bindControls(actions(player, playing, play), playing)
