import { deleteCookie, getCookie, setCookie } from 'hono/cookie'
import type { Ask } from './kit.ts'
import { audit } from './service/audit.ts'
import { mayEnter } from './service/sanctions.ts'
import { cookieOf, endSession, SESSION_SECONDS, startSession, type Tokens } from './sessions.ts'
import type { Person } from './world.ts'

const OPTIONS = { path: '/api', httpOnly: true, sameSite: 'Lax' } as const

/** Browsers share cookies between the ports of one host, so the asking page's origin is part of the name. */
const nameFor = (origin: string) =>
  `lu_refresh_${origin.replace(/^https?:\/\//, '').replace(/[^a-z0-9]+/gi, '_')}`

/** Signs somebody in and lets the browser remember it. */
export function signIn(
  { world, http, origin }: Pick<Ask, 'world' | 'http' | 'origin'>,
  person: Person,
): Tokens {
  mayEnter(world, person)
  const tokens = startSession(world, person)
  person.isAway = false
  if (person.profile.is_admin) audit(world, person, 'login')
  setCookie(http, nameFor(origin), cookieOf(world, person) ?? '', { ...OPTIONS, maxAge: SESSION_SECONDS })
  return tokens
}

export const cookieFrom = ({ http, origin }: Pick<Ask, 'http' | 'origin'>) => getCookie(http, nameFor(origin))

export function signOut(ask: Pick<Ask, 'world' | 'http' | 'origin'>, sessionId?: string) {
  endSession(ask.world, { id: sessionId, cookie: cookieFrom(ask) })
  deleteCookie(ask.http, nameFor(ask.origin), OPTIONS)
}
