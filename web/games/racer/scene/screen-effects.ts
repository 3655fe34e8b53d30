/*
 * Lays the effects and short messages over the finished scene, in pixels of the view and not of
 * the road. Both functions work straight from the race's lists, fade each entry by the share of
 * its life that is left, and set the opacity back to 1 for whatever is drawn next.
 */
import type { Surface } from '../../kit/paint.ts'
import type { Race } from '../race.ts'
import type { View } from './project.ts'

export const FONT = '"Plus Jakarta Sans Variable", system-ui, sans-serif'

/** Speed lines and sparks. */
export function drawScreenFX(surface: Surface, race: Race, { width, height }: View, now: number) {
  if (race.player.nitroActive) {
    const near = 0.45 * Math.min(width, height)
    surface.strokeStyle = 'rgba(244, 241, 248, 0.25)'
    surface.lineWidth = 2
    surface.beginPath()
    for (let i = 0; i < 7; i++) {
      // Seven spokes turn together, once in about 1.9 seconds; their length is drawn anew in every
      // frame, which makes them flicker.
      const angle = (2 * Math.PI * i) / 7 + ((now / 300) % (2 * Math.PI))
      const far = near + 60 + race.random() * 80
      const [x, y] = [Math.cos(angle), Math.sin(angle)]
      surface.moveTo(width / 2 + near * x, height / 2 + near * y)
      surface.lineTo(width / 2 + far * x, height / 2 + far * y)
    }
    surface.stroke()
  }
  for (const { x, y, r, life, maxLife, color } of race.sparks) {
    surface.globalAlpha = life / maxLife
    surface.fillStyle = color
    surface.beginPath()
    // Sparks are placed from a point near the car, and shrink as they fade. The half pixel keeps a
    // dying one from vanishing early.
    surface.arc(width / 2 + x, 0.8 * height + y, (r * life) / maxLife + 0.5, 0, 2 * Math.PI)
    surface.fill()
  }
  surface.globalAlpha = 1
}

export function drawHudTexts(surface: Surface, { texts }: Race, { width, height }: View) {
  if (!texts.length) return
  surface.font = `800 17px ${FONT}`
  surface.textAlign = 'center'
  surface.lineJoin = 'round'
  surface.lineWidth = 3
  surface.strokeStyle = 'rgba(0, 0, 0, 0.5)'
  texts.forEach(({ txt, color, life, maxLife }, n) => {
    surface.globalAlpha = life / maxLife
    // Each further text stands 24 pixels higher: on a view 800 high at 240, 216, 192.
    const y = 0.3 * height - 24 * n
    // Outline first, so that its inner half doesn't eat into the letters.
    surface.strokeText(txt, width / 2, y)
    surface.fillStyle = color
    surface.fillText(txt, width / 2, y)
  })
  surface.globalAlpha = 1
}
