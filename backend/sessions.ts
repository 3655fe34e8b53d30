import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { refuse, slot } from './kit.ts'
import type { Person, World } from './world.ts'

const ACCESS_SECONDS = 15 * 60
const REFRESH_SECONDS = 30 * 24 * 3600

interface Session {
  id: string
  userId: number
  /** The one refresh token that is good now. */
  refresh: string
  until: number
}

const secret = randomBytes(32)
const sessionsOf = slot(() => new Map<string, Session>())
/** Used or replaced refresh tokens, so that a second use can be told from a made-up one. */
const spentOf = slot(() => new Map<string, string>())

const sign = (text: string) => createHmac('sha256', secret).update(text).digest('base64url')
const encode = (value: unknown) => Buffer.from(JSON.stringify(value)).toString('base64url')

function accessToken(world: World, session: Session, person: Person) {
  const now = Math.floor(world.now() / 1000)
  const claims = {
    sub: person.profile_secure_id,
    uid: person.user_id,
    sid: session.id,
    iat: now,
    exp: now + ACCESS_SECONDS,
  }
  const head = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`
  return `${head}.${sign(head)}`
}

export interface Tokens {
  access_token: string
  refresh_token: string
  user_id: number
  nickname: string
}

const tokensFor = (world: World, session: Session, person: Person): Tokens => ({
  access_token: accessToken(world, session, person),
  refresh_token: session.refresh,
  user_id: person.user_id,
  nickname: person.nickname,
})

/** Signs somebody in. The person's earlier session ends: an account is used in one place at a time. */
export function startSession(world: World, person: Person): Tokens {
  const sessions = sessionsOf(world)
  for (const session of sessions.values()) if (session.userId === person.user_id) sessions.delete(session.id)
  const session: Session = {
    id: randomBytes(9).toString('base64url'),
    userId: person.user_id,
    refresh: randomBytes(24).toString('base64url'),
    until: world.now() + REFRESH_SECONDS * 1000,
  }
  sessions.set(session.id, session)
  return tokensFor(world, session, person)
}

/** Exchanges a refresh token for new tokens; the old one is good for nothing afterwards. */
export function renewSession(world: World, refreshToken: string): Tokens {
  const session = [...sessionsOf(world).values()].find(
    s => s.refresh === refreshToken && s.until > world.now(),
  )
  if (!session) {
    const stolen = spentOf(world).get(refreshToken)
    throw refuse(401, stolen ? 'Refresh token was already used' : 'Invalid refresh token')
  }
  spentOf(world).set(session.refresh, session.id)
  session.refresh = randomBytes(24).toString('base64url')
  return tokensFor(world, session, world.find({ user_id: session.userId })!)
}

export function endSession(world: World, sessionId: string) {
  sessionsOf(world).delete(sessionId)
}

export interface Bearer {
  person: Person
  sessionId: string
}

/** Whose token this is. Throws the refusal that tells the client what to do about a bad one. */
export function readToken(world: World, token: string | undefined): Bearer {
  const [head, claims, signature] = token?.split('.') ?? []
  if (!head || !claims || !signature) throw refuse(401, 'Not authenticated')
  const right = Buffer.from(sign(`${head}.${claims}`))
  const given = Buffer.from(signature)
  if (right.length !== given.length || !timingSafeEqual(right, given))
    throw refuse(401, 'Could not validate credentials')
  const { uid, sid, exp } = JSON.parse(Buffer.from(claims, 'base64url').toString()) as {
    uid: number
    sid: string
    exp: number
  }
  if (exp <= world.now() / 1000) throw refuse(401, 'Token has expired')
  const person = world.find({ user_id: uid })
  if (!person) throw refuse(401, 'Could not validate credentials')
  if (!sessionsOf(world).has(sid)) {
    const elsewhere = [...sessionsOf(world).values()].some(session => session.userId === uid)
    throw refuse(401, elsewhere ? 'You have been logged in elsewhere' : 'Session expired')
  }
  return { person, sessionId: sid }
}
