import { drawFlight, type Flight } from '../kit/effects.ts'
import { lobbyScene, type Stage } from '../kit/lobby-scene.ts'
import type { Surface } from '../kit/paint.ts'
import { addGarbage, COLS, ROWS } from './board.ts'
import { planPiece, playPiece } from './bot.ts'
import { drawCell } from './draw.ts'
import { simulate } from './fall.ts'
import { tryMove, tryRotate } from './moves.ts'
import { collides, makePlayer, type Player, resetPlayer } from './player.ts'
import { drawSign, missingPiece, signSize } from './sign.ts'
import { garbagePicture, stackPicture } from './stack-picture.ts'
import { drawStreet } from './street.ts'

const FALL_MS = 480
const REST_MS = 420
const FLIGHT_MS = 900
/** Higher houses would reach into the sign. */
const HIGHEST = 7
/** Smaller blocks than these can't be told apart: then the street is empty. */
const SMALLEST = 5
/** Two rows and more: the lobby shows what sends garbage. */
const EAGER = (rows: number) => [0, -2, 2, 4, 8][rows]!

/** A player without a page: its pieces fall one by one from behind the sign. */
function house(attack: (lines: number) => void) {
  let builds = true
  const player = makePlayer({ attack: lines => builds || attack(lines) })
  const stack = stackPicture()
  let ms = 0

  function next() {
    const { turns, shift } = planPiece(player, EAGER)
    for (let n = 0; n < turns; n++) tryRotate(player, 1)
    for (let n = 0; n < Math.abs(shift); n++) tryMove(player, shift < 0 ? -1 : 1)
    ms = 0
  }
  const isTall = () => player.board.slice(0, ROWS - HIGHEST).some(row => row.some(cell => cell))
  /** A new house that stands a few floors high already. */
  function build(pieces: number) {
    builds = true
    resetPlayer(player)
    for (let n = 0; n < pieces; n++) {
      playPiece(player, planPiece(player, EAGER))
      if (player.clearing) simulate(player, 1000)
    }
    builds = false
    next()
  }
  return {
    player,
    build,
    step(passed: number) {
      if (player.clearing) {
        // Slower than in play, so that one sees what happened.
        simulate(player, passed / 2)
        if (!player.clearing) next()
        return
      }
      ms += passed
      if (ms < FALL_MS + REST_MS) return
      playPiece(player, { turns: 0, shift: 0 })
      if (!player.alive || isTall()) build(6)
      else if (!player.clearing) next()
    },
    /** `sky` rows are free above the roof; pieces come into sight at their top. */
    draw(surface: Surface, x: number, ground: number, cell: number, sky: number) {
      const top = ground - ROWS * cell
      surface.drawImage(stack(player.board, cell), x, top, COLS * cell, ROWS * cell)
      surface.save()
      surface.translate(x, top)
      const { piece, clearing } = player
      if (clearing) {
        surface.fillStyle = 'rgba(255, 246, 232, 0.9)'
        for (const row of clearing.rows) surface.fillRect(0, row * cell, COLS * cell, cell)
      }
      if (piece) {
        const fallen = Math.min(1, ms / FALL_MS)
        let landing = 0
        while (!collides(player.board, piece, 0, landing + 1)) landing++
        // It comes out of the light of the sign.
        surface.globalAlpha = Math.min(1, fallen * 3)
        const [start, end] = [ROWS - sky, piece.y + landing]
        surface.translate(0, (start + (end - start) * fallen ** 2) * cell)
        for (const [cx, cy] of piece.rotations[piece.rot]!)
          drawCell(surface, piece.x + cx, cy, piece.color, cell)
      }
      surface.restore()
    },
  }
}

/** Sign, houses and horizon for a window. */
function layout({ width, height, free }: Stage) {
  const wide = Math.min(free.width - 40, Math.max(345, 0.72 * free.width))
  const cell = Math.max(8, Math.floor(Math.min(wide / 23, (0.62 * free.height) / 11, 30)))
  const sign = signSize(cell)
  const onDesk = free.width < width
  // The words' ground fades in over the last pixels.
  const horizon = onDesk ? Math.round(0.84 * height) : free.y + free.height - 20
  const x = Math.round(free.x + (free.width - sign.width) / 2)
  const y = Math.round(free.y + (onDesk ? 0.08 * free.height : 7))
  const above = horizon - y - sign.height - cell
  const block = Math.floor(Math.min(above / HIGHEST, sign.width / 27))
  const roofs = [x - 4, x + sign.width + 4 - COLS * block] as const
  return { sign: { x, y, cell }, horizon, block, roofs, sky: Math.floor(above / block) }
}

/** Two houses play against each other under the sign: cleared rows fly over as garbage. */
export function playLobby() {
  let flights: (Flight & { ms: number; lines: number; onto: Player })[] = []
  let place: ReturnType<typeof layout>
  const send = (from: 0 | 1) => (lines: number) => {
    const { block, roofs, horizon } = place
    const at = (side: 0 | 1) => ({ x: roofs[side] + 5 * block, y: horizon - (side === from ? 2 : 5) * block })
    const other = from ? 0 : 1
    flights.push({
      what: garbagePicture(lines, block),
      width: COLS * block * 0.8,
      height: lines * block * 0.8,
      from: at(from),
      to: at(other),
      colour: '#ffd9a0',
      ms: 0,
      lines,
      onto: houses[other].player,
    })
  }
  const houses = [house(send(0)), house(send(1))] as const

  lobbyScene({
    place(surface, stage, layer) {
      place = layout(stage)
      const { sign, horizon, block, roofs } = place
      drawStreet(surface, stage.width, stage.height, { horizon, square: 13, lit: 0.34 })
      if (block >= SMALLEST)
        for (const x of roofs) {
          surface.fillStyle = '#1d0a18'
          surface.fillRect(x - block, horizon, 12 * block, stage.height)
          surface.fillStyle = '#4a1c36'
          surface.fillRect(x - 1.5 * block, horizon, 13 * block, 4)
        }
      drawSign(surface, sign)
      layer.append(missingPiece(sign))
    },
    playsIn({ free }) {
      const { sign, horizon } = place
      const y = sign.y + signSize(sign.cell).height + sign.cell / 2
      return { x: free.x, y, width: free.width, height: Math.max(1, horizon - y) }
    },
    play(surface, _, ms) {
      const { horizon, block, roofs, sky } = place
      if (block < SMALLEST) return
      houses.forEach((house, side) => {
        if (!house.player.queue.length) house.build(side ? 9 : 13)
        house.step(ms)
        house.draw(surface, roofs[side]!, horizon, block, sky)
      })
      for (const flight of flights) {
        flight.ms += ms
        if (flight.ms < FLIGHT_MS) drawFlight(surface, flight, flight.ms / FLIGHT_MS)
        else addGarbage(flight.onto.board, flight.lines, Math.random)
      }
      flights = flights.filter(flight => flight.ms < FLIGHT_MS)
    },
  })
}
