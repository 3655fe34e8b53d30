import type { Surface } from '../kit/paint.ts'
import type { Run } from './run.ts'
import type { Stamps } from './stamps.ts'
import { POWERUP_TYPES } from './tables.ts'

const SIZE = 38
const GAP = 10

/** What is running, in a row below the figures: a ring shows how much is left of each. */
function drawPowers(surface: Surface, stamps: Stamps, run: Run, top: number) {
  const active = POWERUP_TYPES.filter(({ clock }) => run[clock] > 0)
  const wide = active.length * (SIZE + GAP) - GAP
  active.forEach(({ id, clock, lasts, color, glow }, n) => {
    const x = (run.width - wide + SIZE) / 2 + n * (SIZE + GAP)
    const y = top + 14 + SIZE / 2
    surface.drawImage(stamps.halo(glow).image, x - 30, y - 30, 60, 60)
    surface.fillStyle = color
    surface.globalAlpha = 0.85
    surface.beginPath()
    surface.arc(x, y, SIZE / 2, 0, 2 * Math.PI)
    surface.fill()
    surface.globalAlpha = 1
    surface.drawImage(stamps.sign(id).image, x - 16, y - 16, 32, 32)
    surface.strokeStyle = '#ffffff'
    surface.lineWidth = 2.5
    surface.lineCap = 'round'
    surface.beginPath()
    surface.arc(x, y, 21, -Math.PI / 2, -Math.PI / 2 + (2 * Math.PI * run[clock]) / lasts)
    surface.stroke()
  })
}

function drawCombo(surface: Surface, stamps: Stamps, run: Run, top: number, now: number) {
  if (run.comboMult <= 1) return
  const [x, y] = [run.width - 60, top + 34]
  const pulse = 0.9 + 0.1 * Math.sin(0.008 * now)
  const write = (look: Parameters<Stamps['text']>[0], dy: number, by: number) => {
    const image = stamps.text(look)
    const [wide, high] = [(by * image.width) / stamps.scale, (by * image.height) / stamps.scale]
    surface.drawImage(image, x - wide / 2, y + dy - high / 2, wide, high)
  }
  write({ text: `×${run.comboMult}`, size: 28, glow: true, color: '#ec1380' }, 0, pulse)
  // Words as small as these are read in a lighter pink only.
  write({ text: `${Math.ceil(run.comboMultTimer)}s`, size: 11, glow: false, color: '#ff8cc3' }, 24, 1)
}

/** What helps the player at the moment. `top` is where the figures of the page end. */
export function drawBadges(surface: Surface, stamps: Stamps, run: Run, top: number, now: number) {
  if (run.phase !== 'playing' && run.phase !== 'ending') return
  drawPowers(surface, stamps, run, top)
  drawCombo(surface, stamps, run, top, now)
}
