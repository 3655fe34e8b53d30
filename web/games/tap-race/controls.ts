/*
 * Turns touches, screen reader clicks and keys into the two moves of the game: a tap on the stage
 * or one on the card. The place of a touch is read from the element under it, a key is matched to
 * an answer by its position in the grid. All handlers are added by one call of listen, which must
 * not be repeated, or each tap would count twice.
 */
import { byId } from '../kit/dom.ts'
import { advanceCard, isShown, tapStage } from './game.ts'
import type { Touched } from './run.ts'

/** Keys lie as the answers do. */
const ROWS = ['QWER', 'ASDF']

/**
 * A child inside an answer counts as that answer. Only a hit on the stage element itself is the
 * bare stage; whatever else lies in it counts as words.
 */
function touched(target: EventTarget | null): Touched {
  const answer = (target as Element).closest<HTMLElement>('[data-answer]')?.dataset.answer
  return answer !== undefined ? { answer } : target === byId('stage') ? 'stage' : 'words'
}

function answerAt(code: string): Touched | undefined {
  const answers = [...document.querySelectorAll<HTMLElement>('#answers [data-answer]')]
  const columns = Number(byId('answers').style.getPropertyValue('--columns'))
  const key = code.replace('Key', '')
  // The length is checked because an empty string is included in every row.
  const row = ROWS.findIndex(keys => key.length === 1 && keys.includes(key))
  const column = ROWS[row]?.indexOf(key) ?? -1
  // With 2 columns S is row 1, column 1, so answer 3. E would be column 2 and is refused here, or
  // it would reach into the next row.
  if (column < 0 || column >= columns) return
  const answer = answers[row * columns + column]?.dataset.answer
  return answer === undefined ? undefined : { answer }
}

export function listen() {
  const stage = byId('stage')
  // Touches count when they begin; a click without one comes from a screen reader.
  stage.addEventListener('pointerdown', event => {
    if (event.button) return
    event.preventDefault()
    tapStage(touched(event.target))
  })
  stage.addEventListener('click', event => event.detail === 0 && tapStage(touched(event.target)))
  byId('card').addEventListener('pointerdown', event => {
    if (event.button) return
    event.preventDefault()
    advanceCard()
  })
  byId('card').addEventListener('click', event => event.detail === 0 && advanceCard())

  addEventListener('keydown', event => {
    if (!isShown('gameScreen') || event.ctrlKey || event.metaKey || event.altKey) return
    const isPlain = event.code === 'Space' || event.code === 'Enter'
    const answer = answerAt(event.code)
    if (!isPlain && !answer) return
    // Somebody goes through the answers by keyboard.
    if (isPlain && document.activeElement?.matches('[data-answer]')) return
    // Also for repeats, so a held space bar doesn't scroll the page.
    event.preventDefault()
    // A key that is held down is one tap.
    if (event.repeat) return
    if (byId('card').classList.contains('hidden')) tapStage(answer ?? 'words')
    else if (isPlain) advanceCard()
  })
}
