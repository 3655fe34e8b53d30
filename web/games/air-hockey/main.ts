/*
 * Joins the parts of the page into one game. In each frame the controls and the rival's paddle
 * come first, then clock and puck, then trail, dust, picture and scores, and last the duel's
 * report and the check for the end. `startMatch` and `endMatch` start and stop that loop, called
 * by a button, the duel or the loop itself; `game.running` lets neither take effect twice in a
 * row.
 */
import '../kit/page.css'
import './style.css'
import { fillRoom } from '../kit/board-size.ts'
import { quality } from '../kit/canvas.ts'
import { byId, panels, setText } from '../kit/dom.ts'
import { playLoop } from '../kit/frame-loop.ts'
import { isCalm, leap } from '../kit/motion.ts'
import { botUpdate } from './bot.ts'
import { bindControls } from './controls.ts'
import { debugDisplay } from './debug.ts'
import { tableView } from './draw.ts'
import { frost } from './frost.ts'
import { beginMatch, clearTable, makeGame, passTime } from './game.ts'
import { dismissHint, showHint, updateHud } from './hud.ts'
import { playLobby } from './lobby.ts'
import { DT_REF, MAX_PUCK_SPEED, speedOf } from './puck.ts'
import { bestText, recordResult } from './record.ts'
import { fillResults, resultOf } from './results.ts'
import { show } from './show.ts'
import { sfx, startMusic, stopMusic, strike } from './sound.ts'
import { TABLE_H, TABLE_W } from './table.ts'
import { versus } from './versus.ts'

/** By quality level. */
const TRAIL_LENGTHS = [0, 6, 10]

const screens = panels('lobby', 'gameOver')
const ice = frost()
/**
 * The callbacks name `puff`, `duel` and `place`, which are declared further down; that works
 * because they run only when the puck strikes something or goes in.
 */
const game = makeGame({
  wall(puck) {
    strike('wall')
    puff(speedOf(puck) / MAX_PUCK_SPEED / 2)
  },
  hit(_, puck) {
    strike('hit')
    puff(speedOf(puck) / MAX_PUCK_SPEED)
  },
  goal(scorer) {
    const isOwn = scorer === 'host'
    sfx(isOwn ? 'goal' : 'own')
    duel.tellGoal()
    celebrate(isOwn)
  },
})
const table = tableView(byId<HTMLCanvasElement>('tableCanvas'), game, ice)
const place = show(game, table.onPage)
const puff = (strength: number) => {
  // A strike on a paddle needs more than a tenth of the top speed to raise dust, one on a wall,
  // which counts half, more than a fifth.
  if (!isCalm() && strength > 0.1) ice.puff(game.puck, strength)
}

function celebrate(isOwn: boolean) {
  place.scored(isOwn)
  if (!isOwn) return
  leap(byId('hostScore'))
  duel.session.leap()
}

const duel = versus({
  game,
  inLobby: () => screens.isShown('lobby'),
  start: startMatch,
  end: endMatch,
  recoloured() {
    table.redraw()
    void place.recolour()
  },
  scored: celebrate,
})

const picture = quality('airhQuality', ({ scale }) => table.fit(undefined, scale))
fillRoom(byId('room'), { width: TABLE_W, height: TABLE_H, unit: 100 }, factor => table.fit(factor))

const controls = bindControls({
  game,
  area: byId('stage'),
  screenToTable: table.screenToTable,
  moved: dismissHint,
})
const updateDbg = debugDisplay(byId('timeBox'))

const loop = playLoop(
  (ms, now) => {
    const f = ms / DT_REF
    const { waitsFor } = duel
    controls.steer(f)
    if (duel.session.active) duel.moveRival(f)
    else botUpdate(game, f)
    // While the duel waits, clock and puck stand still, but the controls still steer.
    if (!waitsFor) {
      passTime(game, ms)
      duel.movePuck(f)
    }
    follow()
    const { hostPaddle } = game
    // Comes after the puck has moved: the way from here to the next frame's place is what the
    // paddle has travelled then.
    Object.assign(hostPaddle, { prevX: hostPaddle.x, prevY: hostPaddle.y, isLifted: false })
    ice.step(ms / 1000)
    table.render(waitsFor)
    updateHud(game)
    updateDbg(now, () => ({
      role: duel.session.active ? (duel.isGuest ? 'GUEST' : 'HOST') : 'SOLO',
      lastPeerPktAt: duel.lastPeerPktAt,
      scale: table.scale,
      quality: picture.level,
    }))
    if (!document.hidden) picture.frame(now)
    duel.report()
    if (duel.isDecided) endMatch()
  },
  () => duel.session.active,
)

function follow() {
  const length = TRAIL_LENGTHS[picture.level]!
  if (!game.paused) game.trail.push({ x: game.puck.x, y: game.puck.y })
  // A trail that is still short gives a negative count, which `splice` takes as 0. At a length of
  // 0 the whole trail goes.
  game.trail.splice(0, game.trail.length - length)
}

function startMatch() {
  if (game.running) return
  screens.show()
  // The match starts on the game's own clock, which `passTime` moves, so kick-off and time left
  // count only played milliseconds.
  beginMatch(game, game.now)
  duel.begin()
  controls.release()
  ice.clear()
  place.begin()
  showHint()
  startMusic()
  loop.start()
}

function endMatch() {
  if (!game.running) return
  game.running = false
  loop.stop()
  dismissHint()
  stopMusic()
  duel.settle()
  const result = resultOf(game)
  recordResult(result === 'won', game.scoreHost - game.scoreRival)
  setText(byId('bestLine'), bestText())
  duel.finish()
  if (result !== 'draw') sfx(result === 'won' ? 'win' : 'own')
  fillResults(game, duel.session.active)
  place.end()
  screens.show('gameOver')
}

byId('startBtn').addEventListener('click', duel.session.pressStart)
byId('rematchBtn').addEventListener('click', startMatch)
byId('lobbyBtn').addEventListener('click', () => {
  clearTable(game)
  // The loop has stopped by now, so the cleared scores have to be written here.
  updateHud(game)
  screens.show('lobby')
})
setText(byId('bestLine'), bestText())
updateHud(game)
playLobby()
// The table carries words.
void document.fonts.ready.then(table.redraw)
