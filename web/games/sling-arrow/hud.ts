import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { type Field, teamScore } from './field.ts'
import { lcfg } from './levels.ts'
import type { Player } from './players.ts'

const COMBO_MS = 1400

/** Seconds that are left, and how many there were. */
export interface Clock {
  left: number
  of: number
}
export const levelClock = ({ level, levelTimer }: Field): Clock => ({
  left: levelTimer,
  of: lcfg(level).time,
})

const figures = { level: byId('hLvl'), timer: byId('hTimer'), goal: byId('scoreGoal') }
const bar = byId('timerBar')
const fill = byId('timerFill')
const cards = byId('pcards')

function card({ name, color, isBot, isRemote }: Player) {
  const made = element('li', '', element('span', '', name))
  if (isBot && !isRemote) made.append(element('small', '', 'BOT'))
  made.append(element('b', '', '0'))
  made.style.setProperty('--tint', color)
  return made
}
/** A card for each player of this level. */
export const layCards = (players: Player[]) => cards.replaceChildren(...players.map(card))

export function updateHUD(field: Field, { left, of }: Clock) {
  const seconds = Math.ceil(left)
  setText(figures.level, field.level)
  setText(figures.timer, `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`)
  const goal = `${teamScore(field)} / ${field.levelScoreTarget}`
  setText(figures.goal, goal)
  figures.goal.classList.toggle('long', goal.length > 11)
  // Whole pixels of a phone: nothing is painted anew in between.
  const share = Math.round((1000 * left) / of) / 1000
  fill.style.scale = `${share} 1`
  bar.classList.toggle('urgent', share < 0.2)
  field.players.forEach(({ score }, n) => {
    const card = cards.children[n]!
    setText(card.lastElementChild as HTMLElement, score)
    card.classList.toggle('long', score > 9999)
  })
}

let hiding: ReturnType<typeof setTimeout> | undefined
/** A line near the foot of the field; the next one takes its place. */
export function showCombo(text: string) {
  const banner = byId('combo')
  clearTimeout(hiding)
  banner.textContent = text
  banner.classList.remove('shown')
  // Begins the pop anew.
  void banner.offsetWidth
  banner.classList.add('shown')
  hiding = setTimeout(() => banner.classList.remove('shown'), COMBO_MS)
}

/** How far figures and buttons reach down from the top. */
export function skyBelow() {
  const isMatch = document.documentElement.classList.contains('is-versus')
  const lowest = document.querySelector(isMatch ? '.mp-strip' : '#pcards')
  return Math.max(0, lowest?.getBoundingClientRect().bottom ?? 0)
}
