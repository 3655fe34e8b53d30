/*
 * Drives the moderation feed with fake connections. Importing the module puts `ModerationPulse` on
 * `window`, and the replaced `window.io` collects every connection in `made`, through which the
 * tests let events arrive and read the options.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { PulsePage } from '#core/globals/console.ts'
import { FakeConnection, tokenFor } from '#web/realtime/fake-connection.ts'
import './moderation-pulse.ts'

let made: FakeConnection[]
let page: PulsePage
// The module keeps its current connection from one test to the next; the next `init` drops it.
beforeEach(() => {
  made = []
  window.io = (_, options) => {
    made.push(new FakeConnection(options))
    return made.at(-1)!
  }
  page = { pulseFeed: [], pulseConnected: false }
})
const alert = (report_id: number) => ({ type: 'new_report', report_id, timestamp: '2026-03-01T10:00:00Z' })

test('the feed keeps the newest fifty, each with an id of its own', () => {
  window.ModerationPulse!.init(page)
  made[0]!.arrive('connect')
  for (let n = 1; n <= 51; n++) made[0]!.arrive('moderation_alert', alert(n))
  // 52 alerts have come in by now, number 51 twice. The feed holds 50, so 1 and 2 have fallen out
  // and 3 is the oldest.
  made[0]!.arrive('moderation_alert', alert(51))
  expect(page.pulseFeed.map(({ report_id }) => report_id).slice(0, 3)).toEqual([51, 51, 50])
  expect(new Set(page.pulseFeed.map(({ id }) => id)).size).toBe(50)
  expect(page.pulseFeed.at(-1)!.report_id).toBe(3)
})

test('nothing reaches a page that has let go of it, and no second connection stays open', () => {
  window.ModerationPulse!.init(page)
  window.ModerationPulse!.init(page)
  window.ModerationPulse!.destroy()
  // The first connection was closed by the second `init`, the second by `destroy`. What still
  // arrives on either must change nothing.
  for (const connection of made) {
    expect(connection.calls).toContain('disconnect')
    connection.arrive('connect')
    connection.arrive('moderation_alert', alert(1))
  }
  expect(page).toEqual({ pulseFeed: [], pulseConnected: false })
})

test('every attempt brings a token that holds', async () => {
  localStorage.setItem('jwt', tokenFor(107, -5))
  // Only `fresh` is valid here, so the stored token has to be replaced before an answer is given.
  window.AuthUtils = {
    isTokenValid: (token: string) => token === 'fresh',
    getStoredToken: () => localStorage.getItem('jwt'),
  } as never
  window.ApiUtils = { refreshToken: async () => localStorage.setItem('jwt', 'fresh') } as never
  window.ModerationPulse!.init(page)
  const answer = vi.fn()
  // Calls the `auth` option by hand, as the client does when it connects.
  await (made[0]!.options.auth as (given: typeof answer) => Promise<void>)(answer)
  expect(answer).toHaveBeenCalledWith({ token: 'fresh' })
})
