import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { type Ask, refuse, slot } from './kit.ts'
import type { Person, SessionEnd, World } from './world.ts'

const ACCESS_SECONDS = 15 * 60
export const SESSION_SECONDS = 30 * 24 * 3600

interface Session {
  id: string
  userId: number
  until: number
  /** What the browser keeps to come back without tokens. */
  cookie: string
}

const secret = randomBytes(32)
const sessionsOf = slot(() => new Map<string, Session>())
/** Every refresh token ever given, and whether it has been used. */
const refreshOf = slot(() => new Map<string, { sessionId: string; used: boolean }>())

const random = () => randomBytes(24).toString('base64url')
const sign = (text: string) => createHmac('sha256', secret).update(text).digest('base64url')
const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url')

/** A token whose claims only this backend can have written. */
export function seal(claims: Record<string, unknown>): string {
  const head = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`
  return `${head}.${sign(head)}`
}

/** The claims of a sealed token, or nothing when it was not made here. */
export function unseal(token: string | undefined): Record<string, unknown> | undefined {
  const [head, claims, signature] = token?.split('.') ?? []
  if (!head || !claims || !signature) return
  const right = Buffer.from(sign(`${head}.${claims}`))
  const given = Buffer.from(signature)
  if (right.length !== given.length || !timingSafeEqual(right, given)) return
  return JSON.parse(Buffer.from(claims, 'base64url').toString()) as Record<string, unknown>
}

export interface Tokens {
  access_token: string
  refresh_token: string
  user_id: number
  nickname: string
}

function tokensFor(world: World, session: Session): Tokens {
  const person = world.find({ user_id: session.userId })!
  const now = Math.floor(world.now() / 1000)
  const refresh_token = random()
  refreshOf(world).set(refresh_token, { sessionId: session.id, used: false })
  return {
    access_token: seal({
      sub: person.profile_secure_id,
      uid: person.user_id,
      sid: session.id,
      iat: now,
      exp: now + ACCESS_SECONDS,
    }),
    refresh_token,
    user_id: person.user_id,
    nickname: person.profile.nick_name,
  }
}

const current = (world: World, fits: (session: Session) => boolean) =>
  [...sessionsOf(world).values()].find(session => session.until > world.now() && fits(session))

/** Ends somebody's sessions, all or all but one, and tells where they were open. */
export function endSessionsOf(
  world: World,
  person: Person,
  except?: string,
  why: SessionEnd = 'token_expired',
) {
  for (const { id, userId } of [...sessionsOf(world).values()])
    if (userId === person.user_id && id !== except) {
      sessionsOf(world).delete(id)
      world.endConnections(id, why)
    }
}

/** Signs somebody in. The person's earlier session ends: an account is used in one place at a time. */
export function startSession(world: World, person: Person): Tokens {
  endSessionsOf(world, person, undefined, 'session_invalidated')
  const session: Session = {
    id: random(),
    userId: person.user_id,
    until: world.now() + SESSION_SECONDS * 1000,
    cookie: random(),
  }
  sessionsOf(world).set(session.id, session)
  return tokensFor(world, session)
}

/** The value that lets that person's browser come back without tokens. */
export const cookieOf = (world: World, person: Person) =>
  current(world, ({ userId }) => userId === person.user_id)?.cookie

/** Exchanges a refresh token for new tokens; the old one is good for nothing afterwards. */
export function renewSession(world: World, refreshToken: string): Tokens {
  const known = refreshOf(world).get(refreshToken)
  if (known?.used) throw refuse(401, 'Refresh token was already used')
  const session = known && current(world, ({ id }) => id === known.sessionId)
  if (!session) throw refuse(401, 'Invalid refresh token')
  known.used = true
  return tokensFor(world, session)
}

function sessionOfCookie(world: World, cookie: string | undefined): Session {
  const session = cookie && current(world, kept => kept.cookie === cookie)
  if (!session) throw refuse(401, 'No persistent session')
  return session
}
export const readCookie = (world: World, cookie: string | undefined): Person =>
  world.find({ user_id: sessionOfCookie(world, cookie).userId })!

/** New tokens for a browser that has nothing but its cookie left. */
export const restoreSession = (world: World, cookie: string | undefined): Tokens =>
  tokensFor(world, sessionOfCookie(world, cookie))

export function endSession(world: World, which: { id?: string; cookie?: string }) {
  for (const session of [...sessionsOf(world).values()])
    if (session.id === which.id || session.cookie === which.cookie) sessionsOf(world).delete(session.id)
}

export interface Bearer {
  person: Person
  sessionId: string
}

/** Whose token this is. Throws the refusal that tells the client what to do about a bad one. */
export function readToken(world: World, token: string | undefined): Bearer {
  if (!token) throw refuse(401, 'Not authenticated')
  const claims = unseal(token) as { uid: number; sid: string; exp: number } | undefined
  const person = claims?.sid ? world.find({ user_id: claims.uid }) : undefined
  if (!claims || !person) throw refuse(401, 'Could not validate credentials')
  if (!current(world, ({ id }) => id === claims.sid)) {
    const elsewhere = current(world, ({ userId }) => userId === claims.uid)
    throw refuse(401, elsewhere ? 'Session expired - logged in elsewhere' : 'Session expired')
  }
  if (claims.exp <= world.now() / 1000) throw refuse(401, 'Token has expired')
  return { person, sessionId: claims.sid }
}

/** The session that a request belongs to. */
export const sessionOf = ({ world, header }: Pick<Ask, 'world' | 'header'>): string =>
  readToken(world, header('authorization')?.replace(/^Bearer /, '')).sessionId
