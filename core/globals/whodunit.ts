import type { GameTexts } from './games.ts'

export interface WhodunitSuspect {
  /** The same in every language: pins, votes and the case's killer refer to it. */
  id: string
  name: string
  emoji: string
  /** Role and age. */
  role: string
  motive: string
  alibi: string
}

export interface WhodunitClue {
  id: string
  icon: string
  title: string
  type: string
  desc: string
}

export interface WhodunitChainStep {
  n: string
  /** Markup, as the story. */
  text: string
}

export interface WhodunitSolution {
  killer: string
  story: string
  chain: WhodunitChainStep[]
}

export interface WhodunitCase {
  id: string
  title: string
  killer: string
  suspects: WhodunitSuspect[]
  /** What Detective A alone knows, and what Detective B alone knows. */
  cluesA: WhodunitClue[]
  cluesB: WhodunitClue[]
  solution: WhodunitSolution
}

declare global {
  interface Window {
    WhodunitI18n?: GameTexts & {
      /** The case in the active language. */
      getCase(): WhodunitCase
    }
  }
}
