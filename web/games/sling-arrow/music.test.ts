/*
 * Tests the music buttons on a small page with a fake audio graph and fake timers. Each test opens
 * a fresh copy of the music module with chosen stored settings, presses buttons, and then reads
 * the label, the storage or the number of oscillators begun while time is moved on by hand.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/** Counts the oscillators that were begun; everything else of an audio graph is there and does nothing. */
function fakeAudio() {
  const sounds = { begun: 0 }
  // A node is a function behind a proxy, so it can be called, read and chained to any depth. As a
  // number it counts as 1, which keeps arithmetic with it working.
  const node = (): unknown =>
    new Proxy(() => {}, {
      get: (_, name) =>
        name === 'start' ? () => sounds.begun++ : name === Symbol.toPrimitive ? () => 1 : node(),
      apply: node,
      // Without true, an assignment such as `filter.type = 'lowpass'` would throw in strict code.
      set: () => true,
    })
  // The state has to be 'running', or a track would play nothing after its first beat.
  const context = new Proxy({} as Record<string, unknown>, {
    get: (_, name) =>
      name === 'sampleRate' ? 100 : name === 'currentTime' ? 0 : name === 'state' ? 'running' : () => node(),
  })
  return { sounds, context }
}

const label = () => document.querySelector('.btnMusicToggle')!.textContent
const press = (name: string) => document.querySelector<HTMLElement>(`.${name}`)!.click()
let sounds: { begun: number }

/**
 * Storage and page must be ready before the import, since the module reads the stored track and
 * looks up its toggles while it loads. Resetting the modules makes that happen anew each time.
 */
async function open(stored: Record<string, string> = {}) {
  localStorage.clear()
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  document.body.innerHTML = `<button id="muteBtn"></button><p>Field</p>
    <div class="track-row"><button class="btnPrevTrack"></button><button class="btnMusicToggle"></button><button class="btnNextTrack"></button></div>`
  const fake = fakeAudio()
  sounds = fake.sounds
  window.GameAudio = {
    create: () => ({ installUnlock() {}, isMuted: () => false, context: fake.context }),
    icons: {},
  } as never
  vi.resetModules()
  const { wireMusic } = await import('./music.ts')
  wireMusic()
}
/** Oscillators and noises in so many milliseconds. */
function heard(ms: number) {
  sounds.begun = 0
  vi.advanceTimersByTime(ms)
  return sounds.begun
}

beforeEach(() => vi.useFakeTimers())
afterEach(() => {
  press('btnMusicToggle')
  vi.useRealTimers()
  window.GameAudio = undefined
})

// Index 3 is past the last track, and 'x' or nothing parses to NaN, which fails both comparisons:
// all fall back to track 0.
test.each([
  [undefined, 'Robot Song'],
  ['2', 'Arcade Rush'],
  ['3', 'Robot Song'],
  ['-1', 'Robot Song'],
  ['x', 'Robot Song'],
])('the stored track %s', async (track, name) => {
  await open(track ? { slingTrack: track } : {})
  expect(label()).toBe(`Muted: ${name}`)
  // No stored '0' says that music was on, so this tap starts none.
  document.querySelector('p')!.click()
  expect(heard(1000)).toBe(0)
})

test('music that was on comes back at the first tap, but a tap on its own button is no second one', async () => {
  await open({ slingMuted: '0', slingTrack: '1' })
  const toggle = document.querySelector('.btnMusicToggle')!
  toggle.dispatchEvent(new Event('touchstart', { bubbles: true }))
  press('btnMusicToggle')
  // Had the touch started the music as well, the press would have turned it off again.
  expect(label()).toBe('Music: Chill Vibes')
  press('btnMusicToggle')

  await open({ slingMuted: '0' })
  document.querySelector('p')!.click()
  expect(label()).toBe('Music: Robot Song')
})

test('however quickly tracks are changed, one plays', async () => {
  await open()
  press('btnNextTrack')
  expect([label(), localStorage.getItem('slingMuted')]).toEqual(['Muted: Chill Vibes', '1'])
  press('btnMusicToggle')
  press('btnNextTrack')
  vi.advanceTimersByTime(200)
  press('btnNextTrack')
  // The first track is silent and the next still waits: the label says Muted, but the stored
  // choice stays on.
  expect([label(), localStorage.getItem('slingMuted')]).toEqual(['Muted: Robot Song', '0'])
  // The change takes 420 ms and the first beat 10 more, so both counts begin right after a first
  // beat and can be compared.
  vi.advanceTimersByTime(430)
  expect(label()).toBe('Music: Robot Song')
  const alone = heard(1920)
  // Back and forth again: the same number of voices in a bar.
  press('btnPrevTrack')
  press('btnNextTrack')
  vi.advanceTimersByTime(430)
  expect(heard(1920)).toBe(alone)
  // Pressed during a change, the toggle ends it.
  press('btnNextTrack')
  press('btnMusicToggle')
  // Longer than the 420 ms of a change, so a track that still came would be heard.
  expect(heard(2000)).toBe(0)
  expect(localStorage.getItem('slingMuted')).toBe('1')
  // Music is on after this, and the press in afterEach ends it.
  press('btnMusicToggle')
})
