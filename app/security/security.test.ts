/*
 * Checks the security dashboard from the drawn score down to the requests it makes. The view and
 * its composable are real, while sign-in, the profile, the backend calls and the toasts are
 * replaced. Tests that mount the whole screen wait for its pending promises before they look at
 * it; the last one calls the composable directly.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import type { SecurityPosture, SecurityScan } from '#core/records/security.ts'
import { router } from '../boot/router.ts'
import PostureCard from './PostureCard.vue'
import SecurityDashboardView from './SecurityDashboardView.vue'
import { useSecurityDashboard } from './useSecurityDashboard.ts'

/**
 * Hoisted because vi.mock factories are moved above the imports and would otherwise not find it.
 * It is read at each ensureAuth call, so a test can change it before mounting.
 */
const state = vi.hoisted(() => ({ isAdmin: true }))
vi.mock('../session/useAuth.ts', () => ({ useAuth: () => ({ isAuthenticated: { value: true } }) }))
vi.mock('../session/useProfile.ts', () => ({
  useProfile: () => ({ ensureAuth: async () => ({ is_admin: state.isAdmin }) }),
}))

const get = vi.fn()
const said: unknown[][] = []
beforeEach(() => {
  said.length = 0
  // mockReset returns the same mock, so this both drops the calls and answers of the test before
  // and installs it again.
  vi.stubGlobal('ApiUtils', { get: get.mockReset() })
  vi.stubGlobal('ToastUtils', { show: (...words: unknown[]) => said.push(words) })
})

const scan = (scan_id: number): SecurityScan => ({
  scan_id,
  category: `c${scan_id}`,
  scan_date: '2026-01-01T00:00:00Z',
  severity: 'low',
  status: 'warn',
  findings_count: 1,
})
const shown = async () => {
  const screen = mount(SecurityDashboardView, { global: { plugins: [router] } })
  await flushPromises()
  return screen
}

// The text is rounded but not capped, the arc is capped at 100, and a score that isn't a number
// counts as 0.
it.each<[SecurityPosture, string, number]>([
  [{ posture_score: 87.6 }, '88', 88],
  [{ posture_score: 'good' as never }, '0', 0],
  [{ posture_score: 130 }, '130', 100],
])('%j shows %s and an arc of %i %%', (posture, score, share) => {
  const card = mount(PostureCard, { props: { posture, loading: false } })
  expect(card.find('strong').text()).toBe(score)
  const offset = Number(card.find('.arc').attributes('stroke-dashoffset'))
  // The full circle is 314 long, and the offset is the part left undrawn: 88 gives 314 - 276.32 =
  // 37.68, 100 gives 0 and 0 gives 314.
  expect(offset).toBeCloseTo(314 - 3.14 * share)
})

it('fetches what a recent scan has found once, and again only after a failure', async () => {
  // The finding has no title, so "Finding" stands in for it, and the commit is cut to its first
  // eight characters.
  const category = { ...scan(99), branch: 'main', commit_sha: 'a1b2c3d4e5f6', findings: [{ detail: 'Old' }] }
  get.mockImplementation(async (path: string) => {
    if (path.endsWith('posture')) return { categories: [category] }
    // Only the list's path has a query, which tells it from the path of a single scan. It sends 35
    // scans, of which the screen draws 20.
    if (path.includes('?')) return { items: Array.from({ length: 35 }, (_, n) => scan(n)) }
    return { ...scan(0), findings: [{ title: 'An open door' }] }
  })
  const screen = await shown()
  expect(get.mock.calls.map(([path]) => path)).toEqual([
    '/api/admin/security/posture',
    '/api/admin/security/scans?days=30&page=1&page_size=50',
  ])
  expect(screen.find('[aria-label="Category breakdown"]').text()).toContain('FindingOldmain · a1b2c3d4')
  const rows = screen.findAll('[aria-label="Recent scans"] button')
  expect(rows).toHaveLength(20)

  // At 101 characters this detail is too long to be shown, so the fixed sentence appears instead.
  // The rejection holds for one call; the next gets the normal answer.
  get.mockRejectedValueOnce({ detail: 'x'.repeat(101) })
  const press = async () => {
    await rows[0]!.trigger('click')
    await flushPromises()
  }
  await press()
  expect(screen.find('[role=alert]').text()).toContain('Failed to load scan')
  for (let n = 0; n < 4; n++) await press()
  // Five presses make two requests: the one that failed and the one that succeeded. The others use
  // what was already fetched.
  expect(get.mock.calls.filter(([path]) => path.endsWith('/0'))).toHaveLength(2)
  expect(screen.text()).toContain('An open door')
})

it('sends everybody else away', async () => {
  // Stays false for what follows. The last test doesn't mount the view, so it isn't sent away.
  state.isAdmin = false
  const replace = vi.spyOn(router, 'replace').mockResolvedValue(undefined)
  await shown()
  expect(said).toEqual([['Admin access required', 'error', 3000]])
  expect(replace).toHaveBeenCalledWith('/explorer')
  // The check for an administrator has to come before any load, not merely hide its result.
  expect(get).not.toHaveBeenCalled()
})

it('says why the latest load has failed, and forgets it with the next', async () => {
  const { error, posture, loadPosture, loadScans } = useSecurityDashboard()
  get.mockRejectedValueOnce({ detail: 'Administrators only' })
  await loadPosture()
  expect([error.value, posture.value]).toEqual(['Administrators only', null])
  get.mockResolvedValue({ items: [] })
  await loadScans()
  expect(error.value).toBe('')
})
