import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GameRoom } from '#core/records/games.ts'
import { type GroupRoom, groupRoom } from './group-room.ts'
import { joinByAddress } from './room-link.ts'

const ME = 7
const HOST = 3
type Hear = (event: object) => void

/**
 * The link is the same object for each room of a test, so handlers of an earlier room stay in
 * these lists beside those of the next.
 */
let hear: { joined: Hear[]; left: Hear[]; input: Hear[] }
let panel: string
let room: GroupRoom
const begin = vi.fn()
const sent = vi.fn()
const left = vi.fn()
const profile = vi.fn()
const rooms = {
  create: vi.fn(),
  join: vi.fn(),
  refresh: vi.fn(),
  start: vi.fn(),
  leave: vi.fn(),
}
const text = (id: string) => document.getElementById(id)!.textContent
const startButton = () => document.getElementById('roomStartBtn') as HTMLButtonElement

const record = (given: Partial<GameRoom> = {}): GameRoom => ({
  room_id: 12,
  room_code: 'AB12CD',
  game_name: 'snake',
  max_players: 8,
  host_user_id: HOST,
  players: [
    { user_id: HOST, nick_name: '<b>Ana</b>', is_host: true },
    { user_id: ME, nick_name: 'Ben', is_host: false },
  ],
  ...given,
})
const tell = (kind: keyof typeof hear, event: object) => {
  for (const each of hear[kind]) each(event)
}

beforeEach(() => {
  vi.useFakeTimers()
  // The mocks live as long as the file, so a reset must also drop the answers that an earlier test
  // gave them.
  for (const each of [begin, sent, left, ...Object.values(rooms)]) each.mockReset()
  rooms.leave.mockResolvedValue({})
  rooms.join.mockResolvedValue(record())
  profile.mockReset().mockResolvedValue({ user_id: ME })
  panel = 'lobby'
  hear = { joined: [], left: [], input: [] }
  document.body.innerHTML = `<p id="groupError"></p><p id="roomError"></p><p id="roomCode"></p><ul id="roomPlayers"></ul>
    <button id="roomStartBtn"></button><p id="roomWait"></p><button id="roomLeaveBtn"></button>`
  const link = {
    onPeerJoined: (run: Hear) => hear.joined.push(run),
    onPeerLeft: (run: Hear) => hear.left.push(run),
    onPeerDisconnected() {},
    onPeerInput: (run: Hear) => hear.input.push(run),
    join() {},
    leave: left,
    sendInput: sent,
  }
  window.MultiplayerRoom = { ...rooms, link: () => link } as never
  window.ProfileCache = { getProfile: profile } as never
  room = groupRoom({
    texts: { signIn: 'Sign in', badCode: 'Enter the code' },
    inRoomLobby: () => panel === 'groupLobby',
    showRoomLobby: () => (panel = 'groupLobby'),
    showStart: () => (panel = 'lobby'),
    wired() {},
    // Leaving the lobby is part of beginning: with `panel` empty, `inRoomLobby` says no, and a
    // second word to begin finds nothing to do.
    begin: (...given) => {
      panel = ''
      begin(...given)
    },
  })
})
afterEach(() => vi.useRealTimers())

test('a code goes out in capitals; too short a one, and one of nobody, goes nowhere', async () => {
  // Trimmed, this is two characters, and a code needs four.
  await room.join(' ab ')
  expect(text('groupError')).toBe('Enter the code')
  profile.mockResolvedValue(null)
  await room.join('ab12cd')
  expect(text('groupError')).toBe('Sign in')
  expect(rooms.join).not.toHaveBeenCalled()

  profile.mockResolvedValue({ user_id: ME })
  await room.join(' ab12cd ')
  expect(rooms.join).toHaveBeenCalledWith('AB12CD')
  expect([panel, text('groupError'), text('roomCode')]).toEqual(['groupLobby', '', 'AB12CD'])
  // Names must come out as text, tags and all. The host is away because a name in the record
  // doesn't prove that a page is open; only the relay's word does.
  expect([...document.querySelectorAll('#roomPlayers li')].map(row => row.textContent)).toEqual([
    '<b>Ana</b>HOSTAWAY',
    'Ben (you)',
  ])
  tell('joined', { user_id: HOST })
  await vi.advanceTimersByTimeAsync(0)
  expect(document.querySelector('#roomPlayers li')!.textContent).toBe('<b>Ana</b>HOST')
  expect(startButton().className).toBe('hidden')
})

test('who is signed in but has no network hears of that', async () => {
  // The id in the token's middle part is enough to go on without a profile, so the request goes
  // out and its own error is shown, not the advice to sign in.
  localStorage.jwt = `.${btoa(`{"uid":${ME}}`)}.`
  profile.mockResolvedValue(null)
  rooms.join.mockRejectedValueOnce(new Error('You are offline'))
  await room.join('AB12CD')
  expect(text('groupError')).toBe('You are offline')
  // `beforeEach` doesn't empty the storage, so a token left here would sign in the tests that
  // follow.
  localStorage.clear()
})

test('the host’s word begins the match, once; nobody else’s does', async () => {
  await room.join('AB12CD')
  const word = { action: 'room_start', payload: { seed: 'same' } }
  // The sender counts, not the content: this is the same word, but from a player who isn't the
  // host.
  tell('input', { ...word, user_id: ME })
  expect(begin).not.toHaveBeenCalled()
  tell('input', { ...word, user_id: HOST })
  tell('input', { ...word, user_id: HOST })
  expect(begin.mock.calls).toEqual([['same', { seed: 'same' }]])
})

test('the host starts with two; the word is repeated, also when only the reply got lost', async () => {
  // `create` takes the player's own id from `host_user_id`, so this record makes the player the
  // host without a look at the profile.
  const alone = { host_user_id: ME, players: [{ user_id: ME, nick_name: 'Ben', is_host: true }] }
  rooms.create.mockResolvedValue(record(alone))
  await room.create('snake')
  expect([startButton().textContent, startButton().disabled]).toEqual(['NEED 2+ PLAYERS', true])
  // The new record has to be ready before the event, since a joining player makes the room ask for
  // it at once.
  rooms.refresh.mockResolvedValue(record({ host_user_id: ME }))
  tell('joined', { user_id: HOST })
  await vi.advanceTimersByTimeAsync(0)
  expect([startButton().textContent, startButton().disabled]).toEqual(['START', false])
  // Nobody starts against a name alone.
  tell('left', { user_id: HOST })
  // The name is still in the record, but its page is gone, and the button counts pages.
  expect(startButton().disabled).toBe(true)
  tell('joined', { user_id: HOST })
  await vi.advanceTimersByTimeAsync(0)

  // The start fails and the record read after it has no seed, so the match really hasn't begun:
  // the error is shown and the button works again.
  rooms.start.mockRejectedValueOnce(new Error('No network'))
  startButton().click()
  expect(startButton().disabled).toBe(true)
  await vi.advanceTimersByTimeAsync(0)
  expect([panel, text('roomError'), startButton().disabled]).toEqual(['groupLobby', 'No network', false])

  rooms.start.mockRejectedValueOnce(new Error('No network'))
  // Now the record has a seed although the start seemed to fail. That proves that the backend did
  // start, and the match begins with that seed.
  rooms.refresh.mockResolvedValue(record({ host_user_id: ME, seed: 'same' }))
  startButton().click()
  // The word goes out at 0, 2, 4 and 6 seconds, so ten seconds cover all four.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(begin.mock.calls).toEqual([['same', { seed: 'same' }]])
  expect(sent.mock.calls).toEqual(Array(4).fill(['room_start', { seed: 'same' }]))
  // Somebody comes back later.
  tell('joined', {})
  // A page that joins after the repeats have ended gets the word once more, which makes five.
  expect(sent).toHaveBeenCalledTimes(5)
})

test('who missed the start follows; who waits in a room that closed is told', async () => {
  await room.join('AB12CD')
  // The seed shows that the room plays, but the host's word never comes. After 3000 ms the room
  // begins without it.
  rooms.refresh.mockResolvedValue(record({ seed: 5 }))
  tell('joined', {})
  await vi.advanceTimersByTimeAsync(2000)
  expect(begin).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  // The number 5 arrives as a string, and the payload is empty because nobody sent one.
  expect(begin.mock.calls).toEqual([['5', {}]])

  // During a match nobody is thrown out.
  rooms.refresh.mockRejectedValue(Object.assign(new Error('This room is closed'), { status: 404 }))
  // Leaving asks for the record at once and again after two seconds. Both get the 404 within these
  // five seconds, and neither may end a match.
  tell('left', {})
  await vi.advanceTimersByTimeAsync(5000)
  expect([panel, room.state?.room_code]).toEqual(['', 'AB12CD'])
  panel = 'groupLobby'
  tell('left', {})
  await vi.advanceTimersByTimeAsync(0)
  expect([panel, text('groupError'), room.state]).toEqual(['lobby', 'This room is closed', null])
})

test('a room stays with its person until they say that they leave it, however they came', async () => {
  history.replaceState(null, '', '/games/snake-arena/?roomcode=ab12cd')
  await room.join('AB12CD')
  // The page is loaded anew.
  await joinByAddress(room)
  // The second join is the reload: the room is entered again without being left.
  expect(rooms.join.mock.calls).toEqual([['AB12CD'], ['AB12CD']])
  const confirm = vi.fn().mockResolvedValue(false)
  vi.stubGlobal('DialogUtils', { confirm })
  const press = async () => {
    document.getElementById('roomLeaveBtn')!.click()
    await vi.advanceTimersByTimeAsync(0)
  }
  await press()
  expect(panel).toBe('groupLobby')
  confirm.mockResolvedValue(true)
  await press()
  await joinByAddress(room)
  // After a confirmed leave the address still holds the code, yet the count stays at 2: the page
  // must not pull somebody back into a room that they left.
  expect([panel, rooms.join.mock.calls.length]).toEqual(['lobby', 2])
  // The address outlasts the test, so the code has to go from it.
  history.replaceState(null, '', '/')
})

test('a new room takes the place of the old one; the same one is not left', async () => {
  await room.join('AB12CD')
  await room.join('ab12cd')
  // Leaving first could close the room that the player wants to return to.
  expect(rooms.leave).not.toHaveBeenCalled()
  await room.join('OTHER1')
  expect(rooms.leave).toHaveBeenCalledWith(12)
  // The third join is the one for the other room; the old room has to be left before it.
  expect(rooms.leave.mock.invocationCallOrder[0]).toBeLessThan(rooms.join.mock.invocationCallOrder[2]!)
  room.leave()
  expect([panel, room.state, room.me]).toEqual(['lobby', null, 0])
  // The link is dropped when the same room is joined again, when the other room replaces it, and
  // at the end.
  expect(left).toHaveBeenCalledTimes(3)
})
