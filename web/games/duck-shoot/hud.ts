/*
 * Writes the hunt's figures into the page and changes nothing in the hunt. `layScoreboard` has to
 * run before `updateScoreboard`, which finds each row by the player's index. Most of it is called
 * when something happens, but `showEffects` runs in every frame and therefore touches the page
 * only when its text changes.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { isCalm } from '../kit/motion.ts'
import { type Hunt, type Hunter, multiplier } from './hunt.ts'
import { POWERUP_TYPES } from './tables.ts'

/**
 * Looked up on import, so the page's markup must be there by then.
 */
const body = byId('scoreboardBody')
/** Shows by its colours what runs. */
const sky = byId('field').classList

function row({ name, color, kind }: Hunter) {
  // The empty last element takes the score; `updateScoreboard` relies on its being last.
  const made = element('li', `score-row ${kind}`, element('i'), element('span', '', name), element('b'))
  made.style.setProperty('--colour', color)
  return made
}

const clockText = (seconds: number) => {
  // Rounded up, so 0:00 appears only when the time is over: 59.2 seconds read 1:00, and 0.3 read
  // 0:01.
  const left = Math.max(0, Math.ceil(seconds))
  return `${Math.floor(left / 60)}:${String(left % 60).padStart(2, '0')}`
}

/** A row for everybody who takes part. */
export const layScoreboard = ({ players }: Hunt) => body.replaceChildren(...players.map(row))

export function updateScoreboard({ players, timeLeft }: Hunt) {
  players.forEach(({ score }, n) => {
    setText(body.children[n]!.lastElementChild as HTMLElement, score.toLocaleString())
  })
  const clock = byId('timerEl')
  setText(clock, clockText(timeLeft))
  clock.classList.toggle('urgent', timeLeft > 0 && timeLeft <= 10)
}

export function renderCombo(hunt: Hunt) {
  const chip = byId('hudCombo')
  const times = multiplier(hunt)
  const isOn = hunt.running && times > 1
  chip.classList.toggle('visible', isOn)
  // The old text stays while the chip disappears.
  if (!isOn) return
  setText(chip, `COMBO ×${times}`)
  chip.dataset.times = String(times)
  // Every call with a running combo makes the chip jump again, unless motion is to be calm.
  if (!isCalm()) chip.animate({ scale: [1.25, 1] }, { duration: 280, easing: 'ease-out' })
}

export function renderEventBanner({ goldenHourT }: Hunt) {
  const banner = byId('hudEvent')
  const isOn = goldenHourT > 0
  if (isOn) setText(banner, 'GOLDEN HOUR · DOUBLE POINTS')
  banner.classList.toggle('visible', isOn)
  sky.toggle('is-golden', isOn)
}

const badges = byId('effects')
const { scatter, slowmo, frenzy } = POWERUP_TYPES

/** What is running: the first stands lowest. */
export function showEffects({ scatterShots, slowmoT, frenzyT }: Hunt) {
  const shown = [
    scatterShots > 0 && ([`${scatter.label} ×${scatterShots}`, scatter.color] as const),
    slowmoT > 0 && ([`${slowmo.label} ${Math.ceil(slowmoT)}s`, slowmo.color] as const),
    frenzyT > 0 && ([`${frenzy.label} ${Math.ceil(frenzyT)}s`, frenzy.color] as const),
  ].filter(badge => !!badge)
  // The texts serve as the key. Seconds are rounded up, so a running effect changes it about once
  // a second, and the classes below can wait for that because a badge comes and goes with its
  // timer.
  const state = shown.map(([text]) => text).join()
  if (badges.dataset.shown === state) return
  badges.dataset.shown = state
  sky.toggle('is-slow', slowmoT > 0)
  sky.toggle('is-frenzy', frenzyT > 0)
  badges.replaceChildren(
    ...shown.map(([text, colour]) => {
      const badge = element('li', '', text)
      badge.style.setProperty('--colour', colour)
      return badge
    }),
  )
}
