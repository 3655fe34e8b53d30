/*
 * Connects a group room to the run. Once a link is wired, the names of the players are learned and
 * their messages drive the ghosts; when a match begins, its seed is kept and the expected rivals
 * are placed before `start` is called. The seed stays after a flight, until another link is wired
 * or a match brings a new one.
 */
import { byId } from '../kit/dom.ts'
import { groupRoom } from '../kit/group-room.ts'
import { hearRivals, type peerNames } from './relay.ts'
import { awaited } from './rivals.ts'
import type { Run } from './run.ts'

interface Options {
  run: Run
  names: ReturnType<typeof peerNames>
  screens: {
    show: (panel: 'lobby' | 'groupLobby') => void
    isShown: (panel: 'groupLobby') => boolean
  }
  start: () => void
}

/** Several people on one course. The room outlasts the flight: what follows is flown on its course, too. */
export function rooms({ run, names, screens, start }: Options) {
  let seed = ''
  const room = groupRoom({
    texts: { signIn: 'Sign in to join a room', badCode: 'Enter the room code' },
    inRoomLobby: () => screens.isShown('groupLobby'),
    showRoomLobby: () => screens.show('groupLobby'),
    showStart() {
      run.ghosts.clear()
      screens.show('lobby')
    },
    wired(link) {
      seed = ''
      run.ghosts.clear()
      for (const { user_id, nick_name } of room.state?.players ?? []) names.learn(user_id, nick_name)
      hearRivals(link, run, names.of)
      link.onPeerJoined(({ user_id, display_name }) => names.learn(user_id, display_name))
    },
    begin(given) {
      seed = given
      // `layRun` leaves the ghosts alone, so those of the last match must go here.
      run.ghosts.clear()
      // Rivals count as flying before their first message, so a player who crashes early goes on
      // to watch. Whoever stays silent is out after 10 s of frames.
      for (const { user_id, nick_name } of room.state?.players ?? [])
        if (user_id !== room.me && !room.isAway(user_id)) run.ghosts.set(user_id, awaited(user_id, nick_name))
      start()
    },
  })

  const code = byId<HTMLInputElement>('roomCodeInput')
  byId('createRoomBtn').addEventListener('click', () => room.create('radevado'))
  byId('groupRow').addEventListener('submit', event => {
    // Without this the browser would submit the form and leave the page.
    event.preventDefault()
    void room.join(code.value)
  })

  return {
    room,
    /** Of the course that the room flies; empty until its match begins, and outside rooms. */
    seed: () => (room.state ? seed : ''),
  }
}
