/*
 * Runs rooms in which a group gathers by code before playing together. The host opens a room,
 * others enter with its code, and the host's start gives it a seed. That seed is the only mark of
 * the state: null means lobby, a value means playing, and it closes the door to newcomers. The
 * relay asks playersOfRoom who may join a room's match, so leaving a room also ends that right.
 */
import type { GameId, GameRoom } from '#core/records/games.ts'
import { refuse, slot } from '../kit.ts'
import { isBlocked } from '../service/blocks.ts'
import type { Person, World } from '../world.ts'

interface Room {
  id: number
  code: string
  game: GameId
  max: number
  host: Person
  players: Person[]
  seed: string | null
}

const roomsOf = slot(() => new Map<number, Room>())
/**
 * Has no I, O, 0 or 1, which are easily mistaken for one another when a code is read out or typed.
 */
const ALPHABET = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'

/** Codes that a test has set for the next rooms, and seeds for the next starts. */
export const plannedOf = slot(() => ({ codes: [] as string[], seeds: [] as string[] }))

function newCode(world: World): string {
  const planned = plannedOf(world).codes.shift()
  if (planned) return planned
  return Array.from({ length: 6 }, () => ALPHABET[Math.floor(Math.random() * ALPHABET.length)]).join('')
}

export function openRoom(world: World, host: Person, game: GameId, max: number): Room {
  const room = { id: world.newId(), code: newCode(world), game, max, host, players: [host], seed: null }
  roomsOf(world).set(room.id, room)
  return room
}

/** Who is in it already comes back into it, also while it plays. */
export function enterRoom(world: World, person: Person, code: string): Room {
  const room = [...roomsOf(world).values()].find(each => each.code === code)
  // Must come before the other checks: a returning player would otherwise be turned away from a
  // room that is full or has started.
  if (room?.players.includes(person)) return room
  // A block with anyone inside looks just like a wrong code, so the answer does not tell that the
  // room exists.
  if (!room || room.players.some(player => isBlocked(world, person, player)))
    throw refuse(404, 'No room has this code')
  if (room.seed) throw refuse(409, 'This room has already started')
  // The host counts, so a room with a max of 2 takes one guest.
  if (room.players.length >= room.max) throw refuse(409, 'This room is full')
  room.players.push(person)
  return room
}

export function roomFor(world: World, person: Person, id: string): Room {
  const room = roomsOf(world).get(Number(id))
  if (!room) throw refuse(404, 'This room is closed')
  if (!room.players.includes(person)) throw refuse(403, 'You are not in this room')
  return room
}

export function startRoom(world: World, person: Person, id: string): Room {
  const room = roomFor(world, person, id)
  if (room.host !== person) throw refuse(403, 'Only the host can start')
  if (room.players.length < 2) throw refuse(409, 'A room needs 2 players')
  // A repeated start keeps the first seed, so everybody gets the same one. The slice cuts off the
  // leading "0." and keeps up to eight characters.
  room.seed ??= plannedOf(world).seeds.shift() ?? Math.random().toString(36).slice(2, 10)
  return room
}

/** A host who leaves before the start takes the room along. */
export function leaveRoom(world: World, person: Person, id: string) {
  const room = roomsOf(world).get(Number(id))
  if (!room) return
  room.players = room.players.filter(player => player !== person)
  // After the start a host can go and the rest play on; the room then lasts until its last player
  // leaves. It keeps its host, so nobody else is marked as one.
  if (!room.players.length || (room.host === person && !room.seed)) roomsOf(world).delete(room.id)
}

/** The people of a room's relay: the match id is "room-" and the room's id. */
export const playersOfRoom = (world: World, matchId: string): Person[] | undefined =>
  matchId.startsWith('room-') ? roomsOf(world).get(Number(matchId.slice(5)))?.players : undefined

export const roomRecord = (room: Room): GameRoom => ({
  room_id: room.id,
  room_code: room.code,
  game_name: room.game,
  max_players: room.max,
  host_user_id: room.host.user_id,
  players: room.players.map(player => ({
    user_id: player.user_id,
    nick_name: player.profile.nick_name,
    is_host: player === room.host,
  })),
  seed: room.seed,
  status: room.seed ? 'playing' : 'lobby',
})
