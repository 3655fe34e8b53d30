/*
 * Lets clients with a valid session token into a socket.io server and puts each connection into a
 * room named after its person, through which events and presence go. Incoming events are checked
 * against the fields of a listener and then handed to those who hear them. `online` reads the
 * rooms, so presence depends on when a socket joins and leaves them. Open HTTP requests are kept
 * by engine id from `attach` on, for `breakOff` to destroy.
 */
import { type Server as HttpServer, type IncomingMessage, ServerResponse } from 'node:http'
import { Server, type Socket } from 'socket.io'
import type { ServerEvents } from '#core/records/events.ts'
import { type Listener, wrongFields } from './kit.ts'
import { tellPresence } from './service/activity.ts'
import { readToken } from './sessions.ts'
import type { SessionEnd, World } from './world.ts'

/** The realtime channel: who is connected, what they send, and how to reach them. */
export class Connections {
  private readonly io = new Server({ cors: { origin: true, credentials: true }, serveClient: false })
  /** Open requests of each connection, so that one can be broken off as a lost network would. */
  private readonly open = new Map<string, Set<IncomingMessage>>()

  /**
   * `world` is a function so that each use asks for the current one, even on a connection that has
   * been open for long.
   */
  constructor(
    private readonly listeners: Listener[],
    private readonly world: () => World,
  ) {
    this.io.use((socket, next) => {
      try {
        const { person, sessionId } = readToken(this.world(), socket.handshake.auth.token)
        Object.assign(socket.data, { userId: person.user_id, sessionId })
        // Left without an answer on a dead line, a client tries again by itself; a refusal would end that.
        if (this.world().cutOff.has(person.user_id)) this.breakOff(socket)
        else next()
      } catch {
        next(new Error('unauthorized'))
      }
    })
    this.io.on('connection', socket => this.welcome(socket))
  }

  attach(server: HttpServer) {
    this.io.attach(server)
    this.io.engine.use((request: IncomingMessage, reply: unknown, next: () => void) => {
      const id = new URL(request.url ?? '', 'http://local').searchParams.get('sid')
      // A first handshake has no `sid` yet and isn't kept. An upgrade to WebSocket brings no
      // `ServerResponse`, so its request counts as open until the socket closes.
      if (id) this.keep(id, request, reply instanceof ServerResponse ? reply : request.socket)
      next()
    })
  }

  /**
   * `except` can take connection ids, since each socket is also in a room named by its own id;
   * `emitTo` relies on the same.
   */
  emit(userId: number, event: keyof ServerEvents, payload: unknown, except: string[] = []) {
    this.io.to(`user ${userId}`).except(except).emit(event, payload)
  }
  emitTo(connection: string, event: keyof ServerEvents, payload: unknown) {
    this.io.to(connection).emit(event, payload)
  }
  online(userId: number) {
    return !!this.io.sockets.adapter.rooms.get(`user ${userId}`)?.size
  }
  cut(userId: number) {
    for (const socket of this.io.sockets.sockets.values())
      if (socket.data.userId === userId) this.breakOff(socket)
  }
  endSession(sessionId: string, why: SessionEnd) {
    // Collected now, so a connection that comes within the next 200 ms isn't torn with them. The
    // wait gives `why` time to arrive.
    const ended = [...this.io.sockets.sockets.values()].filter(socket => socket.data.sessionId === sessionId)
    for (const socket of ended) socket.emit(why)
    // Broken off, not closed: a window that has signed in anew meanwhile comes back by itself.
    setTimeout(() => ended.forEach(socket => void this.breakOff(socket)), 200).unref()
  }
  endAll() {
    this.io.disconnectSockets(true)
  }

  private tellPresence(userId: number) {
    const world = this.world()
    const person = world.find({ user_id: userId })
    if (!person) return
    const online = this.online(userId)
    const last_active = new Date(world.now()).toISOString()
    tellPresence(world, person, {
      user_id: userId,
      profile_secure_id: person.profile_secure_id,
      status: online ? 'online' : 'offline',
      online,
      last_active,
      last_seen: last_active,
    })
  }

  private keep(id: string, request: IncomingMessage, until: NodeJS.EventEmitter) {
    const requests = this.open.get(id) ?? new Set()
    this.open.set(id, requests.add(request))
    // The last request to close takes the entry along, or the map would grow with each connection.
    until.once('close', () => {
      requests.delete(request)
      if (!requests.size) this.open.delete(id)
    })
  }

  private breakOff(socket: Socket) {
    const { id } = socket.conn as unknown as { id: string }
    // Destroyed before the close, which might otherwise still answer a waiting poll. The engine's
    // id is the `sid` of the requests, not `socket.id`.
    for (const request of this.open.get(id) ?? []) request.socket.destroy()
    socket.conn.close(true)
  }

  private welcome(socket: Socket) {
    const { userId } = socket.data as { userId: number }
    // Asked before joining, since afterwards the answer would be yes for everybody. A second
    // window finds the first one in the room and tells nothing.
    const back = !this.online(userId)
    socket.join(`user ${userId}`)
    if (back) this.tellPresence(userId)
    // Reserved by the protocol: no client can send events of these names.
    const tell = (what: 'connect' | 'disconnect') => {
      const me = this.world().find({ user_id: userId })
      for (const { event, hear } of this.listeners)
        if (me && event === what) hear(me, {}, this.world(), socket.id)
    }
    tell('connect')
    socket.on('disconnect', () => {
      // The socket has left its rooms by now. Of two windows, closing one leaves the other in the
      // room, and nobody is told.
      if (!this.online(userId)) this.tellPresence(userId)
      tell('disconnect')
    })
    socket.onAny((event: string, ...rest: unknown[]) => {
      // Taken off first, so that an event sent with nothing but a callback gets an empty payload
      // and not the function.
      const reply = typeof rest.at(-1) === 'function' ? (rest.pop() as (answer: unknown) => void) : undefined
      const payload = (rest[0] ?? {}) as Record<string, unknown>
      const world = this.world()
      const heard = this.listeners.filter(listener => listener.event === event)
      const fault = heard[0] ? wrongFields(heard[0].fields, payload) : 'no such event'
      // Noted before a fault ends it, so refused events are on record too; they get no reply.
      world.note({ event, payload, user_id: userId, fault })
      if (fault) return console.warn(`[backend] realtime ${event}: ${fault}`)
      const me = world.find({ user_id: userId })
      if (!me) return
      for (const { hear } of heard) hear(me, payload, world, socket.id)
      // No event is answered this way; tests ask for it to know that theirs has arrived.
      reply?.({})
    })
  }
}
