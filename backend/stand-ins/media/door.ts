import type { Server } from 'node:http'
import type { MediaRoomToken } from '#core/records/live.ts'
import { slot } from '../../kit.ts'
import { seal, unseal } from '../../sessions.ts'
import type { Person, World } from '../../world.ts'
import type { Pass } from './caller.ts'

// Stands in for the media server that carries sound and pictures of live rooms. Its libraries are large: they come with
// the first pass that somebody gets.

const PATH = '/media'
const PASS_SECONDS = 6 * 3600

type Rooms = typeof import('./rooms.ts')
let rooms: Rooms | undefined

/** A new world's sessions have the numbers of the old one's. */
const nameOf = slot(() => Math.random().toString(36).slice(2))

/** Passes from before these times are void, by room or by somebody's place in it. */
const voidBefore = slot(() => new Map<string, number>())

/** Lets somebody into the media room of a session, at this backend's own address. */
export async function mediaPass(
  world: World,
  session: number,
  person: Person,
  rights: Pick<Pass, 'canPublish' | 'samples'>,
  host: string,
): Promise<MediaRoomToken> {
  rooms ??= await import('./rooms.ts')
  const token = seal({
    sub: person.profile_secure_id,
    name: person.profile.nick_name,
    exp: Math.floor(world.now() / 1000) + PASS_SECONDS,
    issued: world.now(),
    video: { room: `${nameOf(world)}-${session}`, roomJoin: true, canSubscribe: true, ...rights },
  })
  return { url: `ws://${host}${PATH}`, token }
}

/** Nobody sends or receives anything in that session's room any more. */
export function closeMedia(world: World, session: number) {
  const room = `${nameOf(world)}-${session}`
  voidBefore(world).set(room, world.now())
  rooms?.close(room)
}

/** Somebody has to leave that session's room, or only to fall silent there. Their pass doesn't bring them back. */
function revoke(world: World, session: number, { profile_secure_id }: Person, act: 'dismiss' | 'silence') {
  const room = `${nameOf(world)}-${session}`
  voidBefore(world).set(`${room} ${profile_secure_id}`, world.now())
  rooms?.[act](room, profile_secure_id)
}
export const dismiss = (world: World, session: number, person: Person) =>
  revoke(world, session, person, 'dismiss')
export const silence = (world: World, session: number, person: Person) =>
  revoke(world, session, person, 'silence')

export function openMedia(server: Server, world: () => World) {
  server.on('upgrade', (request, socket, head) => {
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://local')
    if (!pathname.startsWith(PATH)) return
    const claims = unseal(searchParams.get('access_token') ?? undefined)
    const { room, canPublish, samples } = Object(claims?.video) as Partial<Pass> & { room?: string }
    const isVoid = [room, `${room} ${claims?.sub}`].some(
      name => Number(claims?.issued) < (voidBefore(world()).get(name ?? '') ?? 0),
    )
    const isValid = room && !isVoid && Number(claims?.exp) * 1000 > world().now()
    if (!rooms || !isValid || pathname !== `${PATH}/rtc`)
      return socket.end('HTTP/1.1 401 Unauthorized\r\n\r\n')
    rooms.enter(request, socket, head, room, {
      identity: String(claims?.sub),
      name: String(claims?.name),
      canPublish: !!canPublish,
      samples: samples ?? [],
    })
  })
}
