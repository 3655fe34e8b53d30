import { element } from '#web/frame/dom.ts'
import { sizeCanvas } from './canvas.ts'
import { beatLoop, frameLoop } from './frame-loop.ts'
import { isCalm } from './motion.ts'
import type { Box, Surface } from './paint.ts'

export interface Stage {
  /** Of the window, in page pixels. */
  width: number
  height: number
  /** What neither the bars above nor the words cover: title and play belong here. */
  free: Box
}

export interface LobbyScene {
  /**
   * The place with the game's title, drawn once for each size of the window. Pictures that only move, turn or fade go
   * into `layer` with an animation of their own: they cost no frames.
   */
  place: (surface: Surface, stage: Stage, layer: HTMLElement) => void
  /** What plays in it, above the place. The surface is empty at every frame; `ms` is 0 where it stands still. */
  play?: (surface: Surface, stage: Stage, ms: number) => void
  /** Scenes of page elements, which move by themselves, need no frames: `play` then runs once in so many milliseconds. */
  beatMs?: number
  /** The part of the page in which it plays: the smaller, the cheaper. */
  playsIn?: (stage: Stage) => Box
}

/**
 * The moving picture above the lobby's words. It stops when it is covered, hidden or unwanted. A page with more than one
 * start panel, such as a room's, shows it in the one that is open.
 */
export function lobbyScene({ place, play, beatMs, playsIn = ({ free }) => free }: LobbyScene) {
  const lobbies = [...document.querySelectorAll<HTMLElement>('.overlay.lobby')]
  let lobby = lobbies[0]!
  const roomOf = (panel: HTMLElement) => panel.querySelector<HTMLElement>('.lobby-scene')!
  const [ground, moving, layer] = [element('canvas'), element('canvas', 'moving'), element('div')]
  const root = element('div', 'lobby-picture', ground, moving, layer)
  root.ariaHidden = 'true'
  lobby.prepend(root)
  let stage: Stage | undefined

  const surfaceOf = (canvas: HTMLCanvasElement) => canvas.getContext('2d')!
  const draw = (ms: number) => {
    if (!stage || !play) return
    surfaceOf(moving).clearRect(0, 0, stage.width, stage.height)
    play(surfaceOf(moving), stage, ms)
  }
  const loop = beatMs ? beatLoop(draw, beatMs) : frameLoop(draw)

  /** Lays the pictures out anew; nothing happens while the lobby is hidden. */
  function lay() {
    const { width, height } = root.getBoundingClientRect()
    const room = roomOf(lobby)
    const box = room.getBoundingClientRect()
    if (!width || !box.height) return
    const top = Number.parseFloat(getComputedStyle(room).paddingTop)
    // A scroll bar at the panel's edge is no card beside the picture.
    const isWhole = Math.round(box.width) === lobby.clientWidth
    const free = { x: box.x, y: top, width: isWhole ? width : box.width, height: box.height - top }
    const next = { width, height, free }
    if (JSON.stringify(stage) === JSON.stringify(next)) return
    stage = next
    const scale = Math.min(2, devicePixelRatio || 1)
    sizeCanvas(ground, width, height, scale)
    layer.replaceChildren()
    place(surfaceOf(ground), stage, layer)
    const part = playsIn(stage)
    sizeCanvas(moving, part.width, part.height, scale)
    Object.assign(moving.style, { left: `${part.x}px`, top: `${part.y}px` })
    // Drawing keeps the page's places.
    surfaceOf(moving).translate(-part.x, -part.y)
    draw(0)
  }

  function follow() {
    const open = lobbies.find(panel => !panel.classList.contains('hidden'))
    if (open && open !== lobby) {
      lobby = open
      lobby.prepend(root)
    }
    const shown = !lobby.classList.contains('hidden') && !lobby.closest('[inert]') && !document.hidden
    if (shown) lay()
    const runs = shown && !isCalm()
    for (const animation of layer.getAnimations({ subtree: true }))
      if (runs) animation.play()
      else animation.pause()
    if (runs && play && !loop.running) loop.start()
    if (!runs) loop.stop()
  }
  // A match's waiting screen makes the page below it inert.
  const changes = new MutationObserver(follow)
  for (const part of [...lobbies, lobby.closest('main')!])
    changes.observe(part, { attributeFilter: ['class', 'inert'] })
  document.addEventListener('visibilitychange', follow)
  const sizes = new ResizeObserver(lay)
  for (const part of [...lobbies.map(roomOf), root]) sizes.observe(part)
  follow()
  return {
    /** The place looks different now. */
    redraw() {
      stage = undefined
      follow()
    },
  }
}
