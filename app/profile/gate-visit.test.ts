import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick, ref, shallowRef } from 'vue'
import { createRouter, createWebHashHistory } from 'vue-router'
import { provideInFront } from '#ui/screen.ts'
import { useGateVisit } from './useGateVisit.ts'

/**
 * A real router, used only to turn address strings into routes with a `fullPath` and a parsed
 * `query`.
 */
const { resolve } = createRouter({
  history: createWebHashHistory(),
  routes: [{ path: '/:any(.*)*', component: {} }],
})
/**
 * `currentRoute` is a ref because the visit watches it: replacing its value is what counts as
 * navigation here.
 */
const router = { currentRoute: shallowRef(resolve('/')), push: vi.fn() }
// Vitest lifts this call above the imports. That works because `router` is read only when
// `useRouter` is called, by which time it exists.
vi.mock('vue-router', async load => ({ ...(await load<object>()), useRouter: () => router }))

beforeEach(() => {
  vi.useFakeTimers()
  router.push.mockReset()
})
afterEach(() => void vi.useRealTimers())

const inFront = ref(true)
async function goTo(address: string) {
  router.currentRoute.value = resolve(address)
  inFront.value = address.startsWith('/profile')
  // The visit's watcher runs in Vue's next flush; without this wait, `arrive` would still see the
  // old route.
  await nextTick()
}

async function begin(query: string) {
  await goTo(`/profile?${query}`)
  let visit!: ReturnType<typeof useGateVisit>
  const inside = {
    setup() {
      visit = useGateVisit()
      return () => null
    },
  }
  // The flag comes from a parent, since a Vue component doesn't inject what it has provided
  // itself.
  mount({ components: { inside }, setup: () => provideInFront(inFront), template: '<inside />' })
  const opened: string[] = []
  const arrive = (photoCount?: number) =>
    visit.arrive({
      photoCount,
      addPhoto: () => opened.push('photos'),
      openEditor: () => opened.push('editor'),
    })
  return { visit, arrive, opened }
}

test.each([
  ['returnTo=/search&gateKey=profile_50_pct', 0, ['editor']],
  ['returnTo=/search&gateKey=age_verified', 3, ['editor']],
  ['returnTo=/search&gateKey=need_3_photos', 1, ['photos']],
  ['returnTo=/search', 0, ['photos']],
  ['returnTo=/search&gateKey=profile_pct', 2, []],
  // A list that could not be read is no empty one.
  ['returnTo=/search', undefined, []],
  ['gateKey=need_3_photos', 0, []],
])('sent here with %s and %s photos, somebody gets %s', async (query, count, expected) => {
  const { arrive, opened } = await begin(query)
  arrive(count)
  // One millisecond short of the 350 that the screen gets to settle.
  vi.advanceTimersByTime(349)
  expect(opened).toEqual([])
  vi.advanceTimersByTime(1)
  expect(opened).toEqual(expected)
})

test('nothing opens over a screen that has changed, nor twice for one arrival', async () => {
  const { arrive, opened } = await begin('returnTo=/search&gateKey=profile_50_pct')
  arrive()
  await goTo('/inbox')
  // The timer does fire, but finds another address in front and opens nothing. Coming back to the
  // same address doesn't start it again, as that arrival has been handled.
  vi.advanceTimersByTime(1000)
  await goTo('/profile?returnTo=/search&gateKey=profile_50_pct')
  arrive()
  vi.advanceTimersByTime(1000)
  expect(opened).toEqual([])
  // From beneath other screens, with another address.
  await goTo('/profile?returnTo=/live&gateKey=profile_50_pct')
  arrive()
  vi.advanceTimersByTime(1000)
  expect(opened).toEqual(['editor'])
})

test('enough photos lead back to what they were for, but nobody who has gone elsewhere', async () => {
  const { visit, arrive } = await begin('returnTo=/search?a=1&gateKey=need_3_photos&resumeAction=a%26b')
  // Without an arrival no photo is awaited, so even three lead nowhere. After it, two are still
  // too few for `need_3_photos`.
  visit.photoAdded(3)
  arrive(1)
  visit.photoAdded(2)
  vi.advanceTimersByTime(5000)
  expect(router.push).not.toHaveBeenCalled()
  visit.photoAdded(3)
  vi.advanceTimersByTime(899)
  expect(router.push).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(router.push).toHaveBeenCalledExactlyOnceWith('/search?a=1&resumeAction=a%26b')

  const other = await begin('returnTo=/live&gateKey=need_1_photo')
  other.arrive(0)
  other.visit.photoAdded(1)
  await goTo('/inbox')
  vi.advanceTimersByTime(5000)
  // Still the one push from the first half: the second visit was left before its 900 milliseconds
  // were over.
  expect(router.push).toHaveBeenCalledOnce()
})

test('only a screen of the app is a way back', async () => {
  const { visit } = await begin('returnTo=https://elsewhere.example')
  expect(visit.isVisit.value).toBe(true)
  visit.goBack()
  expect(router.push).not.toHaveBeenCalled()
})
