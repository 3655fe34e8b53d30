/*
 * Checks what the explorer's banners and its boost chip tell, and for how long. Both components
 * are mounted over plain refs in place of the deck, the gates, the profile and the tips, which
 * each test sets as it needs. Fake timers move the time, so eight seconds or an hour pass at once.
 * A visit begins when started turns true and ends with endVisit, which also runs before each test.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick, reactive, ref, shallowRef } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import { provideInFront } from '#ui/screen.ts'

const deck = {
  started: ref(false),
  view: ref('card'),
  coordinates: shallowRef<object | null>({}),
  gateSheet: shallowRef(null),
}
const gates = { loaded: ref(false), profileCompletenessPct: ref(0), isOpen: () => true }
const profile = shallowRef<object | null>(null)
/**
 * Reactive, so that a banner goes as soon as its key is added.
 */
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
/**
 * Imported only here, when the objects that the mocks hand out already exist.
 */
const { default: ExplorerBanners } = await import('./ExplorerBanners.vue')
const { default: ExplorerBoostChip } = await import('./ExplorerBoostChip.vue')

const status = vi.fn()
/**
 * Ends the session along with the visit, so what the components keep between mounts starts anew
 * where it hangs on either.
 */
function endVisit() {
  deck.started.value = false
  tellSessionEnded()
}

beforeEach(() => {
  vi.useFakeTimers()
  endVisit()
  localStorage.clear()
  dismissed.clear()
  gates.loaded.value = false
  profile.value = null
  // Drops what the last test had set. Without a word from the test, no boost is running.
  status.mockReset().mockResolvedValue({ is_active: false, seconds_remaining: 0 })
  vi.stubGlobal('ApiUtils', { get: status })
})
afterEach(() => void vi.useRealTimers())

/** What is told at a visit of the explorer, from its beginning to its end. */
async function visit() {
  // Gives three texts: right after mounting, one millisecond before eight seconds are over, and
  // just as they are. A text that is still there in the third isn't bound to that time.
  endVisit()
  deck.started.value = true
  const banners = mount(ExplorerBanners)
  await nextTick()
  const texts = [banners.text()]
  vi.advanceTimersByTime(7999)
  await nextTick()
  texts.push(banners.text())
  vi.advanceTimersByTime(1)
  await nextTick()
  texts.push(banners.text())
  banners.unmount()
  return texts
}

it('tells one thing a visit, a tip for eight seconds, and the next time something else', async () => {
  gates.loaded.value = true
  gates.profileCompletenessPct.value = 59
  profile.value = { primary_photo_url: null }
  const photo = expect.stringContaining('Add a photo')
  const completeness = expect.stringContaining('Complete your profile')
  const tip = expect.stringContaining('Trust Shields Explained')
  // The missing photo comes before everything else and doesn't go by itself.
  expect(await visit()).toEqual([photo, photo, photo])
  profile.value = { primary_photo_url: '/me.jpg' }
  // With a photo, the 59 percent are told instead, and this banner does go after eight seconds.
  expect(await visit()).toEqual([completeness, completeness, ''])
  // Nothing has changed but the visit: the reminder had its turn, so the tip follows.
  expect(await visit()).toEqual([tip, tip, ''])
  // Neither was dismissed: both come again.
  expect(dismissed.size).toBe(0)
  expect(await visit()).toEqual([completeness, completeness, ''])
})

it('leads on from the reminder also when everything is open already', async () => {
  // Leaves the tip out, so that the reminder is what shows.
  dismissed.add('first_discovery')
  gates.loaded.value = true
  deck.started.value = true
  const banners = mount(ExplorerBanners)
  await banners.get('.go').trigger('click')
  expect(push).toHaveBeenCalledWith('/profile')
  expect(banners.text()).toBe('')
  banners.unmount()
})

it('counts a boost down by the clock and then tells how to earn one', async () => {
  status.mockResolvedValue({ is_active: true, seconds_remaining: 3725 })
  deck.started.value = true
  const chip = mount(ExplorerBoostChip)
  await flushPromises()
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds, and the seconds aren't shown.
  expect(chip.text()).toContain('1h 2m')
  // A phone that slept for an hour.
  vi.setSystemTime(Date.now() + 3_660_000)
  // The system time has jumped 3660 seconds without any timer firing, which leaves 65 of the 3725.
  // Six more leave 59, less than a minute, hence 0m. A chip that counted its own ticks would still
  // show about an hour.
  await vi.advanceTimersByTimeAsync(6000)
  expect(chip.attributes('aria-label')).toBe('Profile boosted, 0m remaining')
  // The last 59 seconds: the boost is over, and the chip turns to how to earn one.
  await vi.advanceTimersByTimeAsync(59_000)
  expect(chip.attributes('aria-label')).toBe('Learn how to earn a profile boost')
  chip.unmount()
})

it('opens the hints by itself once, when nothing else is told', async () => {
  gates.loaded.value = true
  // With 100 percent and no profile loaded, neither reminder applies, so the tip alone can keep
  // the hints closed.
  gates.profileCompletenessPct.value = 100
  // Reads whether the hints are open right after the status has arrived, then ends the visit so
  // that the next call begins another.
  const start = async () => {
    deck.started.value = true
    const chip = mount(ExplorerBoostChip)
    await flushPromises()
    const expanded = chip.attributes('aria-expanded')
    chip.unmount()
    endVisit()
    return expanded
  }
  expect(await start()).toBe('false')
  dismissed.add('first_discovery')
  // The entries are awaited one after the other: the first visit without a tip opens the hints,
  // and the next leaves them closed although the session ended in between.
  expect([await start(), await start()]).toEqual(['true', 'false'])
})

it('waits with its time while another screen lies over it', async () => {
  gates.loaded.value = true
  deck.started.value = true
  const inFront = ref(false)
  const screen = mount({
    components: { ExplorerBanners },
    // Provided by a parent, since a component doesn't inject what it provides itself.
    setup: () => provideInFront(inFront),
    template: '<ExplorerBanners />',
  })
  await nextTick()
  const text = screen.text()
  vi.advanceTimersByTime(60_000)
  await nextTick()
  // The first entry makes sure that there was a text at all. Otherwise two empty ones would pass
  // as equal.
  expect([!!text, screen.text()]).toEqual([true, text])
  inFront.value = true
  await nextTick()
  // The full eight seconds are needed from here on: the minute spent covered didn't use up the
  // banner's time.
  vi.advanceTimersByTime(8000)
  await nextTick()
  expect(screen.text()).toBe('')
})
