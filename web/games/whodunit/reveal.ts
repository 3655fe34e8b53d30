/*
 * Shows how the case ended. showVerdict runs once for a verdict: it stops the clock, stores and
 * reports the result, and plays the effects around the change of screen. The drawing itself lies
 * in renderVerdictDOM, which has none of these effects and can therefore run again when the
 * language changes.
 */
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { stopCountdown } from './countdown.ts'
import { state } from './game.ts'
import { closeLayers } from './layers.ts'
import { picture, portrait } from './pictures.ts'
import { place } from './place.ts'
import { goScreen } from './screens.ts'
import { sfxDefeat, sfxVictory } from './sound.ts'
import { type Outcome, outcomeOf } from './state.ts'
import { CASE, sayMarkup, suspectName, T } from './texts.ts'
import { reportVerdict } from './versus.ts'

/**
 * The satisfies clause makes a new outcome without an entry here a type error, while the text keys
 * keep their literal types.
 */
const verdicts = {
  timeUp: { emoji: '⏰', word: 'verdictTimeUpWord', desc: 'verdictTimeUpDesc' },
  solved: { emoji: '🏆', word: 'verdictSolvedWord', desc: 'verdictSolvedDesc' },
  escaped: { emoji: '💨', word: 'verdictEscapedWord', desc: 'verdictEscapedDesc' },
} as const satisfies Record<Outcome, object>

/**
 * Null matches no suspect, so after a timeout this gives undefined and the cell stays empty with
 * its bars open.
 */
const suspectBy = (id: string | null) => CASE.suspects.find(suspect => suspect.id === id)
const killer = () => suspectBy(CASE.killer)!

/** Who was named sits in the cell; a killer who wasn't walks past it, with the folders. */
function fillCell(outcome: Outcome, accused: string | null) {
  const cell = byId('verdictEmoji')
  cell.ariaLabel = verdicts[outcome].emoji
  const inmate = suspectBy(accused)
  cell.replaceChildren(element('i', 'wall'))
  if (inmate) cell.append(portrait(inmate), element('i', 'bars'))
  else cell.append(element('i', 'bars open'))
  // Covers a timeout as well as a wrong accusation. With the wrong suspect named, the cell holds
  // that one behind bars while the killer walks past.
  if (outcome !== 'solved') cell.append(element('span', 'runaway', portrait(killer()), picture('folders')))
}

export function renderVerdictDOM(accused: string | null) {
  const outcome = outcomeOf(CASE, accused)
  const { word, desc } = verdicts[outcome]
  byId('verdictBanner').className = `verdict-banner ${outcome === 'solved' ? 'win' : 'lose'}`
  fillCell(outcome, accused)
  byId('verdictWord').textContent = T(word)
  sayMarkup(byId('verdictDesc'), T(desc).replace('{name}', suspectName(accused)))

  const { name, role } = killer()
  // A second portrait is made because an element can stand in only one place: moving the one from
  // the cell would take it away there.
  byId('killerAvatar').replaceChildren(portrait(killer()))
  byId('killerName').textContent = name
  byId('killerRole').textContent = role
  byId('killerStory').innerHTML = CASE.solution.story
  const steps = CASE.solution.chain.map(({ n, text }) => {
    const step = element('p')
    sayMarkup(step, text)
    const badge = element('span', 'step', n)
    // The list counts for screen readers.
    badge.ariaHidden = 'true'
    return element('li', '', badge, step)
  })
  byId('revealChain').replaceChildren(...steps)
}

/** The suspect whom both have accused, or null when the time ran out. */
export function showVerdict(accused: string | null) {
  stopCountdown()
  // Kept for a change of language on this screen, which draws the verdict again from the state.
  state.lastVerdict = accused
  const isSolved = outcomeOf(CASE, accused) === 'solved'
  reportVerdict(isSolved)
  // This also drops the votes, and the verdict no longer needs them, since the accused came in as
  // an argument.
  closeLayers()
  renderVerdictDOM(accused)
  if (isSolved) sfxVictory()
  else sfxDefeat()
  pulse('heavy')
  place.light()
  goScreen('revealScreen')
}
