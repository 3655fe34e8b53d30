/*
 * Joins round, bot, duel, drawing, sound and panels into one game. The round object is shared by
 * nearly all of them: controls and steps change it, its callbacks answer with banners, sounds and
 * sparks, and the view draws it. Starting hides the panels, sets up the round and runs the frame
 * loop, which goes on until the round is in the clubhouse and no bot is still playing. The lobby's
 * scene is started once at the end and does not use this loop.
 */
import '../kit/page.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { fillRoom } from '../kit/board-size.ts'
import { fillPage, quality } from '../kit/canvas.ts'
import { byId, panels } from '../kit/dom.ts'
import { fixedSteps, frameLoop } from '../kit/frame-loop.ts'
import { isCalm } from '../kit/motion.ts'
import type { BallEvent } from './ball.ts'
import { type BotNews, botTotal } from './bot.ts'
import { fillClubhouse, showBot } from './clubhouse.ts'
import { bindControls } from './controls.ts'
import { H, HOLES, W } from './course.ts'
import { greenView } from './draw.ts'
import {
  dismissHint,
  floatText,
  hideBanner,
  plantFlags,
  showBanner,
  showHint,
  showOpponent,
  updateHud,
} from './hud.ts'
import { playLobby } from './lobby.ts'
import { botPicker } from './picker.ts'
import { countAce } from './records.ts'
import { holeOf, makeRound, startRound, stepRound } from './round.ts'
import { inStrokes, verdict } from './scoring.ts'
import { show } from './show.ts'
import { sfx, startMusic, stopMusic } from './sound.ts'
import { BURSTS, type BurstName, sparks } from './sparks.ts'
import { readStanding } from './standing.ts'
import { versus } from './versus.ts'

const COUNT = ['3', '2', '1', 'GO']

const stage = document.querySelector('.golf-stage')!
const green = byId('green')
const screens = panels('lobby', 'gameOver')
const picker = botPicker()
const fx = sparks()
const place = show()

/**
 * The callbacks use duel, view and controls, which are declared further down. That works as long
 * as none is called while the round is being made; an earlier call would throw, because those
 * constants do not exist yet.
 */
const round = makeRound({
  rolled,
  holed(score, maxed) {
    const { par, hole } = holeOf(round)
    const { title, tone, cue } = verdict(par, score, maxed)
    // A hole that was given up can't count as an ace, whatever its score says.
    if (score === 1 && !maxed) {
      countAce()
      flash()
      haptic('heavy')
    }
    duel.holed(score)
    sfx.play(cue)
    showBanner(title, maxed ? 'picked up' : inStrokes(score), tone)
    plantFlags(round)
    place.holed(round.holeIdx, view.onPage(hole), tone)
    updateHud(round)
  },
  counted(step) {
    // Steps 0 to 2 show 3, 2 and 1; step 3 is GO and has its own tone and sound.
    const isLast = step === COUNT.length - 1
    showBanner(COUNT[step]!, isLast ? '' : 'get ready', isLast ? 'good' : '')
    sfx.play(isLast ? 'go' : 'count')
  },
  holeBegan() {
    hideBanner()
    controls.release()
    fx.clearTrail()
    view.layHole()
    // A hole laid out in any other phase stays without music.
    if (round.phase === 'play') startMusic(round.holeIdx)
    updateHud(round)
  },
  bot: hearBot,
  finished() {
    hideBanner()
    stopMusic()
    const isBest = fillClubhouse(round)
    // In a duel the opponent is a person, so the bot's result is shown only outside of one.
    if (duel.session.active) duel.finish()
    else showBot(round)
    sfx.play(isBest ? 'best' : 'end')
    place.end()
    screens.show('gameOver')
  },
})

function rolled(event: BallEvent) {
  // Only event types that have a burst of their own get past this test, which is what makes the
  // cast below hold. An event without a position is shown at the hole.
  if (event.type in BURSTS) {
    const { x, y } = 'x' in event ? event : holeOf(round).hole
    fx.burst(event.type as BurstName, x, y)
  }
  switch (event.type) {
    case 'bounce':
      sfx.bounce(event.speed)
      haptic('light')
      // Soft bounces don't shake the picture. Above 10 the shake is half the speed, at most 7:
      // speed 12 gives 6, and from 14 on it stays at 7.
      if (event.speed > 10) fx.addShake(Math.min(7, event.speed * 0.5))
      break
    case 'bumper':
      sfx.play('bumper')
      haptic('medium')
      fx.addShake(3)
      break
    case 'portal':
      sfx.play('portal')
      haptic('medium')
      break
    case 'water':
      floatText('Splash — +1 stroke')
      sfx.water()
      haptic('heavy')
      updateHud(round)
      break
    case 'sink':
      sfx.sink()
      haptic('medium')
      break
    case 'sand':
      sfx.sand()
      break
    case 'ice':
      sfx.play('iceEnter')
      break
    case 'lip':
      sfx.play('lip')
      break
    case 'rest':
      duel.rested()
  }
}

function hearBot(news: BotNews) {
  // Counts on bot news coming only while the round has a bot.
  const bot = round.bot!
  const { name } = bot.def
  if (news.type === 'ball') {
    const { event, hole } = news
    // The bot's sparks show only while the player is in play on the same hole. Its bounces and
    // sand are left out even then.
    const isSeen = hole === round.holeIdx && round.phase === 'play'
    if (!isSeen || event.type === 'sand' || event.type === 'bounce' || !(event.type in BURSTS)) return
    const { x, y } = 'x' in event ? event : HOLES[hole]!.hole
    fx.burst(event.type as BurstName, x, y)
  }
  if (news.type === 'sank') floatText(`${name} sank hole ${news.hole + 1} · ${inStrokes(news.score)}`)
  if (news.type === 'maxed') floatText(`${name} maxed hole ${news.hole + 1}`)
  if (news.type !== 'finished') return
  floatText(`${name} finished — ${botTotal(bot)} strokes`)
  // A bot that finishes after the player finds the clubhouse already open, so its result is filled
  // in again. If it is done earlier, finished shows it.
  if (round.phase === 'clubhouse') showBot(round)
}
function showBotInfo() {
  const { bot } = round
  if (!bot) return
  const { name, tint } = bot.def
  const where = bot.finished ? 'done' : `H${bot.holeIdx + 1}`
  showOpponent({ name, tint, info: `${botTotal(bot)} · ${where}` })
}

function flash() {
  if (!isCalm()) stage.animate({ opacity: [0.55, 0] }, { duration: 250, pseudoElement: '::after' })
}

const duel = versus({
  round,
  inLobby: () => screens.isShown('lobby'),
  start,
  abandon() {
    // The phase is set by hand because an abandoned round never reaches finished; no result is
    // filled in and no end sound is played.
    round.phase = 'clubhouse'
    loop.stop()
    stopMusic()
  },
})

const canvas = byId<HTMLCanvasElement>('golfCanvas')
const view = greenView(round, fx, byId<HTMLCanvasElement>('course'), canvas)
const controls = bindControls({
  round,
  area: canvas,
  factor: () => view.factor,
  putted(power) {
    dismissHint()
    sfx.putt(power)
    haptic('medium')
    updateHud(round)
    duel.putted()
  },
})

const steps = fixedSteps(() => {
  // Input comes before the round's step, so a putt made here already moves the ball in the same
  // step. The trail is taken afterwards, from the new position.
  controls.step()
  stepRound(round)
  fx.step()
  const { sim, phase } = round
  if (phase !== 'play' || !sim.moving) return
  fx.pushTrail(sim.ball.x, sim.ball.y)
  duel.rolled()
})
const loop = frameLoop(
  (ms, now) => {
    steps(ms)
    showBotInfo()
    // The steps above may have ended the round in this very frame, so the phase is looked at after
    // them. In the clubhouse nothing is drawn any more.
    if (round.phase === 'clubhouse') {
      // A bot that is still out there plays on.
      if (!round.bot || round.bot.finished) loop.stop()
      return
    }
    picture.frame(now)
    const [x, y] = fx.offset()
    green.style.translate = fx.isStill ? '' : `${x}px ${y}px`
    view.draw(ms, controls.aim, duel.ghost)
  },
  { capMs: 250 },
)

/**
 * resize and picture need each other: the quality callback calls resize, and fillPage reads the
 * scale of picture. The empty function lets that callback run before fillPage has returned the
 * real one.
 */
let resize = () => {}
const picture = quality('golfPerf', ({ scale }) => {
  resize()
  view.fit(undefined, scale)
})
resize = fillPage(canvas, () => picture.scale, view.place)
fillRoom(byId('room'), { width: W, height: H, unit: 100 }, factor => view.fit(factor))

function start() {
  // A match gets the standing kept by the session and no bot. Without a match the picked bot
  // plays, and the opponent's display is set back first.
  const match = duel.session.link?.matchId
  screens.show()
  place.begin()
  showHint()
  if (!match) showOpponent()
  startRound(
    round,
    match ? { counts: true, standing: readStanding(duel.session.kept()) } : { bot: picker.bot },
  )
  plantFlags(round)
  duel.begin()
  steps.reset()
  loop.start()
}

// The start button goes through the session, which the duel can use to begin a match; a rematch
// calls start directly.
byId('startBtn').addEventListener('click', duel.session.pressStart)
byId('rematchBtn').addEventListener('click', start)
byId('lobbyBtn').addEventListener('click', () => {
  round.phase = 'lobby'
  loop.stop()
  screens.show('lobby')
})
playLobby()
