/*
 * Connects a group room with the arena: the room handles people and codes, and the callbacks here
 * translate its events into snakes, screens and the plan of a match. The mode chips set what the
 * next match is offered with, while begin goes by the mode it is handed.
 */
import { byId } from '../kit/dom.ts'
import { groupRoom } from '../kit/group-room.ts'
import type { Arena, Mode } from './arena.ts'
import { colorAt, type Plan } from './match.ts'
import { markPeerDown, type PeerKey, readColor } from './peers.ts'
import { hearBoard } from './relay.ts'

interface Options {
  arena: Arena
  screens: {
    show: (panel: 'lobby' | 'groupLobby') => void
    isShown: (panel: 'groupLobby' | 'gameOver') => boolean
  }
  start: (plan: Plan) => void
  /** Somebody's score came after the own end. */
  late: () => void
}

/** Up to eight people in one arena; the host chooses the mode. */
export function rooms({ arena, screens, start, late }: Options) {
  let chosen: Mode = 'rush'
  // Reads `room`, which is assigned only below, so it may run only from callbacks that come later.
  // Gives -1 for strangers or without a state.
  const placeOf = (id: PeerKey) => room.state?.players.findIndex(({ user_id }) => user_id === id) ?? -1

  const room = groupRoom({
    texts: { signIn: 'Sign in to play group rooms', badCode: 'Invalid room code' },
    inRoomLobby: () => screens.isShown('groupLobby'),
    showRoomLobby: () => screens.show('groupLobby'),
    showStart: () => screens.show('lobby'),
    wired(link) {
      hearBoard(link, arena, (id, color) => {
        const place = placeOf(id)
        // At place -1 this is undefined, and the snake gets the name 'Player' and the colour it
        // sent itself.
        const known = room.state?.players[place]
        return { name: known?.nick_name || 'Player', colorA: known ? colorAt(place) : readColor(color) }
      })
      // Marked as gone for good, so the match doesn't wait the 20 s it grants a lost connection.
      link.onPeerLeft(({ user_id }) => markPeerDown(arena, user_id, true))
      link.onPeerFinish(() => screens.isShown('gameOver') && late())
    },
    startWith: () => ({ mode: chosen }),
    begin(seed, { mode }) {
      // Whatever is not 'survival' is played as rush, even a missing or unknown mode.
      start({
        mode: mode === 'survival' ? mode : 'rush',
        seed: `room-${room.state!.room_id}:${seed}`,
        isMp: true,
        slot: placeOf(room.me),
      })
    },
    colorAt,
  })

  const chips = { rush: byId('modeRushChip'), survival: byId('modeSurvChip') }
  for (const [mode, chip] of Object.entries(chips))
    chip.addEventListener('click', () => {
      chosen = mode as Mode
      for (const each of Object.values(chips)) each.ariaPressed = String(each === chip)
    })
  return room
}
