/*
 * Keeps the two players' names and writes the texts of the setup and ready screens. `readNames`
 * must run before `fillReady`, which takes the names from the shared `names` and not from the
 * inputs.
 */
import { byId, setText } from '../kit/dom.ts'
import type { Side } from './match.ts'

/** As entered. */
export const names: Record<Side, string> = { p1: '', p2: '' }
export const capitals = (): Record<Side, string> => ({
  p1: names.p1.toUpperCase(),
  p2: names.p2.toUpperCase(),
})

export function readNames() {
  names.p1 = byId<HTMLInputElement>('p1Input').value.trim() || 'Player 1'
  names.p2 = byId<HTMLInputElement>('p2Input').value.trim() || 'Player 2'
}

/** The setup's texts, for two at one phone or for one against another phone. */
export function fillSetup(isRemote: boolean) {
  setText(byId('setupSub'), isRemote ? 'Your name' : 'The duelists')
  setText(byId('p1Hint'), isRemote ? 'You are dueling live' : 'Sits at the top of the phone')
  byId('p2Card').classList.toggle('hidden', isRemote)
}

/**
 * `textContent` keeps a typed name as plain text, so angle brackets in it appear as typed.
 */
const bold = (text: string) => {
  const made = document.createElement('b')
  made.textContent = text
  return made
}

export function fillReady(isRemote: boolean) {
  const { p1, p2 } = capitals()
  setText(byId('chipP1'), p1)
  setText(byId('chipP2'), isRemote ? 'OPPONENT' : p2)
  byId('chipP1').classList.toggle('turned', !isRemote)
  // Replaces all that stood there, so filling the screen again for a rematch or another mode
  // leaves no old words.
  byId('readyText').replaceChildren(
    ...(isRemote
      ? [
          "You're dueling your opponent ",
          bold('live'),
          '. Tap your zone the instant the signal fires. ',
          bold("Don't tap early!"),
        ]
      : [
          'Lay the phone ',
          bold('flat on a table'),
          ' between you. ',
          bold(names.p1),
          ' sits at the top, ',
          bold(names.p2),
          ' at the bottom. Put a finger on your side — ',
          bold("don't tap yet!"),
        ]),
  )
  setText(byId('keysHint'), isRemote ? 'Keyboard: SPACE' : 'Keyboard: A for the top, L for the bottom')
}
