/*
 * Signs people in against a world built anew in each test and checks which refusal their tokens
 * then meet. Clock and sessions belong to that world, so no test sees another's.
 */
import { describe, expect, test } from 'vitest'
import type { Refusal } from './kit.ts'
import { readToken, renewSession, startSession } from './sessions.ts'
import { newWorld } from './testing.ts'

/**
 * Gives undefined when nothing is thrown, so a call that wrongly succeeds fails the comparison.
 */
const detailOf = (act: () => unknown) => {
  try {
    act()
  } catch (error) {
    return (error as Refusal).body.detail
  }
}

describe('sessions', () => {
  test('a refresh token works once', () => {
    const world = newWorld()
    const first = startSession(world, world.people[0]!)
    const second = renewSession(world, first.refresh_token)
    expect(detailOf(() => renewSession(world, first.refresh_token))).toBe('Refresh token was already used')
    expect(renewSession(world, second.refresh_token).user_id).toBe(101)
  })

  test('a second sign-in ends the first one, and says so', () => {
    const world = newWorld()
    const { access_token } = startSession(world, world.people[0]!)
    expect(readToken(world, access_token).person.nickname).toBe('ana')
    startSession(world, world.people[0]!)
    expect(detailOf(() => readToken(world, access_token))).toContain('logged in elsewhere')
  })

  test('changed claims and expired tokens are refused', () => {
    const world = newWorld()
    const { access_token } = startSession(world, world.people[0]!)
    const [head, claims, signature] = access_token.split('.')
    // The uid 101 becomes 107 while the old signature stays, so the signature no longer matches
    // the claims.
    const forged = Buffer.from(claims!, 'base64url').toString().replace('101', '107')
    const token = `${head}.${Buffer.from(forged).toString('base64url')}.${signature}`
    expect(detailOf(() => readToken(world, token))).toBe('Could not validate credentials')
    // Sixteen minutes outlast the access token's fifteen but not the session's thirty days, so the
    // expiry is what gets reported.
    world.moveClock(16 * 60_000)
    expect(detailOf(() => readToken(world, access_token))).toBe('Token has expired')
  })
})
