/*
 * Plays touches on a list of three streams and checks which neighbour a drag leads to. One swipe
 * serves all tests, so each drag has to end before the next can begin, and the refs it reads are
 * set back before each test. With a window 800 pixels high, a release leads on from beyond 240
 * pixels, and a drag at an end of the list grows heavy from 320.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { LiveSession } from '#core/records/live.ts'
import { useLiveSwipe } from './useLiveSwipe.ts'

const sessions = ref([1, 2, 3].map(live_session_id => ({ live_session_id }) as LiveSession))
const current = ref<number>()
const isCut = ref(false)
const commit = vi.fn()
const end = vi.fn()
let content: HTMLElement

const swipe = useLiveSwipe({
  sessions,
  currentSession: () => ({ live_session_id: current.value }) as LiveSession,
  hostMode: () => false,
  isKeyboardVisible: ref(false),
  isSwipeTransitioning: ref(false),
  connectionOverlayVisible: () => isCut.value,
  isStageParticipant: () => false,
  onSwipeCommit: commit,
  getContentEl: () => content,
  getPeekEl: () => null,
  onEndOfList: end,
})

const touch = (type: string, clientY: number) =>
  ({ type, changedTouches: [{ identifier: 5, clientY }] }) as unknown as TouchEvent
/**
 * Gives back the transform as it was before the release, since the release clears it. Without a
 * way no move is sent, which makes it a tap.
 */
function drag(way: number, ms: number, last = 'touchend') {
  swipe.onTouchStart(touch('touchstart', 400))
  if (way) swipe.onTouchMove(touch('touchmove', 400 + way))
  const seen = content.style.transform
  vi.advanceTimersByTime(ms)
  swipe.onTouchEnd(touch(last, 400 + way))
  return seen
}

beforeEach(() => {
  // The speed is measured with `performance.now()`, so that clock has to move along with the
  // timers.
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout'] })
  vi.stubGlobal('innerHeight', 800)
  content = document.createElement('div')
  // Movements are over at once.
  Object.assign(content, { animate: undefined })
  commit.mockReset()
  end.mockReset()
  isCut.value = false
  current.value = 2
  // Vitest runs a function returned from here after the test.
  return () => vi.useRealTimers()
})

// 100 pixels in 200 ms are 500 a second, more than the 400 of a flick. In 3000 ms only the
// distance can count: 250 is beyond 240, 200 is not.
it.each([
  ['a flick up', -100, 200, [3, 'up']],
  ['a flick down', 100, 200, [1, 'down']],
  ['a long slow drag', -250, 3000, [3, 'up']],
  ['a short slow drag', -200, 3000, undefined],
  ['a tap', 0, 100, undefined],
])('%s (%s px in %s ms) leads to %j', (_name, way, ms, target) => {
  drag(way, ms)
  expect(commit.mock.calls.map(([to, direction]) => [to.live_session_id, direction])).toEqual(
    target ? [target] : [],
  )
  expect([content.style.transform, swipe.isPeeking.value, end.mock.calls.length]).toEqual(['', false, 0])
})

it('grows heavy at the ends of the list, and says so', () => {
  current.value = 1
  // Up to 320 pixels the content keeps up with the finger. Of the 100 beyond that, a fifth is
  // left: 320 + 20 = 340.
  expect([drag(320, 1000), drag(420, 1000)]).toEqual(['translateY(320px)', 'translateY(340px)'])
  expect([commit.mock.calls.length, end.mock.calls.length]).toEqual([0, 2])
  expect([swipe.showEndTop.value, swipe.showEndBot.value]).toEqual([true, false])
  vi.advanceTimersByTime(1600)
  expect(swipe.showEndTop.value).toBe(false)
  // Never when somebody only taps there.
  drag(0, 100)
  expect(swipe.showEndTop.value).toBe(false)
  current.value = 3
  drag(-500, 100)
  expect([commit.mock.calls.length, swipe.showEndBot.value]).toEqual([0, true])
})

it('goes to the first one from a stream that is no longer listed', () => {
  // An unknown stream has the index -1, so the next one is at 0.
  current.value = 99
  drag(-300, 300)
  expect(commit.mock.lastCall?.[0].live_session_id).toBe(1)
})

it('stays when the phone takes the touch away, or while the room is covered', () => {
  // 300 pixels would be far enough to lead on, but a cancelled touch never does. Under the cover,
  // the touch isn't even taken up.
  drag(-300, 100, 'touchcancel')
  isCut.value = true
  drag(-300, 100)
  expect([commit.mock.calls.length, content.style.transform]).toEqual([0, ''])
})
