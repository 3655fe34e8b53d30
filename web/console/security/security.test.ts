/*
 * Checks the security dashboard against a played backend: how scores and statuses turn into marks,
 * how the ring is drawn, and how loading and polling change the shared `state`. That state belongs
 * to a module and outlives a test, so it is put back from a snapshot before each one. Timers are
 * fake, so the minute of polling passes at once and can be halted at an exact second.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { playBackend } from '../test-backend.ts'
import { categoryIcon, platformPillClass, severityPillClass, statusPillClass, tierOf } from './marks.ts'
import PostureCard from './PostureCard.vue'
import { loadAll, refreshPosture, state } from './posture.ts'

/**
 * Taken before a test has changed anything. Parsing it anew gives each test its own nested
 * objects, such as `expandedFindings`.
 */
const fresh = JSON.stringify(state)
beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(state, JSON.parse(fresh))
})

test('marks bear whatever a scan says', () => {
  // Each tier includes its lower bound: 80 is still Healthy, while 59.9 already falls below Watch.
  expect([80, 79, 60, 59.9, 40, 39, -5].map(score => tierOf(score).label)).toEqual([
    'Healthy',
    'Watch',
    'Watch',
    'At Risk',
    'At Risk',
    'Critical',
    'Critical',
  ])
  expect(['CRITICAL', 'info', undefined, 'odd'].map(severityPillClass)).toEqual([
    'critical',
    'info',
    'info',
    'info',
  ])
  expect(['Pass', 'FAIL', null, 'odd'].map(statusPillClass)).toEqual(['pass', 'fail', 'warn', 'warn'])
  expect(['web', 'watch'].map(platformPillClass)).toEqual(['web', 'all'])
  // Plain objects inherit `constructor`, so a lookup that didn't check for own properties would
  // find a function here.
  expect(['xss', 'constructor'].map(categoryIcon)).toEqual(['html', 'shield'])
})

test.each([
  [undefined, 0],
  [-3, 0],
  [25, 25],
  [130, 100],
])('a score of %j draws %i %% of the ring', (posture_score, share) => {
  playBackend({})
  window.AdminUtils!.relativeTime = () => ''
  const arc = mount(PostureCard, { props: { posture: { posture_score } } }).find('.arc')
  const length = 2 * Math.PI * 85
  expect(Number(arc.attributes('stroke-dasharray'))).toBeCloseTo(length)
  // The offset is the part left undrawn: a score of 25 leaves 75 % of about 534, and 130 counts as
  // 100 and leaves 0.
  expect(Number(arc.attributes('stroke-dashoffset'))).toBeCloseTo(length * (1 - share / 100))
})

const scans = { 'GET security/scans': () => ({ items: [] }) }

test('a scan is followed for a minute, and is complete only with a result', async () => {
  let last_scan_at = 'a'
  const { asked, said } = playBackend({
    ...scans,
    'GET security/posture': () => ({ last_scan_at }),
    'POST security/scans/trigger': () => ({}),
  })
  await loadAll()
  const run = async () => {
    // The second call finds `refreshing` already set and returns, so each run posts once.
    await Promise.all([refreshPosture(), refreshPosture()])
    await vi.advanceTimersByTimeAsync(59_000)
    // A round comes every 4 seconds, so 59 seconds hold 14 of them: 14 × 4 = 56.
    expect(state).toMatchObject({ scanPollSeconds: 56, scanPolling: true, refreshing: true })
    await vi.advanceTimersByTimeAsync(60_000)
    expect(state).toMatchObject({ scanPollSeconds: 60, scanPolling: false, refreshing: false })
  }
  await run()
  // One from `loadAll` and 15 from the rounds of the first run.
  expect(asked.filter(({ what }) => what === 'GET security/posture')).toHaveLength(16)
  last_scan_at = 'b'
  await run()
  expect(asked.filter(({ what }) => what.startsWith('POST'))).toHaveLength(2)
  const queued = 'Security scan queued — results in ~60s'
  expect(said).toEqual([
    queued,
    'The scan has no results yet. Look again in a few minutes.',
    queued,
    'Scan complete',
  ])
})

test('a scan that could not be started is not followed', async () => {
  const { asked, said } = playBackend({
    'POST security/scans/trigger': () =>
      Promise.reject(Object.assign(new Error('x'.repeat(100)), { status: 409 })),
  })
  await refreshPosture()
  await vi.advanceTimersByTimeAsync(60_000)
  // 100 letters are over the limit of 99, so the fallback is said. The one request is the trigger
  // itself.
  expect([asked.length, said, state.refreshing]).toEqual([1, ['Could not trigger scan'], false])
})

test('without a posture there is no dashboard; without scans there still is', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const fail = (detail?: string) => () => Promise.reject(Object.assign(new Error('Error 500'), { detail }))
  playBackend({ ...scans, 'GET security/posture': fail('Not today.') })
  await loadAll()
  expect(state.fatalError).toBe('Not today.')
  const { said } = playBackend({ 'GET security/scans': fail(), 'GET security/posture': () => ({}) })
  await loadAll()
  // `loadScans` catches its own failure, so only the posture can make the dashboard fatal.
  expect(state).toMatchObject({ fatalError: null, scansFailed: true, loading: false })
  expect(said).toEqual(['Error 500'])
})
