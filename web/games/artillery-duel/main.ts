/*
 * Ties the game together: it owns the current battle and leads from the lobby through a match to
 * the results. Each frame passes the time gone by to fixed steps, in which shots are fired and the
 * battle moves on, and then updates the display and the picture. The same steps serve a game
 * against the bot and a duel between two pages; `duel.session` decides which it is. As `battle` is
 * replaced for every match, the other parts receive functions that fetch it, not the object.
 */
import '../kit/page.css'
import './style.css'
import { element } from '#web/frame/dom.ts'
import { haptic } from '../kit/app.ts'
import { byId, panels, setText } from '../kit/dom.ts'
import { fixedSteps, frameLoop } from '../kit/frame-loop.ts'
import { makeRng } from '../kit/random.ts'
import { type Battle, makeBattle } from './battle.ts'
import { type BotMemory, botPlay, DIFFICULTY, type Difficulty } from './bot.ts'
import { wireControls } from './controls.ts'
import { updateHud } from './hud.ts'
import { playLobby } from './lobby.ts'
import { leadOf } from './outcome.ts'
import { fillResults } from './results.ts'
import { drawRules } from './rule-pictures.ts'
import { show } from './show.ts'
import { sfx } from './sound.ts'
import { beginTurn, commitShot, prepareShot, RATE, step, turnTimeLeft } from './turns.ts'
import { versus } from './versus.ts'

/** Alone, a page that was hidden goes on where it was. */
const LONGEST_FRAME_MS = 100

const screens = panels('lobby', 'gameOver')
const inLobby = () => screens.isShown('lobby')
const soloSeed = `solo-${Date.now()}`
let round = 0
let difficulty: Difficulty = 'normal'
let botMemory: BotMemory = { powAdj: 0, angAdj: 0 }
/** Steps that the bot thinks. */
let botDelay = 0
/** When time was last counted. */
let lastAt = 0

const isMyTurn = () => battle.shooter === 'host' && duel.mpReady
const canAct = () => battle.phase === 'aiming' && isMyTurn()

const newBattle = (mirrored = false) => {
  const { link } = duel.session
  // Both pages of a duel derive the same seed from their match. Alone, each rematch raises the
  // round and so gets another seed.
  const seed = link ? `${link.matchId}:mp` : `${soloSeed}:${round}`
  return makeBattle(makeRng(seed, 98765), mirrored, stage.happens)
}
/**
 * Gives the display something to read before any match. `newBattle` can't serve here, as it needs
 * `duel` and `stage`, which are set further down.
 */
let battle: Battle = { ...makeBattle(makeRng(soloSeed)), phase: 'lobby' }
const stage = show(
  () => battle,
  canAct,
  () => controls.aim,
)
const hud = () => updateHud(battle, { isMine: isMyTurn(), isOpen: !duel.mpReady })

const duel = versus({
  battle: () => battle,
  inLobby,
  start: startMatch,
  elected(amFirst) {
    battle = newBattle(!amFirst)
    beginTurn(battle, amFirst ? 'host' : 'rival')
    // Silently: the shots of before the page was loaded anew.
    battle.happens = {}
    // Each shot runs to its end before the next is taken, because the next one starts from the
    // ground and tanks it leaves.
    while (duel.playNext()) while (battle.phase === 'flying' || battle.phase === 'resolve') step(battle)
    battle.happens = stage.happens
    stage.begin()
  },
  tick() {
    // Browsers hold back the frames of a hidden page, so there the time is counted from here.
    if (document.hidden) pass(performance.now())
  },
  end: endMatch,
  giveUp(why) {
    backToLobby()
    setText(byId('lobbyNote'), why)
  },
})

function fire() {
  // Lets go of the aim first, since a shot can also come from the clock while the player is still
  // aiming.
  controls.releaseAim()
  byId('hint').classList.add('read')
  haptic('medium')
  if (duel.session.active) duel.fire()
  else commitShot(battle, 'host', prepareShot(battle, battle.tanks.host))
}
function letBotPlay() {
  botPlay(battle, 'rival', difficulty, botMemory)
  commitShot(battle, 'rival', prepareShot(battle, battle.tanks.rival))
  // Chosen now for the bot's next turn.
  botDelay = botThinks()
}
/** Steps: 0.8 to 1.5 s. */
const botThinks = () => (0.8 + 0.7 * Math.random()) * RATE

const steps = fixedSteps(() => {
  // Comes before all else, so that no shot is played in a battle that is over.
  if (battle.phase === 'ended' && duel.isAgreed) {
    endMatch()
    return false
  }
  duel.playNext()
  // Time is up: what is loaded flies.
  if (canAct() && !turnTimeLeft(battle)) fire()
  const isBots = battle.phase === 'aiming' && battle.shooter === 'rival' && !duel.session.active
  if (isBots && battle.steps >= botDelay) letBotPlay()
  step(battle)
  stage.step()
  duel.report()
}, 1000 / RATE)

/** In a duel no time is lost: the other page counts it, too. */
function pass(now: number) {
  // Frames and ticks share `lastAt`, so no stretch of time counts twice. After 10 s away, a duel
  // catches up on all 10, a game alone on 0.1.
  const ms = now - lastAt
  lastAt = now
  steps(duel.session.active ? ms : Math.min(ms, LONGEST_FRAME_MS))
}
const loop = frameLoop((ms, now) => {
  pass(now)
  hud()
  stage.frame(ms, now)
})

function startMatch() {
  screens.show()
  setText(byId('lobbyNote'), '')
  battle = newBattle()
  botMemory = { powAdj: 0, angAdj: 0 }
  botDelay = botThinks()
  // Without this, the time spent in the lobby would count as part of the first frame.
  lastAt = performance.now()
  steps.reset()
  // Until it is known who begins, nobody does.
  if (duel.session.active) battle.shooter = 'rival'
  stage.begin()
  duel.begin()
  hud()
  loop.start()
}

function endMatch() {
  // The end can be reported both by a step and by the duel; only the first report gets past here.
  if (!loop.running) return
  loop.stop()
  battle.phase = 'ended'
  hud()
  duel.finish()
  // A draw has a lead of 0 and counts as not won here.
  const hasWon = leadOf(battle) > 0
  sfx(hasWon ? 'win' : 'lose')
  fillResults(battle, duel.session.active)
  stage.end(hasWon)
  screens.show('gameOver')
}
function backToLobby() {
  loop.stop()
  battle.phase = 'lobby'
  screens.show('lobby')
}

const controls = wireControls({
  battle: () => battle,
  view: stage.screenView,
  canAct,
  click: () => sfx('click'),
  fire,
  aimed: () => byId('hint').classList.add('read'),
})

for (const [key, { label }] of Object.entries(DIFFICULTY)) {
  const button = element('button', '', label)
  button.type = 'button'
  button.ariaPressed = String(key === difficulty)
  button.addEventListener('click', () => {
    // Read when the bot plays, so a change holds from its next shot.
    difficulty = key as Difficulty
    for (const other of byId('difficultyRow').querySelectorAll('button'))
      other.ariaPressed = String(other === button)
    sfx('click')
  })
  byId('difficultyRow').append(button)
}

byId('startBtn').addEventListener('click', startMatch)
byId('rematchBtn').addEventListener('click', () => {
  round++
  startMatch()
})
byId('lobbyBtn').addEventListener('click', backToLobby)
drawRules()
playLobby()
