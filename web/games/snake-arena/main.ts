/*
 * Wires the game together around one shared arena, which the start screen's demo uses as well.
 * `startMatch` lays the arena out, starts drawing and lets the countdown begin the play; `advance`
 * then steps it until the match is decided, and `endMatch` reports the score and shows the
 * results. Rooms, duels and play alone take this same path and differ in their plan and in the
 * link that carries their messages.
 */
import '../kit/page.css'
import '../kit/room.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels, whenParsed } from '../kit/dom.ts'
import { effects } from '../kit/effects.ts'
import { fixedSteps, frameLoop } from '../kit/frame-loop.ts'
import { isCalm, leap } from '../kit/motion.ts'
import { pace } from '../kit/pace.ts'
import { joinByAddress } from '../kit/room-link.ts'
import { runClock } from '../kit/run-clock.ts'
import { world } from '../kit/world.ts'
import { type Arena, type Mode, makeArena } from './arena.ts'
import { bindControls } from './controls.ts'
import { drawNight } from './garden.ts'
import { resetHud, showCrash, updateHud } from './hud.ts'
import { playLobby } from './lobby.ts'
import { beginPlay, isDecided, layOutMatch, type Plan } from './match.ts'
import { lerpPeers } from './peers.ts'
import { broadcaster } from './relay.ts'
import { fillResults, showOwn } from './results.ts'
import { rooms } from './rooms.ts'
import { arenaScreen } from './screen.ts'
import { play, playDie, playEat, startMusic, stopMusic } from './sound.ts'
import { stepEffects } from './sparks.ts'
import { simStep } from './step.ts'
import { versus } from './versus.ts'

const screens = panels('lobby', 'groupLobby', 'gameOver')
const eatHaptic = pace(160)
const garden = world(drawNight)
const above = effects()

/**
 * These callbacks use `duel` and `send`, which are declared further down, so none may run before
 * the whole module has been evaluated.
 */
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
    showCrash(arena)
  },
  respawned: () => showCrash(),
})
arena.now = runClock(() => arena.isMp)

const screen = arenaScreen(arena)
const steps = fixedSteps(() => simStep(arena))
function advance(ms: number) {
  if (arena.phase !== 'playing') return
  steps(ms)
  lerpPeers(arena, ms / 1000)
  // Outside a room the count is undefined, and `isDecided` falls back to 1 member.
  if (isDecided(arena, room.state?.players.length)) endMatch()
}
const loop = frameLoop((ms, now) => {
  advance(ms)
  stepEffects(arena, ms / 1000)
  // After the effects have been stepped and before drawing, so that no shake reaches the picture.
  if (isCalm()) arena.shake = 0
  screen.frame(ms, now)
  // `advance` may just have ended the match. The time left would then jump back to the full
  // duration.
  if (arena.phase === 'playing') updateHud(arena)
})

const broadcast = broadcaster(arena, (state, ms) => {
  send('snake_state', state)
  if (!room.state) duel.update(arena.host!.score)
  // A hidden page draws no frames, but the others play on and wait for its end.
  if (document.hidden) advance(ms)
})
const duel = versus({
  arena,
  inLobby: () => screens.isShown('lobby'),
  start: () => playAgain('rush'),
  end: endMatch,
})
const room = rooms({ arena, screens, start: startMatch, late: () => fillResults(arena, true) })
/**
 * A room's link goes before a duel's. Alone there is neither, and the message is dropped.
 */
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
  // The match id as seed gives both sides of a duel the same orbs. Alone, the time makes a new
  // layout for each match.
  startMatch(match ? { mode: 'rush', seed: match, isMp: true } : { mode, seed: `solo-${Date.now()}` })
}

function startMatch(plan: Plan) {
  // Has to come first: `resetHud` below reads the host that this creates.
  layOutMatch(arena, plan)
  screen.begin()
  garden.stayLit(false)
  screens.show()
  showCrash()
  document.body.classList.add('in-match')
  resetHud(arena)
  startMusic()
  if (plan.isMp) broadcast.start()
  // The loop runs during the countdown already. The arena is drawn but stands still, as `advance`
  // waits for the phase `playing`, which `beginPlay` sets.
  loop.start()
  counter.start(() => {
    beginPlay(arena)
    play('go')
    haptic('medium')
  })
}

function endMatch() {
  // Set before anything else: the frame loop and the broadcaster both call `advance`, and this
  // keeps either from ending the match a second time.
  arena.phase = 'over'
  loop.stop()
  broadcast.stop()
  stopMusic()
  document.body.classList.remove('in-match')
  if (room.link) room.link.sendFinish(arena.host!.score)
  else duel.finish(arena.host!.score)
  // Reads the final standings from the arena, so it must run before the start screen's demo
  // empties it.
  const won = fillResults(arena, !!room.state)
  if (won) {
    play('win')
    const at = { x: innerWidth / 2, y: innerHeight / 2 - 60 }
    for (const colour of ['#facc15', '#ec1380']) above.sparks(at, colour, 40, 200)
  } else playDie()
  showOwn(arena)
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
// Steering counts during the countdown too. `beginPlay` leaves the input alone, so a direction
// chosen early holds from the first step.
bindControls(arena.input, () => arena.phase === 'playing' || arena.phase === 'countdown')
playLobby(arena)
whenParsed(() => {
  if (!duel.active) void joinByAddress(room)
})
