/*
 * Tests the life of the animals on the page: being poked, hiding by themselves, and staying
 * limited in number. Timers are faked and chance is seeded, so each run is the same. Animations
 * don't end by themselves here: a test moves the clock for the timers and calls `endOf` for each
 * animation that should finish.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { makeRng } from '../kit/random.ts'
import { play } from './play.ts'
import { plainTerrain } from './terrain.ts'
import { newVisit } from './visit.ts'

const poked = vi.fn()
/**
 * Nine animals come out 190 ms apart, the last at 8 × 190 = 1520 ms, so all are there after 1710
 * ms.
 */
function begin() {
  const animals = play({
    visit: newVisit(),
    // A plain terrain, so that no photo is needed.
    terrain: () => plainTerrain(390, 844),
    nameOf: emoji => emoji,
    poked,
  })
  animals.begin()
  vi.advanceTimersByTime(9 * 190)
}
const all = () => [...document.querySelectorAll<HTMLElement>('.animal-wrapper')]
/**
 * Those that can still be poked; `all` also has the ones that are on their way out.
 */
const out = () => all().filter(animal => !animal.dataset.hiding)
/** The animation that runs comes to its end. */
const endOf = (animal: HTMLElement) => animal.firstElementChild!.dispatchEvent(new Event('animationend'))

/**
 * `touches` holds all fingers, `changedTouches` only the last given, as when it lands while the
 * others rest.
 */
function touch(animal: HTMLElement, ...fingers: [x: number, y: number][]) {
  const event = new Event('touchstart', { bubbles: true })
  const touches = fingers.map(([clientX, clientY]) => ({ clientX, clientY }))
  animal.dispatchEvent(Object.assign(event, { touches, changedTouches: touches.slice(-1) }))
}
/**
 * `detail: 1` marks a press with a pointer; with 0 the game would take it for a key and use the
 * middle of the animal.
 */
const click = (animal: HTMLElement, pointerType: string) =>
  animal.dispatchEvent(Object.assign(new MouseEvent('click', { bubbles: true, detail: 1 }), { pointerType }))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(Math, 'random').mockImplementation(makeRng('meadow'))
  poked.mockClear()
  // Must be there before `play` runs, which looks up the layer at once.
  document.body.innerHTML = '<section id="game"></section>'
  // Vitest runs the returned function after each test; the faked interval that `begin` started
  // goes with the fake clock.
  return () => vi.useRealTimers()
})

test('a tap pokes one animal once, where the finger is', () => {
  begin()
  const [first, behind] = out() as [HTMLElement, HTMLElement]
  const onPage = vi.fn()
  document.body.addEventListener('touchstart', onPage, { once: true })
  // The finger at 10, 10 rests elsewhere; the poke has to be reported at 200, 300.
  touch(first, [10, 10], [200, 300])
  click(first, 'touch')
  // A long press: the first one is gone when the finger is lifted.
  click(behind, 'touch')
  expect(poked.mock.calls).toEqual([[first.dataset.emoji, 200, 300]])
  // The page starts music on touches that reach the body, so a touch on an animal must not get
  // there.
  expect(onPage).not.toHaveBeenCalled()
  click(behind, 'mouse')
  expect(poked).toHaveBeenCalledTimes(2)
})

test('an animal that peeks, waits and hides can be poked until it hides', () => {
  begin()
  const [animal] = out() as [HTMLElement]
  endOf(animal)
  expect(animal.firstElementChild!.className).toContain('idle')
  // The wait is 2000 ms plus up to 3400 ms, so 5400 ms covers the longest.
  vi.advanceTimersByTime(5400)
  expect(animal.firstElementChild!.className).toContain('hiding')
  click(animal, 'mouse')
  expect(poked).not.toHaveBeenCalled()
  endOf(animal)
  expect(animal.isConnected).toBe(false)
})

test('however long and quickly somebody plays, not more and more animals come out', () => {
  begin()
  for (let round = 0; round < 200; round++) {
    for (const animal of out()) click(animal, 'mouse')
    // More than the 235 ms of being scared, so each poked animal is hiding by now and `endOf`
    // removes it.
    vi.advanceTimersByTime(400)
    for (const animal of all()) endOf(animal)
  }
  let most = 0
  for (let round = 0; round < 40; round++) {
    vi.advanceTimersByTime(300)
    for (const animal of all()) endOf(animal)
    most = Math.max(most, out().length)
  }
  // Level 1 has room for 6. The regular tick fills up to 6, but a successor still comes while 6
  // are out, which makes 7. The level stays at 1, since the mocked `poked` books nothing.
  expect([6, 7]).toContain(most)
})
