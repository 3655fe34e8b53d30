/*
 * Tests the layer for a received gift and the rain for gifts nearby through what stands in the
 * document. Time is faked, so the tests step to the exact millisecond at which something closes.
 * Each test imports its script itself, after the modules were reset, and so starts with a new
 * overlay or listener.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import type { GlobalSocketManagerModule } from '#core/globals/realtime.ts'

const all = (query: string) => [...document.querySelectorAll<HTMLElement>(query)]
const text = (query: string) => all(query).map(({ textContent }) => textContent)

beforeEach(() => {
  vi.useFakeTimers()
  // Without this, a second import would return the module already run, with the overlay and timers
  // of the test before.
  vi.resetModules()
  document.body.innerHTML = ''
})

/**
 * The note holds markup on purpose: it has to appear letter for letter, not as bold text.
 */
const rose = { item_emoji: '🌹', item_name: 'Rose', amount_cents: 1250, note: 'For <b>you</b>' }

it('shows a gift, and one that was opened before without a shower', async () => {
  await import('./gift-reveal.ts')
  const overlay = window.GiftRevealOverlay!
  overlay.show({ giftData: rose, senderName: 'Maya' })
  expect(text('.gift-reveal .from, .gift-reveal h2, .gift-reveal .note, .gift-reveal .price')).toEqual([
    '💝 Maya sent you a gift!',
    'Rose',
    '“For <b>you</b>”',
    '$12.50',
  ])
  expect(all('.particles > *')).toHaveLength(20)
  // Shown over the open one, with nothing known about the gift: each part has to fall back or be
  // emptied, not keep the rose's.
  overlay.show({ giftData: {}, isReplay: true })
  expect(text('.gift-reveal .gift, .gift-reveal .from, .gift-reveal h2, .gift-reveal .price')).toEqual([
    '🎁',
    'Gift from Someone',
    'Gift',
    '',
  ])
  expect(all('.particles > *, .note:not([hidden])')).toEqual([])
})

it('closes by itself, on Escape and beside the card; its answers leave that to whoever opened it', async () => {
  await import('./gift-reveal.ts')
  const overlay = window.GiftRevealOverlay!
  const onThanks = vi.fn()
  // A layer that is fading counts as closed.
  const isOpen = () => all('.gift-reveal:not([hidden], .hiding)').length > 0
  const show = () => overlay.show({ giftData: rose, onThanks })
  show()
  vi.advanceTimersByTime(5000)
  show()
  // This is 12,999 ms after the first call but 7,999 after the second, so the layer is open only
  // if the second call restarted the count.
  vi.advanceTimersByTime(7999)
  all('.gift-reveal .button')[1]!.click()
  // A click on the card itself must not count as one beside it.
  all('.gift-reveal .card')[0]!.click()
  expect([isOpen(), onThanks.mock.calls.length]).toEqual([true, 1])
  vi.advanceTimersByTime(1)
  expect(isOpen()).toBe(false)

  // One that comes while the last one fades stays, with its answers.
  vi.advanceTimersByTime(300)
  show()
  // The fade had 100 ms left when the new gift came. Had its timer run on, the layer would be
  // hidden and the answer gone by now.
  vi.advanceTimersByTime(1000)
  all('.gift-reveal .button')[1]!.click()
  expect([isOpen(), onThanks.mock.calls.length]).toEqual([true, 2])
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  expect(isOpen()).toBe(false)

  // A page that was swapped in has taken the layer away.
  document.body.innerHTML = ''
  show()
  all('.gift-reveal')[0]!.click()
  expect(isOpen()).toBe(false)
})

test('a gift nearby makes it rain for four seconds; others meanwhile are dropped', async () => {
  const heard: ((gift: unknown) => void)[] = []
  const socket = { on: (_: string, listener: (gift: unknown) => void) => heard.push(listener) }
  vi.stubGlobal('GlobalSocketManager', {
    readyPromise: Promise.resolve(socket),
  } as unknown as GlobalSocketManagerModule)
  await import('./gift-cascade.ts')
  // Lets the resolved `readyPromise` be followed up, so that the listener is there before it is
  // used.
  await vi.advanceTimersByTimeAsync(0)
  const [tell] = heard
  tell!({ item_emoji: '💎', message: 'A diamond' })
  vi.advanceTimersByTime(1000)
  tell!({ item_emoji: '👑', message: 'A crown' })
  expect(text('#gift-cascade .banner')).toEqual(['💎A diamond'])
  expect(all('#gift-cascade .rain > *')).toHaveLength(12)
  // With the second before, this makes the four; the crown hasn't prolonged them.
  vi.advanceTimersByTime(3000)
  expect(all('#gift-cascade')).toEqual([])
  tell!(undefined)
  expect(text('#gift-cascade .banner')).toEqual(['🎁A spectacular gift was just sent nearby!'])
})
