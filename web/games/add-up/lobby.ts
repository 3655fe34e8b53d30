import type { GamePlayer } from '#core/globals/games.ts'
import { element } from '#web/frame/dom.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import { botPickMove } from './bot.ts'
import { buildPlayerColumn, faceOf } from './columns.ts'
import { applyMove, spawnPlayer } from './players.ts'
import { drawShop } from './shop.ts'
import { title } from './title.ts'

/** The two move in turn, slowly enough to follow. */
const BEAT_MS = 300
/** Smaller boards can't be read. */
const SMALLEST = 15
/** Everything in the picture but the tiles: lines of text, edges, gaps. */
const LINES = 26
const EDGES = 15
/** The words' ground begins so far above them. */
const FADE = 30

/** A bot before a board of its own. */
function racer(name: string, color: string) {
  const player = spawnPlayer({ name, color, kind: 'bot' } as GamePlayer)
  const column = buildPlayerColumn(player, faceOf(player))
  const move = () => {
    const next = botPickMove(player.state.cells)
    if (!next || player.state.won) spawnPlayer(player)
    else applyMove(player, next)
  }
  for (let n = 0; n < 60; n++) move()
  column.draw()
  return {
    root: column.root,
    beat() {
      move()
      column.draw()
    },
  }
}

/** Pixels of the name's tiles and of the boards' cells. */
function layout({ free }: Stage) {
  const name = Math.min((free.width - 76) / 3, 0.22 * free.height, 150)
  const left = free.height - 2 * name - 2 * LINES - EDGES - FADE - 12
  const cell = Math.min(left / 4, (free.width / 2 - 40) / 4, 60)
  return { name: Math.floor(name), cell: Math.floor(cell) }
}

/** The name adds up by itself, and two bots race below it. */
export function playLobby() {
  const name = title()
  const racers = [racer('BOT 1', '#3b82f6'), racer('BOT 2', '#10b981')]
  const counter = element('div', 'counter', ...racers.map(({ root }) => root))
  let cell = 0
  let turn = 0

  lobbyScene({
    place(surface, stage, layer) {
      const { width, height, free } = stage
      const sizes = layout(stage)
      cell = sizes.cell
      drawShop(surface, width, height, {
        unit: Math.max(18, Math.min(44, free.width / 20)),
        lit: true,
        floor: free.y + free.height - FADE,
        far: 0.42,
      })
      Object.assign(layer.style, {
        left: `${free.x}px`,
        top: `${free.y}px`,
        width: `${free.width}px`,
        height: `${free.height - FADE}px`,
      })
      layer.className = 'race'
      layer.style.setProperty('--name', `${sizes.name}px`)
      layer.style.setProperty('--cell', `${cell}px`)
      layer.append(name.root, ...(cell < SMALLEST ? [] : [counter]))
    },
    // Everything that moves is made of page elements.
    playsIn: ({ free }) => ({ x: free.x, y: free.y, width: 1, height: 1 }),
    beatMs: BEAT_MS,
    play(_surface, _stage, ms) {
      // Laid out anew, it stands still.
      if (!ms) return
      name.beat()
      turn = 1 - turn
      if (cell >= SMALLEST) racers[turn]!.beat()
    },
  })
}
