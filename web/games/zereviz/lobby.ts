import { element } from '#web/frame/dom.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { demo } from './demo.ts'
import { drawDesk } from './desk.ts'
import { inEveryLanguage } from './texts.ts'

const BEAT_MS = 1000
const TITLE = 'ZEREVIZ'
/** Room that the questions and their four places take below the title. */
const DEMO = 118
/** The words' ground begins so far above them. */
const FADE = 30

const sizes = ({ free }: Stage) => {
  const height = free.height - FADE
  const isPlayed = height >= DEMO + 130
  const title = height - 40 - (isPlayed ? DEMO : 0)
  return { isPlayed, letter: Math.floor(Math.min((free.width - 60) / 4, title / 2.3, 132)) }
}

/** The name in stamps, and one more: the place that is looked for below. */
function title() {
  const found = element('span', 'stamp secret')
  const letters = [...TITLE].map((letter, n) =>
    element('span', `stamp letter-${n}`, element('b', '', letter)),
  )
  return { root: element('div', 'title', ...letters, found), found }
}

/** One question after another, until a single place is left. */
export function playLobby() {
  const { root, found } = title()
  const game = demo(found)
  inEveryLanguage(game.draw)
  lobbyScene({
    place(surface, stage, layer) {
      const { width, height, free } = stage
      const { isPlayed, letter } = sizes(stage)
      drawDesk(surface, width, height, true)
      Object.assign(layer.style, {
        left: `${free.x}px`,
        top: `${free.y}px`,
        width: `${free.width}px`,
        height: `${free.height - FADE}px`,
      })
      layer.className = 'post'
      layer.style.setProperty('--letter', `${letter}px`)
      layer.append(element('p', 'eyebrow', 'Face-Off'), root, ...(isPlayed ? [game.root] : []))
    },
    // Everything that moves is made of page elements.
    playsIn: ({ free }) => ({ x: free.x, y: free.y, width: 1, height: 1 }),
    beatMs: BEAT_MS,
    play: (_surface, _stage, ms) => void (ms && game.beat()),
  })
}
