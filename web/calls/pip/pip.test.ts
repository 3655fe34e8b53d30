/*
 * Tests the bubble through `window.VideoCallPip`, which the import of the module sets, and
 * `qualityOf` directly. Window size, box size, timers and fetch are faked, so places can be
 * reckoned in whole pixels. The module is loaded once, so its bubble outlives a case and cases
 * have to leave it as the next one expects it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { qualityOf } from './quality.ts'
import './video-call-pip.ts'

const byId = (id: string) => document.getElementById(id)
const place = () => (byId('video-call-pip')!.style.transform.match(/-?[\d.]+(?=px)/g) ?? []).map(Number)
const pip = window.VideoCallPip!
let answer: () => Promise<Response>

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(window, { innerWidth: 1280, innerHeight: 800 })
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  // Nor does it load the sheet.
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  // The faked box follows the transform, so a measurement after a drag yields the dragged place.
  // In a window of 1280 by 800, a box of 320 by 180 fits the lower right corner at 960, 620.
  const size = () => {
    const [left = 0, top = 0] = place()
    return { left, top, width: 320, height: 180 } as DOMRect
  }
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(size)
  answer = async () => new Response('', { status: 404 })
  // Looks `answer` up at every fetch, so that a case can swap it later on.
  vi.stubGlobal('fetch', () => answer())
})
afterEach(() => {
  pip.hide()
  localStorage.clear()
  vi.useRealTimers()
})

function drag(by: number, release = 'pointerup') {
  const point = (type: string, clientX: number) =>
    new PointerEvent(type, { clientX, clientY: 0, bubbles: true })
  byId('video-call-pip')!.dispatchEvent(point('pointerdown', 0))
  window.dispatchEvent(point('pointermove', by))
  if (release) window.dispatchEvent(point(release, by))
}

// From 960, a drag by -23 ends at 937, near enough to the edge to go back to 960; by -30 it stays
// at 930. By -940 it ends at 20 and goes to 0. The last column tells whether a press right after
// the drag still counts.
it.each([
  [-5, [955, 620], true],
  [-23, [960, 620], false],
  [-30, [930, 620], false],
  [-940, [0, 620], false],
])('comes to rest after a drag by %i pixels, which is no tap', async (by, rest, isTap) => {
  const onEnd = vi.fn()
  await pip.show({ onEnd })
  expect(place()).toEqual([960, 620])
  drag(by)
  expect(place()).toEqual(rest)
  expect(JSON.parse(localStorage.getItem('pip:position')!)).toEqual({ x: rest[0], y: rest[1] })
  byId('pip-end-btn')!.click()
  expect(onEnd).toHaveBeenCalledTimes(isTap ? 1 : 0)
  vi.advanceTimersByTime(100)
  byId('pip-end-btn')!.click()
  expect(onEnd).toHaveBeenCalledTimes(isTap ? 2 : 1)
  localStorage.setItem('pip:position', '{"x":960,"y":620}')
  await pip.show()
})

it('shows the newest of several calls, and none that was hidden meanwhile', async () => {
  await pip.show({ callType: 'audio', peerAvatar: '/a.jpg' })
  // The video call has to wait for its fetch while the audio bubble is there already, so the older
  // call comes back last and must give way.
  const shows = [pip.show({ callType: 'video' }), pip.show({ callType: 'audio', peerName: 'Ben' })]
  await Promise.all(shows)
  expect([byId('pip-audio-name')!.textContent, byId('pip-audio-avatar')!.textContent]).toEqual([
    'Ben',
    'person',
  ])
  pip.hide()
  // A site without the page may answer with another one.
  answer = async () => new Response('<!doctype html><html><p id="video-call-pip">')
  const late = pip.show()
  pip.hide()
  await late
  expect(byId('video-call-pip')!.style.display).toBe('none')
  await pip.show()
  expect(byId('remote-video-pip')).not.toBeNull()
})

it.each([
  [100, 1, 'good'],
  [undefined, 0, 'fair'],
  [300, 3, 'fair'],
  [450, 0, 'poor'],
  [100, 6, 'poor'],
])('rates a way of %s ms with %i percent lost as it is', (roundTrip, lost, quality) => {
  // Stats give seconds, hence the division; an unknown time stays undefined. Lost and received add
  // up to 100, so the count lost is also the percentage.
  const pair = {
    type: 'candidate-pair',
    state: 'succeeded',
    currentRoundTripTime: roundTrip && roundTrip / 1000,
  }
  expect(qualityOf([pair, { type: 'inbound-rtp', packetsLost: lost, packetsReceived: 100 - lost }])).toBe(
    quality,
  )
})
