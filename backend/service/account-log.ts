/*
 * Keeps a list of sign-in and security events for each account, in memory and looked up by world.
 * New entries go to the front and nothing sorts the lists later, so their order rests on how they
 * are written. One person starts with a ready-made history.
 */
import type { ActivityCode, ActivityLogEntry } from '#core/records/account.ts'
import { type Ask, slot } from '../kit.ts'
import type { Person } from '../world.ts'

const labels: Record<ActivityCode, string> = {
  LOGIN_SUCCESS: 'Signed in',
  LOGIN_FAIL: 'Sign-in failed: wrong password',
  MFA_SUCCESS: 'Sign-in code accepted',
  MFA_FAIL: 'Sign-in code refused',
  PASSWORD_CHANGED: 'Password changed',
  DEVICE_TRUSTED: 'New device trusted',
  EMAIL_VERIFIED: 'Email address verified',
  VERIFY_RESET: 'New verification code sent',
  PHONE_VOIP_BLOCKED: 'Internet phone number refused',
}

const HOUR = 3600_000
const DAY = 24 * HOUR

/** What happened to each account, newest first. */
const logsOf = slot(world => {
  const logs = new Map<number, ActivityLogEntry[]>()
  const ana = world.find({ nickname: 'ana' })
  const earlier = (ago: number, action: ActivityCode, device: string, ip: string): ActivityLogEntry => ({
    action,
    label: labels[action],
    device,
    ip,
    timestamp: new Date(world.now() - ago).toISOString(),
  })
  // These must stand newest first by hand. The extra 60_000 puts the failed sign-in one minute
  // before the successful one of the same day.
  if (ana)
    logs.set(ana.user_id, [
      earlier(2 * HOUR, 'LOGIN_SUCCESS', 'Lumora on an iPhone', '203.0.113.24'),
      earlier(3 * DAY, 'LOGIN_SUCCESS', 'Firefox on a Mac', '203.0.113.24'),
      earlier(3 * DAY + 60_000, 'LOGIN_FAIL', 'Firefox on a Mac', '203.0.113.24'),
      earlier(41 * DAY, 'PASSWORD_CHANGED', 'Lumora on an iPhone', '198.51.100.7'),
      earlier(420 * DAY, 'EMAIL_VERIFIED', 'Lumora on an iPhone', '198.51.100.7'),
    ])
  return logs
})

/**
 * The first hit wins, so the order matters: Edge's agent also names Chrome and Safari, and
 * Chrome's also names Safari.
 */
const browsers = ['Edg', 'Firefox', 'Chrome', 'Safari']
/**
 * Android agents also contain Linux, and iPhone agents contain Mac, so the narrower names come
 * first.
 */
const systems = ['iPhone', 'Android', 'Windows', 'Mac', 'Linux']
/**
 * An agent with Edg and Windows gives "Edge on Windows"; a missing one gives "A browser".
 */
function deviceIn(agent = '') {
  const browser = browsers.find(name => agent.includes(name))?.replace('Edg', 'Edge') ?? 'A browser'
  const system = systems.find(name => agent.includes(name))
  return system ? `${browser} on ${system}` : browser
}

export function noteActivity(
  { world, header }: Pick<Ask, 'world' | 'header'>,
  of: Person,
  action: ActivityCode,
) {
  const entry = {
    action,
    label: labels[action],
    device: deviceIn(header('user-agent')),
    // Nobody else reaches this backend.
    ip: '127.0.0.1',
    timestamp: new Date(world.now()).toISOString(),
  }
  // Builds a new array, so a list that activityOf handed out before does not change under its
  // reader.
  logsOf(world).set(of.user_id, [entry, ...(logsOf(world).get(of.user_id) ?? [])])
}

export const activityOf = (world: Ask['world'], of: Person) => logsOf(world).get(of.user_id) ?? []
