/*
 * Tests the completeness bar against stubbed feature gates, and the lookup of static files against
 * a list of service addresses. The gates are shared state: they are refreshed before each test,
 * and the mounted bars read them without a request of their own being set up. The compact form is
 * a reminder that can be closed, the full one a list with buttons.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { useFeatureGates } from '../trust/useFeatureGates.ts'
import ProfileCompletenessBar from './ProfileCompletenessBar.vue'
import { useStaticUrl } from './useStaticUrl.ts'

const HOUR = 3_600_000

beforeEach(async () => {
  localStorage.clear()
  // One label is empty and the other absent, yet the rows below are expected to have words.
  const requirements = {
    message: { missing: [{ key: 'need_3_photos', label: '' }, { key: 'profile_50_pct' }] },
  }
  const get = async () => ({ gates: {}, requirements, profile_completeness: { total_pct: 42 } })
  vi.stubGlobal('ApiUtils', { get })
  // Has to come after the stub, which answers this request.
  await useFeatureGates().refresh(true)
})

test('a closed reminder stays away for a day, the whole list is always there', () => {
  const text = (compact: boolean) => mount(ProfileCompletenessBar, { props: { compact } }).text()
  const reminder = mount(ProfileCompletenessBar, { props: { compact: true, feature: 'go_live' } })
  // The click is dispatched synchronously, so its event is recorded without waiting.
  void reminder.find('.go').trigger('click')
  void reminder.find('[aria-label=Dismiss]').trigger('click')
  expect(reminder.emitted()).toMatchObject({ action: [['like']], dismiss: [[]] })
  const key = 'lu_completeness_bar_dismissed'
  // A precision of -4 allows a difference of less than 5 seconds, enough for the time between the
  // click and this line.
  expect(Number(localStorage.getItem(key))).toBeCloseTo(Date.now(), -4)
  // At 23 hours the reminder is still hidden, while the full list ignores the closing.
  localStorage.setItem(key, String(Date.now() - 23 * HOUR))
  expect([text(true), text(false)]).toEqual(['', expect.stringContaining('42%')])
  // After 25 hours it is back. A stored value that isn't a number counts as not closed.
  for (const value of [String(Date.now() - 25 * HOUR), 'yesterday']) {
    localStorage.setItem(key, value)
    expect(text(true)).toContain('42')
  }
})

test('the list leads to what is missing, and stays while it is read anew', async () => {
  const list = mount(ProfileCompletenessBar)
  // Reads each row as its label, from the second span, and whether it has a button to lead
  // somewhere.
  const rows = () =>
    list.findAll('li').map(row => [row.findAll('span')[1]!.text(), row.find('button').exists()])
  const expected = [
    ['Liveness check', false],
    ['3 profile photos', true],
    ['Profile 50% complete', true],
  ]
  expect(rows()).toEqual(expected)
  const buttons = list.findAll('button')
  // The name of the icon is part of the button's text and is cut off before comparing.
  expect(buttons.map(button => button.text().replace('chevron_right', ''))).toEqual(['Add', 'Complete'])
  for (const button of buttons) await button.trigger('click')
  expect(list.emitted('action')).toEqual([
    ['profile', 'need_3_photos'],
    ['profile', 'profile_50_pct'],
  ])
  // Not awaited yet: the rows are compared first, so a list that empties itself during a renewal
  // would fail here.
  const renewed = useFeatureGates().renew()
  await list.vm.$nextTick()
  expect(rows()).toEqual(expected)
  await renewed
})

// Local addresses swap port 8000 for 8080, others keep theirs. A full address loses its path, a
// bare path stays as a prefix. Whatever doesn't begin with a single slash and `static` comes back
// unchanged, null included.
test.each([
  ['http://localhost:8000/api/v1', '/static/a.mp4', 'http://localhost:8080/static/a.mp4'],
  ['https://api.example:8443/x', '/static/a.mp4', 'https://api.example:8443/static/a.mp4'],
  ['127.0.0.1:8000', '/static/a.mp4', '127.0.0.1:8080/static/a.mp4'],
  ['/backend/', '/static/a.mp4', '/backend/static/a.mp4'],
  ['', '/static/a.mp4', '/static/a.mp4'],
  ['https://api.example', '/media/a.jpg', '/media/a.jpg'],
  ['https://api.example', '//cdn.example/static/a.jpg', '//cdn.example/static/a.jpg'],
  ['https://api.example', 'data:image/png;base64,eA==', 'data:image/png;base64,eA=='],
  ['https://api.example', null, null],
])('with the service at %s, %s is found at %s', (API_BASE_URL, address, expected) => {
  vi.stubGlobal('AppConfig', { API_BASE_URL })
  expect(useStaticUrl().resolveStatic(address)).toBe(expected)
})
