/*
 * Fills the overlay at the end of a battle from the final state of both tanks: title and line,
 * each one's health with the winner marked, the buttons, and a scene drawn from the two scores.
 */
import { icon } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { face } from '../kit/faces.ts'
import { ownFace } from '../kit/own-face.ts'
import { scoreScene } from '../kit/score-scene.ts'
import type { Battle } from './battle.ts'
import { drawHills } from './hills.ts'
import { leadOf, resultWords } from './outcome.ts'

/** After a duel the overlay has the ways on. */
export function fillResults(battle: Battle, isDuel: boolean) {
  const { host, rival } = battle.tanks
  const lead = leadOf(battle)
  const [title, line] = resultWords(battle)
  setText(byId('goTitle'), title)
  setText(byId('goSub'), line)
  // The sign of `lead` picks the winner, so at 0 neither row is marked.
  for (const [row, hp, hasWon] of [
    ['own', host.hp, lead > 0],
    ['rival', rival.hp, lead < 0],
  ] as const) {
    const shown = byId('finalScore').querySelector(`.${row}`)!
    setText(shown.querySelector('dd')!, `${hp} Health`)
    shown.classList.toggle('winner', hasWon)
  }
  for (const id of ['rematchBtn', 'lobbyBtn']) byId(id).classList.toggle('hidden', isDuel)
  const robot = face('')
  robot.append(icon('smart_toy'))
  const scene = scoreScene(drawHills, [
    { score: host.hp, face: ownFace() },
    { score: rival.hp, face: robot },
  ])
  // The next call looks for the same class, so the new scene must carry it too.
  byId('gameOver').querySelector('.score-scene')!.replaceWith(scene)
}
