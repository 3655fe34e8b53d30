import { element } from '#web/frame/dom.ts'
import type { Point } from '../kit/effects.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { clamp } from '../kit/numbers.ts'
import { drawDetective } from './detective.ts'
import { initRain } from './rain.ts'
import { MEETING, search } from './search.ts'
import { HANDS, middleOf, searchScene } from './search-scene.ts'
import { sitters, TORCHES } from './sprites.ts'
import { drawTitle, type Lens, TITLE } from './title.ts'
import { drawSky, drawVilla, VILLA } from './villa.ts'

const BEAT_MS = 2000
/** Pixels above the words in which the picture fades into their ground. */
const FADE = 24
/** Between the bars and the title, and between the title and the villa. */
const GAP = 10

function layout({ free }: Stage) {
  const unit = Math.min(free.width * 0.78, 560, free.height * 0.8) / TITLE.width
  const room = free.height - TITLE.height * unit - FADE - 2 * GAP
  const scale = clamp(Math.min(free.width / 372, room / VILLA.height), 0.5, 2.2)
  return {
    title: { x: free.x + (free.width - TITLE.width * unit) / 2, y: free.y + GAP, unit },
    villa: {
      x: free.x + (free.width - VILLA.width * scale) / 2,
      y: free.y + free.height - FADE - (VILLA.height - 4) * scale,
      scale,
    },
  }
}

/** Behind the title's lens. */
function lensEye({ x, y, radius }: Lens) {
  const iris = element('i')
  const root = element('div', 'lens-eye', iris)
  Object.assign(root.style, { left: `${x}px`, top: `${y}px`, fontSize: `${radius}px` })
  return {
    root,
    /** Who looks elsewhere blinks. */
    lookAt(at: Point) {
      const angle = Math.atan2(at.y - y, at.x - x)
      iris.style.translate = `${0.26 * Math.cos(angle)}em ${0.18 * Math.sin(angle)}em`
      root.animate({ scale: ['1 1', '1 0.05', '1 1'] }, 180)
    },
  }
}

/** Two torches search the villa's windows, and the title's eye follows one of them. */
export function playLobby() {
  let beat = MEETING
  let eye: ReturnType<typeof lensEye>
  let windows: ReturnType<typeof searchScene> | undefined

  const scene = lobbyScene({
    place(surface, stage, layer) {
      const { title, villa } = layout(stage)
      drawSky(surface, stage.width, stage.height, {
        x: villa.x + 0.94 * VILLA.width * villa.scale,
        y: villa.y + 8 * villa.scale,
      })
      surface.save()
      surface.translate(villa.x, villa.y)
      surface.scale(villa.scale, villa.scale)
      drawVilla(surface)
      drawDetective(surface, HANDS[0], TORCHES[0], 1)
      drawDetective(surface, HANDS[1], TORCHES[1], -1)
      surface.restore()
      eye = lensEye(drawTitle(surface, title.x, title.y, title.unit))
      const rain = element('div', 'rain')
      initRain(rain)
      layer.append(eye.root, rain)
      if (!windows) return
      layer.append(windows.root)
      Object.assign(windows.root.style, {
        transform: `translate(${villa.x}px, ${villa.y}px) scale(${villa.scale})`,
      })
    },
    // Everything that moves is made of page elements.
    playsIn: ({ free }) => ({ x: free.x, y: free.y, width: 1, height: 1 }),
    beatMs: BEAT_MS,
    play(_surface, stage, ms) {
      // Laid out anew, it stands still.
      if (ms) beat++
      const found = search(beat)
      windows?.show(found)
      const { x, y, scale } = layout(stage).villa
      const at = middleOf(found[0])
      eye.lookAt({ x: x + at.x * scale, y: y + at.y * scale })
    },
  })

  // The portraits are there a moment later.
  void sitters().then(people => {
    windows = searchScene(people)
    scene.redraw()
  })
}
