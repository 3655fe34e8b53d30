/*
 * Shows how a group round ended: who won, who the spy was, which roles the others had and how the
 * votes fell. verdictOf turns the outcome into text keys and an icon, and draw writes them out
 * with the names and the place from sfState. showPassPlayResults adds the sound and the change of
 * screen, while a change of language runs draw alone. sfState.pendingVoteResult has to be set
 * before either.
 */
import { element } from '#web/frame/dom.ts'
import { spawnConfetti } from '../kit/confetti.ts'
import { byId, setText } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import type { VoteResult } from './group.ts'
import { drawnEmoji, placePicture, spyPicture } from './pictures.ts'
import { goScreen, isShown } from './screens.ts'
import { sfxDefeat, sfxVictory } from './sound.ts'
import { sfState } from './state.ts'
import { inEveryLanguage, locationOf, roleAt, T } from './texts.ts'
import type { UiKey } from './words/en.ts'

/**
 * Holds keys and not finished texts, so that draw can look them up in whatever language is chosen
 * then.
 */
interface Verdict {
  spyWins: boolean
  emoji: string
  /** What stands for the emoji; without one, the spy. */
  icon?: string
  title: UiKey
  desc: UiKey
  /** How the spy fared. */
  fate: UiKey
}

/**
 * The order of the cases decides. A spy who came forward is judged by the guess alone, and so is
 * one who was caught; tied counts only when neither applies. For example, spyCaught with a wrong
 * guess is a win for the civilians, while a spy who is neither caught nor tied wins because the
 * group accused somebody else.
 */
export function verdictOf({ spyRevealedEarly, spyCaught, spyGuessedCorrect, tied }: VoteResult): Verdict {
  const spy = { spyWins: true, title: 'spyWins' } as const
  if (spyRevealedEarly)
    return spyGuessedCorrect
      ? { ...spy, emoji: '🕵️', desc: 'resEarlyCorrect', fate: 'guessEarlyCorrectTmpl' }
      : {
          spyWins: false,
          emoji: '😅',
          icon: 'sentiment_satisfied',
          title: 'civiliansWin',
          desc: 'resEarlyWrong',
          fate: 'guessEarlyWrong',
        }
  if (spyCaught)
    return spyGuessedCorrect
      ? { ...spy, emoji: '🎯', icon: 'target', desc: 'resCaughtCorrect', fate: 'guessCaughtCorrect' }
      : {
          spyWins: false,
          emoji: '🎉',
          icon: 'celebration',
          title: 'civiliansWinX',
          desc: 'resCaughtWrong',
          fate: 'guessCaughtWrong',
        }
  return tied
    ? { ...spy, emoji: '🤝', icon: 'handshake', desc: 'resTied', fate: 'guessNotCaughtGroup' }
    : { ...spy, emoji: '🕵️', desc: 'resWrongAccused', fate: 'guessNotCaughtGroup' }
}

function breakdown({ spyRevealedEarly, spyCaught, tally }: VoteResult) {
  // A spy who came forward ended the round without a vote, so there are no numbers to list.
  if (spyRevealedEarly) return [element('li', '', T('spyRevealedNoVote'))]
  return sfState.players.map(({ id, name }) => {
    const isSpy = id === sfState.spyId
    const row = element('li', '', name + (isSpy ? T('spySuffix') : ''), element('b', '', String(tally[id])))
    row.classList.toggle('is-caught', isSpy && !!spyCaught)
    return row
  })
}

function draw() {
  const result = sfState.pendingVoteResult!
  const { spyWins, emoji, icon, title, desc, fate } = verdictOf(result)
  const { players, spyId, ppLocation, roles } = sfState
  const place = locationOf(ppLocation)!
  byId('resultBanner').className = spyWins ? 'banner spy-wins' : 'banner civilians-win'
  // In verdictOf the two cases without an icon are the ones with the spy's emoji, and they get the
  // drawing of the spy.
  byId('resultEmoji').replaceChildren(...(icon ? drawnEmoji(icon, emoji) : [spyPicture()]))
  setText(byId('resultTitle'), T(title))
  setText(byId('resultDesc'), T(desc))
  setText(byId('spyName'), players.find(({ id }) => id === spyId)!.name.toUpperCase())
  setText(byId('spyGuessLine'), T(fate, { loc: place.name }))
  byId('resultPlace').replaceChildren(placePicture(place), element('b', '', place.name.toUpperCase()))
  const civilians = players.filter(({ id }) => id !== spyId)
  // roles holds a position in the place's list of roles and not a text, so the roles follow the
  // language too.
  const who = civilians.map(({ id, name }) => `${name}: ${roleAt(place.id, roles[id]!)}`)
  setText(byId('civRoles'), who.join(' · '))
  byId('voteBreakdown').replaceChildren(...breakdown(result))
  return spyWins
}

export function showPassPlayResults() {
  const spyWins = draw()
  // The sounds take the civilians' side: a win for the spy plays the defeat, without confetti.
  if (spyWins) sfxDefeat()
  else {
    sfxVictory()
    spawnConfetti(60)
  }
  pulse('heavy')
  goScreen('resultsScreen')
}
inEveryLanguage(() => isShown('resultsScreen') && draw())
