import { isGameId } from '#core/games/pages.ts'
import { enterRoom, leaveRoom, openRoom, roomFor, roomRecord, startRoom } from '../games/rooms.ts'
import { refuse, routes } from '../kit.ts'

export default routes(on => {
  on.post('/api/game-rooms', { game_name: 'text', max_players: 'number?' }, ({ world, me, body }) => {
    const { game_name, max_players = 8 } = body
    if (!isGameId(game_name)) throw refuse(422, 'Unknown game')
    if (!Number.isInteger(max_players) || max_players < 2 || max_players > 8)
      throw refuse(422, 'A room takes 2 to 8 players')
    return roomRecord(openRoom(world, me, game_name, max_players))
  })
  on.post('/api/game-rooms/join', { room_code: 'text' }, ({ world, me, body }) =>
    roomRecord(enterRoom(world, me, body.room_code)),
  )
  on.get('/api/game-rooms/:id', ({ world, me, params }) => roomRecord(roomFor(world, me, params.id!)))
  on.post('/api/game-rooms/:id/start', {}, ({ world, me, params }) =>
    roomRecord(startRoom(world, me, params.id!)),
  )
  on.post('/api/game-rooms/:id/leave', {}, ({ world, me, params }) => leaveRoom(world, me, params.id!))
})
