import '../kit/page.css'
import '../kit/room.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { fillPage, quality } from '../kit/canvas.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels, setText, whenParsed } from '../kit/dom.ts'
import { fixedSteps, frameLoop } from '../kit/frame-loop.ts'
import { isCalm, leap } from '../kit/motion.ts'
import { pace } from '../kit/pace.ts'
import { world } from '../kit/world.ts'
import { type Arena, type Mode, makeArena } from './arena.ts'
import { startCamera, stepCamera } from './camera.ts'
import { bindControls } from './controls.ts'
import { drawArena, type View } from './draw.ts'
import { drawNight } from './garden.ts'
import { layGround } from './ground.ts'
import { resetHud, updateHud } from './hud.ts'
import { playLobby } from './lobby.ts'
import { beginPlay, isDecided, layOutMatch, type Plan } from './match.ts'
import { drawMinimap } from './minimap.ts'
import { lerpPeers } from './peers.ts'
import { broadcaster } from './relay.ts'
import { fillResults } from './results.ts'
import { rooms } from './rooms.ts'
import { play, playDie, playEat, startMusic, stopMusic } from './sound.ts'
import { stepEffects } from './sparks.ts'
import { simStep } from './step.ts'
import { versus } from './versus.ts'

const screens = panels('lobby', 'groupLobby', 'gameOver')
const eatHaptic = pace(160)
const garden = world(drawNight)

const arena: Arena = makeArena({
  ate(item, streak) {
    if (item.v > 1) play('big')
    else playEat(streak)
    if (eatHaptic()) haptic('light')
    if (streak % 5 === 0) {
      leap(byId('hostScore'))
      duel.leap()
    }
  },
  ateShared: seq => send('food_eat', { seq }),
  boosted() {
    play('boost')
    haptic('medium')
  },
  crashed() {
    playDie()
    haptic('heavy')
    showCrash(true)
  },
  respawned: () => showCrash(false),
})

function showCrash(on: boolean) {
  const isOut = arena.mode === 'survival'
  setText(byId('crash'), isOut ? 'ELIMINATED' : 'CRASHED')
  setText(byId('respSub'), isOut ? 'Spectating the survivors…' : 'Respawning…')
  byId('respawn').classList.toggle('hidden', !on)
}

let cam = startCamera()
const canvas = byId<HTMLCanvasElement>('arenaCanvas')
const surface = canvas.getContext('2d')!
let view: View
const stage = canvas.parentElement!
function draw() {
  layGround(stage, cam, view)
  drawArena(surface, cam, view, arena)
}
let resize = () => {}
const picture = quality('snakePerf', () => resize())
resize = fillPage(
  canvas,
  () => picture.scale,
  (width, height) => {
    view = { width, height, at: { x: width / 2, y: height / 2 } }
    if (arena.host) draw()
  },
)

const steps = fixedSteps(() => simStep(arena))
const loop = frameLoop((ms, now) => {
  const dt = ms / 1000
  const playing = arena.phase === 'playing'
  if (playing) {
    picture.frame(now)
    steps(ms)
    lerpPeers(arena, dt)
  }
  stepEffects(arena, dt)
  if (isCalm()) arena.shake = 0
  stepCamera(cam, arena, Math.min(view.width, view.height), dt)
  draw()
  drawMinimap(arena, cam, view)
  if (!playing) return
  updateHud(arena)
  if (isDecided(arena, room.state?.players.length)) endMatch()
})

const broadcast = broadcaster(arena, state => {
  send('snake_state', state)
  if (!room.state) duel.update(arena.host!.score)
})
const duel = versus({
  arena,
  inLobby: () => screens.isShown('lobby'),
  start: () => playAgain('rush'),
  end: endMatch,
})
const room = rooms({ arena, screens, start: startMatch, late: () => fillResults(arena, true) })
const send = (action: string, payload: object) => (room.link ?? duel.link)?.sendInput(action, payload)

const counter = countdown({
  layer: byId('countdown'),
  words: ['3', '2', '1'],
  stepMs: 1000,
  tailMs: 1000,
  tick: () => play('count'),
})

/** Alone against bots, or the one match of a duel. */
function playAgain(mode: Mode) {
  const match = duel.link?.matchId
  startMatch(match ? { mode: 'rush', seed: match, isMp: true } : { mode, seed: `solo-${Date.now()}` })
}

function startMatch(plan: Plan) {
  layOutMatch(arena, plan)
  cam = startCamera(arena.host!.head)
  garden.stayLit(false)
  screens.show()
  showCrash(false)
  document.body.classList.add('in-match')
  resetHud(arena)
  startMusic()
  if (plan.isMp) broadcast.start()
  loop.start()
  counter.start(() => {
    beginPlay(arena)
    play('go')
    haptic('medium')
  })
}

function endMatch() {
  arena.phase = 'over'
  loop.stop()
  broadcast.stop()
  stopMusic()
  document.body.classList.remove('in-match')
  if (room.link) room.link.sendFinish(arena.host!.score)
  else duel.finish(arena.host!.score)
  const won = fillResults(arena, !!room.state)
  if (won) play('win')
  else playDie()
  garden.stayLit(true)
  screens.show('gameOver')
}

function toLobby() {
  if (room.state) room.leave()
  else screens.show('lobby')
}

byId('startBtn').addEventListener('click', () => duel.pressStart())
byId('survivalBtn').addEventListener('click', () => playAgain('survival'))
byId('rematchBtn').addEventListener('click', () => (room.state ? toLobby() : playAgain(arena.mode)))
byId('lobbyBtn').addEventListener('click', toLobby)
bindControls(arena.input, () => arena.phase === 'playing' || arena.phase === 'countdown')
playLobby(arena)
whenParsed(() => {
  const code = new URLSearchParams(location.search).get('roomcode')
  if (code && !duel.active) void room.join(code)
})
