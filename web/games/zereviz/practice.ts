/*
 * Plays the duel against a bot, on this page alone. Both sides work on the one shared sfState: the
 * screens call the bot through its Rival object, and the bot's replies go into the same state that
 * the player's moves change. A round either waits for the player's questions or starts the bot's
 * chain of timed ones. When no further round can start, the match ends on the result screen.
 */
import { spawnConfetti } from '../kit/confetti.ts'
import { byId, setText } from '../kit/dom.ts'
import { face } from '../kit/faces.ts'
import { ownFace } from '../kit/own-face.ts'
import { pulse } from '../kit/pulse.ts'
import { scoreScene } from '../kit/score-scene.ts'
import { botGuess, botInsiderAnswer } from './bot.ts'
import { drawTray, hearAnswer, hearQuestion, hide, judge, newDuel, nextRound } from './duel.ts'
import { beginInsider, ownRole, showQuestion } from './insider.ts'
import { drawLetters } from './letters.ts'
import { drawnEmoji } from './pictures.ts'
import { playAgainst, type Rival } from './rival.ts'
import { endDuelMatch, showRoundResult } from './round-result.ts'
import { goScreen, isShown } from './screens.ts'
import { beginSeeker, processAnswer } from './seeker.ts'
import { sfxDefeat, sfxVictory } from './sound.ts'
import { sfState } from './state.ts'
import { inEveryLanguage, LOCATIONS, T } from './texts.ts'

const FIRST_QUESTION_MS = 800
const NEXT_QUESTION_MS = 1000
const GUESS_MS = 800

/** At most one step of the bot is on its way. */
let step: ReturnType<typeof setTimeout> | undefined
function botTimeout(run: () => void, ms: number) {
  clearTimeout(step)
  step = setTimeout(run, ms)
}
export const clearBotTimers = () => clearTimeout(step)

function botSeekerAsk() {
  // The first card of the tray that is not in the log yet. With none left the bot asks nothing.
  const next = sfState.tray.find(id => !sfState.qaLog.some(({ cardId }) => cardId === id))
  if (next && hearQuestion(sfState, next)) showQuestion()
}

function processBotRoundReveal(correct: boolean) {
  judge(sfState, correct, ownRole())
  showRoundResult()
}

const bot: Rival = {
  guessing: 'botFinalGuess',
  asked(cardId) {
    // The bot replies within the same call, without a timer, so the seeker's screen is drawn again
    // right after the question.
    hearAnswer(sfState, cardId, botInsiderAnswer(cardId, sfState.secretLocId))
    processAnswer()
  },
  guessed: () => processBotRoundReveal(sfState.seekerGuessLocId === sfState.secretLocId),
  answered() {
    // While budget is left, the next question follows after 1000 ms; at 0 the bot names a place
    // after 800 ms.
    if (sfState.budget) botTimeout(botSeekerAsk, NEXT_QUESTION_MS)
    else botTimeout(() => processBotRoundReveal(botGuess(sfState) === sfState.secretLocId), GUESS_MS)
  },
  nextRound: startNextPracticeRound,
  matchOver: showPracticeResult,
}

export function startPracticeDuel() {
  // A step left over from an earlier duel would otherwise ask or guess in this one.
  clearBotTimers()
  Object.assign(sfState, newDuel(), { higherIsMe: Math.random() > 0.5 })
  playAgainst(bot)
  startNextPracticeRound()
}

function startNextPracticeRound() {
  if (!nextRound(sfState, LOCATIONS)) return endDuelMatch()
  // Where the player seeks, the bot has hidden.
  if (sfState.myRole === 'seeker') hide(sfState, LOCATIONS)
  // The tray has to be filled before beginSeeker, which draws its cards from it; where the bot
  // seeks, it picks its questions from the same tray.
  sfState.tray = drawTray()
  if (sfState.myRole === 'seeker') return beginSeeker()
  beginInsider()
  botTimeout(botSeekerAsk, FIRST_QUESTION_MS)
}

function drawResult() {
  const { scoreMe, scoreOpp } = sfState
  // Only a higher score wins: equal scores would be shown as the bot's win.
  const isWon = scoreMe > scoreOpp
  byId('duelVerdictEmoji').replaceChildren(
    ...(isWon ? drawnEmoji('celebration', '🎉') : drawnEmoji('smart_toy', '🤖')),
  )
  setText(byId('duelVerdictTitle'), T(isWon ? 'youWin' : 'botWins'))
  setText(byId('duelVerdictDesc'), T(isWon ? 'youWinDesc' : 'botWinsDesc'))
  setText(byId('finalScore'), `${scoreMe} – ${scoreOpp}`)
  byId('duelVerdictBanner').className = isWon ? 'banner civilians-win' : 'banner spy-wins'
  return isWon
}

function showPracticeResult() {
  const isWon = drawResult()
  const standings = [
    { score: sfState.scoreMe, face: ownFace() },
    { score: sfState.scoreOpp, face: face('🤖') },
  ]
  // The old scene leaves the page here, so the new one must carry the class score-scene itself, or
  // the next match would find nothing to replace.
  byId('duelResultScreen').querySelector('.score-scene')!.replaceWith(scoreScene(drawLetters, standings))
  if (isWon) {
    sfxVictory()
    spawnConfetti(50)
  } else sfxDefeat()
  pulse('heavy')
  goScreen('duelResultScreen')
}
// Redraws the words alone; the sound and the confetti belong to showPracticeResult and are not
// repeated.
inEveryLanguage(() => isShown('duelResultScreen') && drawResult())
