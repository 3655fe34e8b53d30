import type { GameRoom } from '#core/records/games.ts'
import { element } from '#web/frame/dom.ts'
import { byId, setText } from './dom.ts'

export interface RoomLobby {
  draw(shown: { room: GameRoom; me: number; busy: boolean; isAway: (id: number) => boolean }): void
  /** Buttons that ask something of the rooms rest while a request is under way. */
  wait(on: boolean): void
  /** What went wrong, on the room's panel and on the start screen; empty hides it. */
  fail(text: string): void
  failStart(text: string): void
}

interface Actions {
  start: () => void
  leave: () => void
  colorAt?: (place: number) => string
}

/** The panel `groupLobby`: the room's code, who is there, and START for the host. */
export function roomLobby({ start, leave, colorAt = () => 'var(--lu-good)' }: Actions): RoomLobby {
  const startButton = byId<HTMLButtonElement>('roomStartBtn')
  startButton.addEventListener('click', start)
  byId('roomLeaveBtn').addEventListener('click', leave)

  return {
    draw({ room, me, busy, isAway }) {
      const { players, host_user_id, room_code } = room
      setText(byId('roomCode'), room_code || '------')
      byId('roomPlayers').replaceChildren(
        ...players.map(({ user_id, nick_name, is_host }, place) => {
          const dot = element('i')
          dot.style.background = colorAt(place)
          const name = element('span', '', nick_name + (me && user_id === me ? ' (you)' : ''))
          const line = element('li', '', dot, name, ...(is_host ? [element('b', '', 'HOST')] : []))
          if (isAway(user_id)) line.append(element('b', 'away', 'AWAY'))
          return line
        }),
      )
      const isHost = !!me && host_user_id === me
      const enough = players.filter(({ user_id }) => !isAway(user_id)).length >= 2
      startButton.classList.toggle('hidden', !isHost)
      startButton.disabled = busy || !enough
      setText(startButton, enough ? 'START' : 'NEED 2+ PLAYERS')
      byId('roomWait').classList.toggle('hidden', isHost)
    },
    wait(on) {
      for (const button of document.querySelectorAll<HTMLButtonElement>('[data-asks-room]'))
        button.disabled = on
    },
    fail: text => setText(byId('roomError'), text),
    failStart: text => setText(byId('groupError'), text),
  }
}
