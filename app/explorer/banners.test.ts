import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick, reactive, ref, shallowRef } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'

const deck = {
  started: ref(true),
  view: ref('card'),
  coordinates: shallowRef<object | null>({}),
  gateSheet: shallowRef(null),
}
const gates = { loaded: ref(false), profileCompletenessPct: ref(0), isOpen: () => true }
const profile = shallowRef<object | null>(null)
const dismissed = reactive(new Set<string>())
const push = vi.fn()
vi.mock('vue-router', () => ({ useRouter: () => ({ push }) }))
vi.mock('./useExplorerDeck.ts', () => ({ useExplorerDeck: () => deck }))
vi.mock('./useExplorerLocation.ts', () => ({
  useExplorerLocation: () => ({ isAsked: ref(true), isLocating: ref(false) }),
}))
vi.mock('../trust/useFeatureGates.ts', () => ({ useFeatureGates: () => gates }))
vi.mock('../session/useProfile.ts', () => ({ useProfile: () => ({ profile }) }))
vi.mock('../tips/useEducationTips.ts', () => ({
  useEducationTips: () => ({
    init: async () => {},
    isDismissed: (key: string) => dismissed.has(key),
    dismiss: async (key: string) => dismissed.add(key),
  }),
}))
const { default: ExplorerBanners } = await import('./ExplorerBanners.vue')
const { default: ExplorerBoostChip } = await import('./ExplorerBoostChip.vue')

const status = vi.fn()
beforeEach(() => {
  vi.useFakeTimers()
  tellSessionEnded()
  dismissed.clear()
  gates.loaded.value = false
  profile.value = null
  status.mockReset().mockResolvedValue({ is_active: false, seconds_remaining: 0 })
  vi.stubGlobal('ApiUtils', { get: status })
})
afterEach(() => void vi.useRealTimers())

it('tells tips for eight seconds each, and only what is known to be true', async () => {
  const banners = mount(ExplorerBanners)
  expect(banners.text()).toContain('Trust Shields Explained')
  gates.loaded.value = true
  gates.profileCompletenessPct.value = 59
  await nextTick()
  expect(banners.text()).toContain('Complete your profile')
  profile.value = { primary_photo_url: null }
  await nextTick()
  expect(banners.text()).toContain('Add a photo')
  profile.value = { primary_photo_url: '/me.jpg' }
  await nextTick()
  vi.advanceTimersByTime(7999)
  await nextTick()
  expect(banners.text()).toContain('Complete your profile')
  vi.advanceTimersByTime(1)
  await nextTick()
  expect(banners.text()).toContain('Trust Shields Explained')
  vi.advanceTimersByTime(8000)
  await nextTick()
  expect(banners.text()).toBe('')
  // Neither was dismissed: both may come again at the next start.
  expect(dismissed.size).toBe(0)
  banners.unmount()
})

it('leads on from the reminder also when everything is open already', async () => {
  dismissed.add('first_discovery')
  gates.loaded.value = true
  const banners = mount(ExplorerBanners)
  await banners.get('.go').trigger('click')
  expect(push).toHaveBeenCalledWith('/profile')
  expect(banners.text()).toBe('')
  banners.unmount()
})

it('counts a boost down by the clock and then tells how to earn one', async () => {
  status.mockResolvedValue({ is_active: true, seconds_remaining: 3725 })
  const chip = mount(ExplorerBoostChip)
  await flushPromises()
  expect(chip.text()).toContain('1h 2m')
  // A phone that slept for an hour.
  vi.setSystemTime(Date.now() + 3_660_000)
  await vi.advanceTimersByTimeAsync(6000)
  expect(chip.attributes('aria-label')).toBe('Profile boosted, 0m remaining')
  await vi.advanceTimersByTimeAsync(59_000)
  expect(chip.attributes('aria-label')).toBe('Learn how to earn a profile boost')
  chip.unmount()
})

it('opens the hints by itself once, when nothing else is told', async () => {
  const start = async () => {
    const chip = mount(ExplorerBoostChip)
    await flushPromises()
    const expanded = chip.attributes('aria-expanded')
    chip.unmount()
    tellSessionEnded()
    return expanded
  }
  expect(await start()).toBe('false')
  dismissed.add('first_discovery')
  expect([await start(), await start()]).toEqual(['true', 'false'])
})
