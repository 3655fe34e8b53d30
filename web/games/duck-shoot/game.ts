/*
 * Joins the hunt to the page: screens, controls, sound, the duel and the picture all meet in
 * `beginGame`, which sets them up once and shares one hunt object among them. A match goes from
 * `startMatch` through the countdown to `beginHunt`, and from the hunt's `over` through `endMatch`
 * and the last word to `showResults`. Meanwhile the frame loop moves the sight, updates the hunt,
 * eases the daylight and draws. The loop runs on behind the results and stops on the way back to
 * the lobby.
 */
import { haptic } from '../kit/app.ts'
import { fillPage, quality } from '../kit/canvas.ts'
import { countdown } from '../kit/countdown.ts'
import { byId, panels } from '../kit/dom.ts'
import { frameLoop } from '../kit/frame-loop.ts'
import { ease } from '../kit/numbers.ts'
import { bindControls } from './controls.ts'
import { draw, type View } from './draw.ts'
import { layScoreboard, renderCombo, renderEventBanner, showEffects, updateScoreboard } from './hud.ts'
import { beginHunt, daylight, makeHunt, multiplier, resetHunt, resizeHunt, type Sound } from './hunt.ts'
import { drawRules, playLobby } from './lobby.ts'
import { initClouds } from './marks.ts'
import { chipRow } from './picker.ts'
import { fillResults, renderBestLine } from './results.ts'
import { lineUp } from './roster.ts'
import { shoot } from './shots.ts'
import { show } from './show.ts'
import { factorFor } from './size.ts'
import { sfx, startMusic, stopMusic } from './sound.ts'
import { type Stamps, stampsFor } from './stamps.ts'
import { DURATIONS, MP_DURATION } from './tables.ts'
import { update } from './update.ts'
import { versus } from './versus.ts'

/** Longest step of the world, in milliseconds: a page that comes back doesn't jump ahead. */
const LONGEST_STEP = 50
const TIME_UP_MS = 950
/**
 * Sounds without an entry, such as a plain shot, bring no pulse.
 */
const PULSES: Partial<Record<Sound, Parameters<typeof haptic>[0]>> = {
  hit: 'light',
  powerup: 'light',
  golden: 'medium',
  hawkHit: 'medium',
  scatter: 'medium',
  hawkDown: 'heavy',
  formation: 'heavy',
  penalty: 'heavy',
}

export function beginGame() {
  const screens = panels('lobby', 'gameOver')
  const place = show()
  const view: View = { day: 0, peerColor: '#60a5fa', fireflies: [] }
  let lobby: ReturnType<typeof lineUp> | undefined
  let results: ReturnType<typeof fillResults> = 'lose'

  // These callbacks name `duel`, which is declared further down, so none of them may run before
  // the set-up has got past it.
  const hunt = makeHunt({
    heard(sound) {
      sfx(sound)
      const pulse = PULSES[sound]
      if (pulse) haptic(pulse)
    },
    // The opponent hears of misses too, but of the score only after a shot that may have changed
    // it.
    shot(x, y, hit, scored) {
      renderCombo(hunt)
      duel.broadcastShot(x, y, hit)
      if (!scored) return
      duel.broadcastScore()
      updateScoreboard(hunt)
    },
    downed({ type }) {
      if (type === 'golden' || type === 'hawk') celebrate()
      else if (hunt.streak % 3 === 0) place.flare(0.16 * multiplier(hunt))
    },
    downedAll: celebrate,
    // Kept as shares of the sky, so the lights stay in place when the window changes its size.
    landed: x => view.fireflies.push({ x: x / hunt.width, y: 0.86 + 0.09 * Math.random() }),
    golden: () => renderEventBanner(hunt),
    second: () => updateScoreboard(hunt),
    over: endMatch,
  })
  function celebrate() {
    place.flare()
    duel.session.leap()
  }

  const bots = chipRow(
    'botPicker',
    'bot-opt',
    [0, 1, 2, 3].map(count => [count, count ? `${count} BOT${count > 1 ? 'S' : ''}` : 'SOLO'] as const),
    1,
  )
  const lengths = chipRow(
    'durPicker',
    'dur-opt',
    DURATIONS.map(seconds => [seconds, seconds === 60 ? '1 MINUTE' : `${seconds / 60} MINUTES`] as const),
    90,
    () => renderBestLine(duration()),
  )
  // A duel has a fixed length, whatever chip is chosen. The callback above reads this, so it must
  // not be called before `duel` exists.
  const duration = (): number => (duel.session.active ? MP_DURATION : lengths.chosen)

  const duel = versus({
    hunt,
    inLobby: () => screens.isShown('lobby'),
    start: startMatch,
    adopted: () => renderBestLine(MP_DURATION),
    scored: () => updateScoreboard(hunt),
  })

  const canvas = byId<HTMLCanvasElement>('gameCanvas')
  const surface = canvas.getContext('2d')!
  let factor = 1
  /** Made when first needed: the lobby doesn't wait for them. */
  let stamps: Stamps | undefined
  // Does nothing at first: `quality` needs something to call, while `fillPage`, which returns the
  // real function, needs the scale that `quality` provides.
  let resize = () => {}
  const picture = quality('skyShotPerf', () => resize())
  resize = fillPage(
    canvas,
    () => picture.scale,
    (width, height) => {
      // Page pixels for one pixel of the sky: a window 800 wide with a factor of 2 makes a sky of
      // 400. It has to be set first, since the sizes below and `skyBelow` divide by it.
      factor = factorFor(width, height)
      surface.scale(factor, factor)
      // The stamps were made for the old scale; the next frame makes new ones.
      stamps = undefined
      resizeHunt(hunt, width / factor, height / factor)
      hunt.top = skyBelow()
    },
  )
  /** Birds fly below the figures at the top. */
  function skyBelow() {
    const lowest = document.querySelector(duel.session.active ? '.mp-strip' : '#scoreboardBody')
    // Page pixels turned into the sky's own; 0 if there is no such element.
    return Math.max(0, lowest?.getBoundingClientRect().bottom ?? 0) / factor
  }

  const controls = bindControls({
    canvas,
    running: () => hunt.running,
    // The hunt itself has the fields that are asked for, so the controls read its current size.
    size: () => hunt,
    factor: () => factor,
    shoot: (x, y) => shoot(hunt, x, y, performance.now()),
  })

  let frameAt = 0
  /** It stays behind the result of a match; alone a new day comes. */
  let isEvening = false
  const loop = frameLoop(
    (ms, now) => {
      if (hunt.running) picture.frame(now)
      const dt = ms / 1000
      // Two who play against each other have the same time, however slowly one of the phones draws.
      const clock = duel.session.active ? Math.max(0, now - frameAt) / 1000 : dt
      // Kept in single play as well, so the time since the last frame is at hand. A frame that
      // took 200 ms moves the world by at most 0.05 seconds but takes 0.2 off a duel's clock.
      frameAt = now
      controls.step(dt)
      update(hunt, dt, clock)
      // Eased, because `daylight` drops to 0 at once when a hunt ends.
      view.day = ease(view.day, isEvening ? 1 : daylight(hunt), 1.6 * dt)
      view.sight = controls.sight
      place.setDay(view.day)
      place.shake(hunt)
      showEffects(hunt)
      surface.clearRect(0, 0, hunt.width, hunt.height)
      stamps ??= stampsFor(picture.scale * factor)
      draw(surface, stamps, hunt, view)
    },
    { capMs: LONGEST_STEP },
  )

  const counter = countdown({
    layer: byId('countdown'),
    tailMs: 450,
    tick(_, last) {
      sfx(last ? 'go' : 'count')
      haptic(last ? 'medium' : 'light')
    },
  })
  const timeUp = countdown({ layer: byId('countdown'), words: ['TIME!'], tailMs: TIME_UP_MS })

  function startMatch() {
    // A new match may begin while the last word still stands; its results must not open over the
    // match.
    timeUp.cancel()
    screens.show()
    document.body.classList.add('in-match')
    lobby?.destroy()
    lobby = lineUp(duel.session.active, bots.chosen)
    // Comes before the scoreboard is laid and the opponent's colour is read, as both take the
    // players from the hunt.
    resetHunt(hunt, [...lobby.players], duration())
    view.fireflies = []
    isEvening = false
    layScoreboard(hunt)
    if (duel.session.active) view.peerColor = hunt.players[1]!.color
    duel.showTheirs()
    updateScoreboard(hunt)
    renderCombo(hunt)
    renderEventBanner(hunt)
    // Measured after the rows are in place, because their number decides how far down the
    // scoreboard reaches.
    hunt.top = skyBelow()
    if (!loop.running) loop.start()
    counter.start(() => {
      beginHunt(hunt)
      // Time spent before the start doesn't count. A frame's own time can lie slightly before this
      // moment, which is why the clock is kept from going below 0.
      frameAt = performance.now()
      duel.begin()
      startMusic()
    })
  }

  // Called by `endHunt` once `running` is false and the golden hour is 0, so the two renderings
  // below hide the combo and the banner.
  function endMatch() {
    isEvening = duel.session.active
    stopMusic()
    sfx('timeUp')
    haptic('medium')
    renderCombo(hunt)
    renderEventBanner(hunt)
    updateScoreboard(hunt)
    // Kept at once: who leaves during the last word has played all the same.
    results = fillResults(hunt.players, hunt.matchDuration)
    duel.finish(hunt.players[0]!.score)
    timeUp.start(showResults)
  }

  function showResults() {
    screens.show('gameOver')
    // While the opponent still hunts, nobody has won or lost.
    if (results === 'best' || !duel.session.active) sfx(results)
  }

  function backToLobby() {
    loop.stop()
    document.body.classList.remove('in-match')
    // The line depends on the length of a match, which differs if a duel has begun or ended since.
    renderBestLine(duration())
    screens.show('lobby')
  }

  initClouds(hunt)
  renderBestLine(duration())
  drawRules()
  playLobby()
  byId('startBtn').addEventListener('click', startMatch)
  byId('rematchBtn').addEventListener('click', startMatch)
  byId('lobbyBtn').addEventListener('click', backToLobby)
}
