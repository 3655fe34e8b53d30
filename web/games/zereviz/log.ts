/*
 * Turns the answered questions of a duel into list rows, in the order of the log and with texts
 * looked up anew at each call.
 */
import { element } from '#web/frame/dom.ts'
import type { Answer, Duel } from './duel.ts'
import { cardText, T } from './texts.ts'

/**
 * An answer added to the type needs a key here, or the lookup no longer compiles.
 */
export const formatAnswer = (answer: Answer) =>
  T(({ yes: 'ansYes', no: 'ansNo', sortof: 'ansSortof' } as const)[answer])

/** What was asked, with its answer stamped on it. */
export const logRows = (log: Duel['qaLog']): HTMLElement[] =>
  log.map(({ cardId, answer }) =>
    element(
      'li',
      'slip',
      element('span', '', cardText(cardId)),
      element('b', `answer ${answer}`, formatAnswer(answer)),
    ),
  )
