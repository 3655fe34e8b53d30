/*
 * Ties the game's parts together: one field holds the state, its happenings turn into sound,
 * vibration, banners and messages to the opponent, and a frame loop steps and paints it. Control
 * goes from the lobby through start and play into the loop, from there to ended, and on to the
 * next level or the results. The parts refer to each other inside callbacks that run later, so
 * some names are used above the line that declares them. What follows a level waits in one shared
 * timer.
 */
import '../kit/page.css'
import './style.css'
import { haptic } from '../kit/app.ts'
import { fillPage, quality } from '../kit/canvas.ts'
import { byId, panels } from '../kit/dom.ts'
import { effects } from '../kit/effects.ts'
import { fixedSteps, frameLoop } from '../kit/frame-loop.ts'
import { world } from '../kit/world.ts'
import { bindControls } from './controls.ts'
import { drawField } from './draw.ts'
import { makeField, type Outcome, startGame } from './field.ts'
import { fullscreenAtFirstTap, goFullscreen } from './fullscreen.ts'
import { layCards, levelClock, showCombo, skyBelow, updateHUD } from './hud.ts'
import { levelGrid } from './level-grid.ts'
import { lcfg, starsFor, TOTAL_LVL } from './levels.ts'
import { playLobby } from './lobby.ts'
import { wireMusic } from './music.ts'
import { makeOpponent, makePlayer, type Player, renewPlayers } from './players.ts'
import { fillResults } from './results.ts'
import { winLevel } from './save.ts'
import { drawBG, drawMoving, isDark } from './scenery/scenery.ts'
import { themeShop } from './shop.ts'
import { repositionSlings } from './sling.ts'
import { slotPicker } from './slots.ts'
import { playCoin, playFail, playFanfare, playHit, playSnap, playStretch } from './sound.ts'
import { COMBO, stepWorld } from './step.ts'
import { spawnTargets } from './targets.ts'
import { THEMES, type ThemeKey } from './themes.ts'
import { versus } from './versus.ts'

const BANNER_MS = 500
const AFTER_BANNER_MS = 80
const LOST_MS = 600
/** Hits in a level from which on each is felt more. */
const STREAK = 5

const screens = panels('lobby', 'gameOver')
/** What comes after a level: the next one, or the results. */
let next: ReturnType<typeof setTimeout> | undefined

/** The phone answers to its first player alone. */
const isOwn = (player: number) => !player && !field.players[0]!.isBot

const field = makeField({
  aimed: (nx, ny) => duel.sendAim(nx, ny),
  locked(share) {
    haptic('light')
    playStretch(share)
  },
  fired(player, pull, angle, speed) {
    playSnap(pull)
    // Each arrow is heard, but the hint, the vibration and the message to the opponent belong to
    // the first player's own.
    if (!isOwn(player)) return
    byId('hint').classList.add('read')
    haptic('medium')
    duel.sendShot(angle, speed)
  },
  hit({ player, points, streak }) {
    if (streak >= COMBO) {
      showCombo(`x${streak} COMBO! +${points}`)
      // The light grows with the streak, 0.6 at 4 hits, and stays at 0.9 from 6 on.
      place.light(Math.min(0.9, 0.15 * streak))
    }
    playHit()
    if (!isOwn(player)) return
    haptic(streak >= STREAK ? 'heavy' : 'medium')
    duel.update()
  },
  ended,
})

const above = effects()
const place = world((surface, width, height, lit) =>
  drawBG(surface, field.theme, { width, height, dark: isDark(), lit }),
)
const canvas = byId<HTMLCanvasElement>('C')
const surface = canvas.getContext('2d')!
const controls = bindControls(field, canvas)
const levels = levelGrid()
const slots = slotPicker()

function draw() {
  const { width, height, theme, bgT } = field
  surface.clearRect(0, 0, width, height)
  drawMoving(surface, theme, { width, height, dark: isDark(), lit: false }, bgT)
  drawField(surface, field)
}
/**
 * Controls go before the world in each step, so a step already sees what they changed.
 */
const steps = fixedSteps(() => {
  controls.step()
  stepWorld(field)
})
/**
 * Steps come before the drawing, so the picture and the figures show the same moment. A match's
 * clock, if there is one, takes the place of the level's.
 */
const loop = frameLoop((ms, now) => {
  picture.frame(now)
  steps(ms)
  draw()
  updateHUD(field, duel.clock() ?? levelClock(field))
})

/**
 * quality needs a way to resize, and fillPage needs the quality's scale. The empty function stands
 * in until fillPage returns the real one, and the arrow function below looks it up at each call.
 */
let resize = () => {}
const picture = quality('slingPerf', () => resize())
resize = fillPage(
  canvas,
  () => picture.scale,
  (width, height) => {
    Object.assign(field, { width, height, top: skyBelow() })
    repositionSlings(field.players, width, height)
    // A canvas loses its picture when its size changes, so a running game is painted again at
    // once.
    if (loop.running) draw()
  },
)

const duel = versus({
  field,
  inLobby: () => screens.isShown('lobby'),
  start,
  // Ends the level from outside the rules: the field is marked as over first, then it goes the
  // same way as a level whose time ran out.
  end() {
    field.endPending = true
    field.gameState = 'roundend'
    ended('late')
  },
})

function start() {
  if (duel.session.active) {
    // Both begin in the first level: later ones give more for each hit.
    duel.begin()
    play([makePlayer('human', 0, lcfg(1)), makeOpponent(lcfg(1))], 1)
  } else {
    const players = slots.players(lcfg(levels.level))
    // Without any player nothing starts, and the lobby stays.
    if (players.length) play(players, levels.level)
  }
}

/**
 * The order matters: the cards are laid before skyBelow measures their lower edge, and field.top
 * is set before startGame spawns targets below it.
 */
function play(players: Player[], level: number) {
  clearTimeout(next)
  screens.show()
  layCards(players)
  field.top = skyBelow()
  startGame(field, players, level)
  controls.takeUp()
  place.stayLit(false)
  // From one level to the next the loop runs on; it is started again only after the results or the
  // lobby.
  if (!loop.running) {
    steps.reset()
    loop.start()
  }
}
const playAgain = (level: number) => play(renewPlayers(field.players, lcfg(level)), level)

function ended(outcome: Outcome) {
  clearTimeout(next)
  haptic('heavy')
  if (outcome !== 'won') {
    playFail()
    // The outcome is handed on to showResults by the timer.
    next = setTimeout(showResults, LOST_MS, outcome)
    return
  }
  const { level, levelTimer } = field
  // Level 1 has 120 seconds: with 70 left the share is 0.58, which gives three stars. If nothing
  // was earned, there is no coin banner or sound.
  const earned = winLevel(level, starsFor(levelTimer / lcfg(level).time))
  if (earned) {
    showCombo(`+${earned} coins!`)
    playCoin()
  }
  playFanfare()
  place.light()
  above.sparks({ x: innerWidth / 2, y: 0.4 * innerHeight }, '#ffc933', 36, 0.45 * innerWidth)
  // After the last level there is no next goal to announce, so the results follow.
  if (level === TOTAL_LVL)
    return showLevelClear('YOU WIN!', 'All 100 levels complete!', () => showResults('won'))
  const goal = lcfg(level + 1).scoreTarget
  showLevelClear(`LEVEL ${level} CLEAR!`, `Level ${level + 1} Goal: ${goal} points`, () => {
    duel.nextLevel()
    playAgain(level + 1)
    levels.render()
  })
}

/**
 * Both waits use the shared timer, so clearing it stops whichever is pending. Undisturbed, `then`
 * runs 580 ms after the call.
 */
function showLevelClear(title: string, subtitle: string, then: () => void) {
  const banner = byId('lvlClear')
  byId('lcTitle').textContent = title
  byId('lcSub').textContent = subtitle
  banner.classList.remove('hidden')
  next = setTimeout(() => {
    banner.classList.add('hidden')
    next = setTimeout(then, AFTER_BANNER_MS)
  }, BANNER_MS)
}

/**
 * The field keeps its level and players, from which the retry button makes the next game.
 */
function showResults(outcome: Outcome) {
  duel.finish()
  loop.stop()
  shop.close()
  byId('lvlClear').classList.add('hidden')
  fillResults(field, outcome)
  place.stayLit(outcome === 'won')
  screens.show('gameOver')
}

function openMenu() {
  field.gameState = 'menu'
  screens.show('lobby')
  shop.renderThemeMenu()
  levels.render()
}

const shop = themeShop({
  theme: () => field.theme,
  choose: setTheme,
  bought(theme) {
    haptic('medium')
    playCoin()
    setTheme(theme)
    showCombo(`${THEMES[theme].icon} ${THEMES[theme].name} unlocked!`)
  },
  refused: () => showCombo('Not enough coins!'),
})
function setTheme(theme: ThemeKey) {
  field.theme = theme
  // During a level the targets are spawned anew for the theme; otherwise startGame does it later.
  if (field.gameState === 'playing') spawnTargets(field)
  show()
}
/** The place in the colours of now. */
function show() {
  // The field's own canvas needs no call here, as each frame reads the theme afresh.
  void place.redraw()
  lobby.redraw()
  shop.renderThemeMenu()
}

byId('btnStart').addEventListener('click', () => {
  goFullscreen()
  duel.session.pressStart()
})
byId('btnRetry').addEventListener('click', () => playAgain(field.level))
byId('btnMenu').addEventListener('click', openMenu)
fullscreenAtFirstTap()
wireMusic()
const lobby = playLobby(() => field.theme)
shop.renderThemeMenu()
levels.render()
// Light or dark can change while the page is open.
let wasDark = isDark()
// The class attribute also changes for other reasons, such as `is-versus`, so only a real change
// between light and dark repaints.
new MutationObserver(() => {
  if (wasDark === isDark()) return
  wasDark = isDark()
  show()
}).observe(document.documentElement, { attributeFilter: ['class'] })
