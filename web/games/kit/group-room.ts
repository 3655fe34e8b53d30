import { forgetRoom, keepRoom } from '#core/games/own-room.ts'
import type { MatchLink } from '#core/globals/games.ts'
import type { GameId, GameRoom, MatchEvent } from '#core/records/games.ts'
import { askFirst } from '#web/modal/ask-first.ts'
import { ownUserId } from './own-id.ts'
import { onRoomStart } from './room.ts'
import { type RoomLobby, roomLobby } from './room-lobby.ts'

/** The host's word goes out so often: the link drops what it can't send, and who plays already ignores it. */
const START_WORDS = 4
const START_AGAIN_MS = 2000
/** Who reads that the room has started gives the host's own word, which says more, this long to arrive. */
const WORD_MS = 3000
/** A host who leaves tells the other players before the backend knows. */
const LEFT_AGAIN_MS = 2000
const SHORTEST_CODE = 4

export interface GroupRoomOptions {
  texts: { signIn: string; badCode: string }
  /** The panels `groupLobby` and `lobby`. A game begins from the room's lobby only. */
  inRoomLobby: () => boolean
  showRoomLobby: () => void
  showStart: () => void
  /** The game's own handlers for a new room's link. */
  wired: (link: MatchLink) => void
  /** Begins the match. `payload` is what the host's page said: check it. */
  begin: (seed: string, payload: Record<string, unknown>) => void
  /** What the host's page says beside the seed. */
  startWith?: () => Record<string, unknown>
  /** Colour of a player's dot, by their place in the room. */
  colorAt?: (place: number) => string
}

export interface GroupRoom {
  /** The room's last known state; null outside a room. It outlasts the match. */
  readonly state: GameRoom | null
  readonly link: MatchLink | null
  /** The player's own id, 0 outside a room. */
  readonly me: number
  /** In the room by name, but without a page that could play. */
  isAway(id: number): boolean
  create(game: GameId): Promise<void>
  join(code: string): Promise<void>
  leave(): void
}

const rooms = () => window.MultiplayerRoom!
const reason = (error: unknown, otherwise: string) => (error as Error | undefined)?.message || otherwise

/** The id by which the relay and the rooms know the signed-in player; 0 without one. */
async function askOwnId(): Promise<number> {
  const profile = await window.ProfileCache?.getProfile().catch(() => null)
  // Without a network there is no profile, but that is no reason to ask somebody to sign in.
  return Number(profile?.user_id) || ownUserId()
}

/** A room in which several people play together: its code, its list of players, the host's start. */
export function groupRoom(options: GroupRoomOptions): GroupRoom {
  let state: GameRoom | null = null
  let link: MatchLink | null = null
  let me = 0
  /** Whose page is in the room now. A name stays in it without one. */
  const here = new Set<unknown>()
  let busy = false
  /** Says again that the match has begun; only the host who started it can. */
  let sayStart: (() => void) | undefined
  let timers: ReturnType<typeof setTimeout>[] = []
  const later = (ms: number, run: () => void) => timers.push(setTimeout(run, ms))

  const isAway = (id: number) => id !== me && !here.has(id)
  const draw = () => {
    if (state) lobby.draw({ room: state, me, busy, isAway })
  }
  /** One request at a time: a second press while one is under way does nothing. */
  async function only(failed: (error: unknown) => void, run: () => Promise<void>) {
    if (busy) return
    busy = true
    lobby.wait(true)
    draw()
    try {
      await run()
    } catch (error) {
      failed(error)
    } finally {
      busy = false
      lobby.wait(false)
      draw()
    }
  }

  /** Ends the session; the returned promise is for who needs to be out of the old room first. */
  function forget(): Promise<unknown> {
    timers.forEach(clearTimeout)
    timers = []
    const left = state && rooms().leave(state.room_id)
    if (state) forgetRoom()
    here.clear()
    link?.leave()
    state = link = null
    sayStart = undefined
    me = 0
    return Promise.resolve(left).catch(() => {})
  }

  function enter(room: GameRoom, id: number) {
    const newLink = rooms().link(room.room_id)
    state = room
    link = newLink
    me = id
    keepRoom(room)
    here.clear()
    options.wired(newLink)
    newLink.onPeerJoined(({ user_id }) => {
      here.add(user_id)
      draw()
      void refresh()
      // Who was away longer than the host's word went out would not know what is played.
      sayStart?.()
    })
    const isGone = ({ user_id }: MatchEvent) => {
      here.delete(user_id)
      draw()
    }
    newLink.onPeerDisconnected(isGone)
    newLink.onPeerLeft(event => {
      isGone(event)
      refresh()
      later(LEFT_AGAIN_MS, refresh)
    })
    onRoomStart(newLink, () => state, begin)
    newLink.join()
    lobby.fail('')
    options.showRoomLobby()
    draw()
    catchUp()
  }

  async function refresh() {
    const id = state?.room_id
    if (id === undefined) return
    try {
      const room = await rooms().refresh(id)
      if (state?.room_id !== id) return
      state = room
      draw()
      catchUp()
    } catch (error) {
      // The host has closed it. Other failures pass: the list stays as it was.
      if ((error as { status?: number }).status !== 404 || state?.room_id !== id || !options.inRoomLobby())
        return
      void forget()
      lobby.failStart(reason(error, 'This room is closed'))
      options.showStart()
    }
  }

  /** The room plays, but its host's word never came, or came before this page was opened. */
  function catchUp() {
    if (hasSeed(state)) later(WORD_MS, () => !busy && begin({}))
  }

  function begin(payload: Record<string, unknown>) {
    if (!state || !options.inRoomLobby()) return
    // Whoever opens the page anew has no second try.
    forgetRoom()
    const seed = [payload.seed, state.seed].find(isSeed) ?? `room-${state.room_id}`
    options.begin(String(seed), payload)
  }

  async function start() {
    const room = state
    if (!room || room.host_user_id !== me) return
    lobby.fail('')
    await only(
      error => lobby.fail(reason(error, 'Could not start')),
      async () => {
        const started = await rooms()
          .start(room.room_id)
          .catch(async error => {
            // Only the reply may have got lost.
            const now = await rooms()
              .refresh(room.room_id)
              .catch(() => null)
            if (hasSeed(now)) return now
            throw error
          })
        if (state?.room_id !== room.room_id) return
        state = started
        const payload = { ...options.startWith?.(), seed: started.seed }
        const say = () => link?.sendInput('room_start', payload)
        sayStart = say
        for (let n = 0; n < START_WORDS; n++) later(n * START_AGAIN_MS, say)
        begin(payload)
      },
    )
  }

  function leave() {
    void forget()
    options.showStart()
  }
  async function askToLeave() {
    const note = 'The others play without you.'
    if ((await askFirst(note, 'Leave the room?', { confirmText: 'Leave' })) && state) leave()
  }
  const lobby: RoomLobby = roomLobby({ start, leave: askToLeave, colorAt: options.colorAt })

  return {
    get state() {
      return state
    },
    get link() {
      return link
    },
    get me() {
      return me
    },
    isAway,
    leave,
    async create(game) {
      lobby.failStart('')
      await only(
        error => lobby.failStart(reason(error, 'Could not create the room')),
        async () => {
          await forget()
          const room = await rooms().create(game)
          enter(room, room.host_user_id)
        },
      )
    },
    async join(typed) {
      const code = typed.trim().toUpperCase()
      lobby.failStart(code.length < SHORTEST_CODE ? options.texts.badCode : '')
      if (code.length < SHORTEST_CODE) return
      await only(
        error => {
          if ((error as { status?: number }).status) forgetRoom()
          lobby.failStart(reason(error, 'Could not join the room'))
        },
        async () => {
          // Who isn't known here must not become a member there.
          const id = await askOwnId()
          if (!id) return lobby.failStart(options.texts.signIn)
          // Back into the same room: leaving it first could close it.
          if (state?.room_code !== code) await forget()
          const room = await rooms().join(code)
          link?.leave()
          enter(room, id)
        },
      )
    },
  }
}

const isSeed = (value: unknown): value is string | number =>
  (typeof value === 'string' && value !== '') || typeof value === 'number'
const hasSeed = (room: GameRoom | null): room is GameRoom => isSeed(room?.seed)
