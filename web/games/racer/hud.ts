/*
 * Writes the race's figures into the page. updateHud may be called in every frame, and a shared
 * gate drops the calls that come too early. resetHud opens that gate first, so that a new run
 * shows its figures at once.
 */
import { byId, setText } from '../kit/dom.ts'
import { pace } from '../kit/pace.ts'
import { leadOf } from './ghost.ts'
import { type Race, timeLeft } from './race.ts'
import { sfx } from './sound.ts'
import { MAX_SPEED } from './tuning.ts'

const HINT_MS = 6000

/** As the dashboard shows a speed. */
export const kmh = (speed: number) => Math.round((speed / MAX_SPEED) * 280)

const hint = byId('hint')
const due = pace(100)
/**
 * The second that was last heard. The time left stays the same over several updates, so without it
 * one second would tick repeatedly. 5 to 1 tick, 0 doesn't.
 */
let ticked = 0

function showTime(race: Race) {
  const left = timeLeft(race)
  const { lives } = race.player
  const isEndless = race.mode === 'endless'
  setText(byId('timeLabel'), isEndless ? 'LIVES' : 'TIME')
  setText(byId('timeLeft'), isEndless ? '♥'.repeat(lives) || '0' : left)
  byId('timeBox').classList.toggle('warning', isEndless ? lives <= 1 : left <= 10)
  if (isEndless || left > 5) ticked = 0
  else if (left && left !== ticked) {
    ticked = left
    sfx('tick')
  }
}

function updateRivalChip(race: Race) {
  const lead = race.phase === 'playing' ? leadOf(race) : undefined
  const chip = byId('rivalChip')
  chip.classList.toggle('hidden', lead === undefined)
  // Compared with undefined, since a lead of 0 is a real one.
  if (lead === undefined) return
  // Rounded before the sign is read: -0.4 counts as level and shows ▲ 0.
  const meters = Math.round(lead)
  chip.classList.toggle('ahead', meters >= 0)
  setText(chip, `RIVAL ${meters >= 0 ? '▲' : '▼'} ${Math.abs(meters)} meters`)
}

/** Figures change ten times a second at most: faster ones can't be read. */
export function updateHud(race: Race) {
  if (!due()) return
  const { player } = race
  showTime(race)
  setText(byId('speedVal'), kmh(player.speed))
  setText(byId('distVal'), player.score)
  // Rounding comes before the division: a meter of 47.6 gives a scale of 0.48.
  byId('nitroFill').style.scale = `${Math.round(player.nitro) / 100} 1`
  byId('nitroWrap').classList.toggle('spent', player.spent)
  updateRivalChip(race)
  hint.classList.toggle('faded', race.phase === 'playing' && race.now() - race.startedAt > HINT_MS)
}

export function resetHud(race: Race) {
  due.reset()
  updateHud(race)
}
