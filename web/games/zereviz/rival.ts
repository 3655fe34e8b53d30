import type { Answer } from './duel.ts'

/** Who plays the duel against this page: the bot, or another phone. */
export interface Rival {
  /** The seeker here has asked a card, or named a place. */
  asked(cardId: string): void
  guessed(): void
  /** The insider here has answered. */
  answered(cardId: string, answer: Answer): void
  nextRound(): void
  matchOver(): void
  /** A round is over here. */
  roundOver?(): void
  /** What the insider reads when all questions are answered. */
  guessing: 'botFinalGuess' | 'seekerFinalGuess'
}

let rival: Rival
export const playAgainst = (chosen: Rival) => {
  rival = chosen
}
export const theRival = () => rival
