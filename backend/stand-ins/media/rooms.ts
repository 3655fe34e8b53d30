/*
 * Lets windows into rooms by name. A websocket upgrade finds or makes the room, fills it with the
 * pass's samples and adds a caller; when the last caller's window closes, the room is emptied and
 * forgotten. The remaining functions act on a room from outside and do nothing when no room has
 * that name.
 */
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { DisconnectReason, LeaveRequest, LeaveRequest_Action, SignalResponse } from '@livekit/protocol'
import { WebSocketServer } from 'ws'
import { Caller, type Pass } from './caller.ts'
import { Room } from './room.ts'
import { SampleMember } from './sample.ts'

const door = new WebSocketServer({ noServer: true })
const rooms = new Map<string, Room>()

/** Whoever lost the connection would like to go on where they were. Here they begin anew, with the same pass. */
const beginAnew = new LeaveRequest({
  reason: DisconnectReason.STATE_MISMATCH,
  action: LeaveRequest_Action.RECONNECT,
})

export function enter(request: IncomingMessage, socket: Duplex, head: Buffer, name: string, pass: Pass) {
  door.handleUpgrade(request, socket, head, window => {
    if (/[?&]reconnect=1/.test(request.url ?? '')) {
      const message = { case: 'leave' as const, value: beginAnew }
      window.send(new SignalResponse({ message }).toBinary())
      return window.close()
    }
    const room = rooms.get(name) ?? new Room(name)
    rooms.set(name, room)
    // Samples stay while callers come and go. Adding one again would make the room throw out its
    // running twin.
    const present = new Set([...room.members].map(({ info }) => info.identity))
    for (const sample of pass.samples) if (!present.has(sample.identity)) new SampleMember(room, sample)
    new Caller(room, window, pass)
    // The last one switches off the light.
    window.on('close', () => {
      // Samples do not count here, as they would keep the room open for good.
      if ([...room.members].some(member => member instanceof Caller)) return
      // Makes the samples leave, which stops their timers.
      room.close()
      rooms.delete(name)
    })
  })
}

export const close = (name: string) => rooms.get(name)?.close()
export function silence(name: string, identity: string) {
  for (const member of rooms.get(name)?.members ?? [])
    if (member instanceof Caller && member.info.identity === identity) member.silence()
}
/**
 * Reaches samples as well as callers, whereas `silence` picks callers only.
 */
export function dismiss(name: string, identity: string) {
  for (const member of rooms.get(name)?.members ?? []) if (member.info.identity === identity) member.leave()
}
