import type { DrawScores } from '#core/globals/games.ts'
import { element } from '#web/frame/dom.ts'
import { sizeCanvas } from './canvas.ts'
import { byId } from './dom.ts'
import { ownFace } from './own-face.ts'

export interface Standing {
  score: number
  face: HTMLElement
}

/** A result as a thing of the game, with the faces of those who made it. It fills its box at every size. */
export function scoreScene(draw: DrawScores, standings: Standing[]): HTMLElement {
  const canvas = element('canvas')
  const figures = standings.map(({ score }) => element('b', 'score-figure', String(score)))
  const root = element('div', 'score-scene', canvas, ...standings.map(({ face }) => face), ...figures)
  // The panel's words say the same.
  root.ariaHidden = 'true'

  new ResizeObserver(() => {
    const { clientWidth: width, clientHeight: height } = root
    if (!width || !height) return
    sizeCanvas(canvas, width, height, Math.min(2, devicePixelRatio || 1))
    const places = draw(
      canvas.getContext('2d')!,
      width,
      height,
      standings.map(({ score }) => score),
    )
    places.forEach(({ x, y, size, figure }, n) => {
      const [face, label] = [standings[n]!.face, figures[n]!]
      Object.assign(face.style, { left: `${x}px`, top: `${y}px`, width: `${size}px`, height: `${size}px` })
      face.style.fontSize = `${size * 0.4}px`
      label.hidden = !figure
      if (!figure) return
      Object.assign(label.style, {
        left: `${figure.x}px`,
        top: `${figure.y}px`,
        fontSize: `${figure.size}px`,
      })
      label.style.color = figure.colour ?? ''
    })
  }).observe(root)
  return root
}

/** Puts the score of a run alone into the result panel, in place of its `.score-scene`. */
export function showScore(draw: DrawScores, score: number) {
  const place = byId('gameOver').querySelector('.score-scene')!
  place.replaceWith(scoreScene(draw, [{ score, face: ownFace() }]))
}
