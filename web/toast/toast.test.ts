/*
 * Drives the notices through `window.ToastUtils`, which the import of `./toast.ts` sets, and reads
 * the outcome from the cards in the page. The clock is a fake one, so a wait ends at an exact
 * millisecond. Queue and shown notices live in that module and outlast a test, hence the clearing
 * before the next one. Sums such as 5000 + 350 + 200 are a notice's time, the longest exit and the
 * pause before its successor.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import './toast.ts'

const toasts = window.ToastUtils!
const cards = () => [...document.querySelectorAll<HTMLElement>('.lu-toast')]
const messages = () => cards().map(card => card.querySelector('.lu-toast-message')!.textContent)
const mouse = (type: string) => cards()[0]!.dispatchEvent(new PointerEvent(type, { pointerType: 'mouse' }))

beforeEach(() => {
  vi.useFakeTimers()
  toasts.clear()
  document.body.replaceChildren()
})

test('five notices wait behind the one on screen, the sixth is dropped', () => {
  // Notice 0 goes on screen at once, 1 to 5 fill the queue, and 6 finds it full.
  for (let i = 0; i < 7; i++) toasts.show(`${i}`, 'info', 1000)
  const seen = []
  for (; messages().length; vi.advanceTimersByTime(1000 + 350 + 200)) seen.push(...messages())
  expect(seen).toEqual(['0', '1', '2', '3', '4', '5'])
})

test('a notice that shows or waits already is not repeated, unless its type differs', () => {
  // The second error renews the first, the second success finds its like waiting. A missing type
  // counts as info, and so do the two unknown ones, which are then repeats of it. `toString` is a
  // name that plain objects inherit, so a bare lookup would find it.
  for (const type of ['error', 'error', 'success', 'success', undefined, 'danger', 'toString'])
    toasts.show('Saved', type as 'info', 100)
  const seen = []
  for (; cards().length; vi.advanceTimersByTime(650)) seen.push(cards()[0]!.dataset.type)
  expect(seen).toEqual(['error', 'success', 'info'])
})

test('what goes wrong again is said again, also while the first notice leaves', () => {
  toasts.show('Failed')
  vi.advanceTimersByTime(4900)
  toasts.show('Failed')
  // Renewed at 4900, the notice has its full 5000 ms again from there.
  vi.advanceTimersByTime(4999)
  expect(cards()[0]!.className).toBe('lu-toast')
  vi.advanceTimersByTime(1)
  expect(cards()[0]!.className).toContain('lu-toast-out')
  // A leaving notice can no longer be renewed, so this one queues and gets a card of its own.
  toasts.show('Failed')
  vi.advanceTimersByTime(350 + 200)
  expect(cards().map(card => card.className)).toEqual(['lu-toast'])
})

test('what went well at the second try is not told as failed any longer than that can be read', () => {
  toasts.show('Not sent', 'error')
  vi.advanceTimersByTime(2000)
  toasts.show('Sent', 'success')
  // An error may be read for 3000 ms once good news waits: 2000 are over, 1000 remain.
  vi.advanceTimersByTime(999)
  expect(cards()[0]!.className).toBe('lu-toast')
  vi.advanceTimersByTime(1 + 350 + 200)
  expect(messages()).toEqual(['Sent'])
  toasts.show('Not sent', 'error')
  // This time the error has been up for 4000 ms, more than the 3000, so it leaves without further
  // delay.
  vi.advanceTimersByTime(5000 + 350 + 200 + 4000)
  toasts.show('Sent', 'success')
  vi.advanceTimersByTime(350 + 200)
  expect(messages()).toEqual(['Sent'])
})

test('the next notice follows 200 ms after the last one has gone, also where no animation ever ends', () => {
  toasts.show('first')
  toasts.show('second')
  // No `animationend` comes here, so the card goes by the 350 ms timer.
  vi.advanceTimersByTime(5000 + 349)
  expect(messages()).toEqual(['first'])
  vi.advanceTimersByTime(1)
  expect(messages()).toEqual([])
  vi.advanceTimersByTime(199)
  expect(messages()).toEqual([])
  vi.advanceTimersByTime(1)
  expect(messages()).toEqual(['second'])
})

test("the end of the progress bar's animation does not end the exit", () => {
  toasts.show('first')
  cards()[0]!.querySelector('button')!.click()
  // It bubbles, so the bar's event reaches the card's listener too, which must tell them apart by
  // target.
  const ends = () => new Event('animationend', { bubbles: true })
  cards()[0]!.querySelector('.lu-toast-progress')!.dispatchEvent(ends())
  expect(cards()).toHaveLength(1)
  cards()[0]!.dispatchEvent(ends())
  expect(cards()).toHaveLength(0)
})

test.each([
  [3000, 3000],
  [300, 500],
])('a mouse on a notice with %i ms left leaves it %i ms', (left, afterwards) => {
  toasts.show('wait', 'info', 4000)
  // With 300 ms left, the hover raises the rest to the minimum of 500; 3000 stays as it is.
  vi.advanceTimersByTime(4000 - left)
  mouse('pointermove')
  vi.advanceTimersByTime(60_000)
  mouse('pointerleave')
  vi.advanceTimersByTime(afterwards - 1)
  expect(cards()[0]!.className).toBe('lu-toast')
  vi.advanceTimersByTime(1)
  expect(cards()[0]!.className).toContain('lu-toast-out')
})

// The card must pass 80 px, so 80 itself is too little. At 100 across and 90 down, 100 is less
// than 1.5 × 90 = 135, and no swipe begins.
test.each([
  ['far to the right', 81, 0, true],
  ['not far enough', 80, 0, false],
  ['mostly down', 100, 90, false],
])('a swipe %s', (_, x, y, leaves) => {
  toasts.show('swipe me')
  const card = cards()[0]!
  const touch = (type: string, clientX: number, clientY: number) =>
    card.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientX, clientY }] }))
  touch('touchstart', 10, 10)
  touch('touchmove', 10 + x, 10 + y)
  // Where the finger lifts does not matter: the distance of the last move decides.
  touch('touchend', 0, 0)
  expect(card.classList.contains('lu-toast-out')).toBe(leaves)
  if (!leaves) expect(card.style.opacity).toBe('')
})

test('a second finger puts a card in the middle of a swipe back into its place', () => {
  toasts.show('swipe me')
  const card = cards()[0]!
  for (const [type, clientX] of Object.entries({ touchstart: 0, touchmove: 60 }))
    card.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientX, clientY: 0 }] }))
  expect(card.style.translate).toBe('60px')
  // The new touch puts the card back and resets the distance, so the `touchend` after it dismisses
  // nothing.
  card.dispatchEvent(Object.assign(new Event('touchstart'), { touches: [{ clientX: 60, clientY: 0 }, {}] }))
  card.dispatchEvent(Object.assign(new Event('touchend'), { touches: [{}] }))
  expect(card.style.translate).toBe('')
})

test('an instant notice takes the place of everything at once', () => {
  toasts.show('on screen')
  toasts.show('waiting')
  toasts.showOnce('Dark theme')
  expect(messages()).toEqual(['Dark theme'])
  vi.advanceTimersByTime(2000 + 350)
  expect(messages()).toEqual([])
  // The queue was emptied as well, so `waiting` does not turn up later.
  vi.advanceTimersByTime(10_000)
  expect(messages()).toEqual([])
})

test('on an iPhone, a notice is also said inside the dialog on top, for as long as it shows', () => {
  const said = () =>
    [...document.querySelectorAll('[aria-modal] [role=alert]')].map(alert => alert.textContent)
  // Nothing here has the focus, so the last dialog that is not inert counts as the top one.
  document.body.innerHTML =
    '<p aria-modal="true"></p><p aria-modal="true" id="top"></p><p aria-modal="true" inert></p>'
  toasts.showOnce('Refused', 'error')
  expect(said()).toEqual([])
  vi.spyOn(navigator, 'platform', 'get').mockReturnValue('iPhone')
  toasts.showOnce('Refused again', 'error', 1000)
  expect(said()).toEqual(['Refused again'])
  expect(document.getElementById('top')!.textContent).toBe('Refused again')
  vi.advanceTimersByTime(1000 + 350)
  expect(said()).toEqual([])
  toasts.showOnce('Once more')
  toasts.clear()
  expect(said()).toEqual([])
  // The lock covers what lies in the page, notices too.
  document.getElementById('lu-toast-container')!.toggleAttribute('inert', true)
  // `showOnce` empties the stack but leaves the element, and with it `inert`, in place.
  toasts.showOnce('Secret')
  expect(said()).toEqual([])
  vi.restoreAllMocks()
})

test('an older stack element is taken over, and a lost one is made anew', () => {
  document.body.innerHTML = '<div id="toast-container"></div><p></p>'
  toasts.show('<b>1 & 2</b>', 'error')
  const stack = document.body.firstElementChild!
  expect([stack.id, stack.getAttribute('aria-live')]).toEqual(['lu-toast-container', 'polite'])
  expect(messages()).toEqual(['<b>1 & 2</b>'])
  toasts.show('after the swap')
  // The shown card is lost with its stack, yet its timers run on and bring up the next notice.
  document.body.replaceChildren()
  vi.advanceTimersByTime(5000 + 350 + 200)
  expect(messages()).toEqual(['after the swap'])
})
