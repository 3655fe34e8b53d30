/*
 * Mounts the gift picker against a faked ApiUtils and ToastUtils and checks what can be given, at
 * what cost, and what is sent. A test opens the picker by turning `visible` from false to true,
 * then presses buttons by their text. The replies sit in a shared table that a test may change
 * between two steps, to play a failed read or a gift that went elsewhere.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { UNSEEN } from '#core/page/deaf-at-first.ts'
import { tellSessionEnded } from '#core/page/session-end.ts'
import FlowerPicker from './FlowerPicker.vue'

const crown = { id: 14, name: 'Crown', emoji: '👑', price_cents: 5000 }
const rose = { id: 2, name: 'Rose', emoji: '🌹', price_cents: 250 }
/**
 * Keyed by the last part of the path, so a path ending in /wallet gets `wallet`. An entry that is
 * undefined makes the read fail with status 500.
 */
let replies: Record<string, unknown>
const post = vi.fn()
const said: string[] = []

beforeEach(() => {
  // Only setTimeout stands still. `press` moves it on by UNSEEN before it clicks.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  tellSessionEnded()
  said.length = 0
  replies = {
    catalog: [crown, rose],
    wallet: { balance_cents: 100, points_balance: 0, balance_formatted: '$1.00' },
    inventory: [{ item_id: 14, quantity: 1 }],
  }
  vi.stubGlobal('ApiUtils', {
    get: async (path: string) => {
      const reply = replies[path.split('/').at(-1)!]
      if (!reply) throw { status: 500 }
      return reply
    },
    post,
  })
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
  post.mockReset().mockResolvedValue({ item_emoji: '👑' })
})
afterEach(() => {
  vi.useRealTimers()
  // The sheet is looked up in the whole document, so one left behind would be found first by the
  // next test.
  document.body.innerHTML = ''
})

const sheet = () => document.querySelector('.bottom-sheet')!
const control = (name: string) =>
  [...sheet().querySelectorAll('button')].find(button => button.textContent.includes(name))!
async function press(name: string) {
  // What pays takes no tap as soon as it appears.
  vi.advanceTimersByTime(UNSEEN)
  control(name).click()
  await flushPromises()
}
async function open() {
  const picker = mount(FlowerPicker, { props: { visible: false, recipientSecureId: 'ben' } })
  await picker.setProps({ visible: true })
  await flushPromises()
  return picker
}

it('gives what is kept for free, whatever it costs, and sells what the coins reach', async () => {
  const picker = await open()
  expect(sheet().textContent).toContain('to this person')
  await press('Rose')
  // A rose costs 250 cents and the wallet holds 100, so 150 are missing.
  expect(sheet().textContent).toContain('You need $1.50 more for Rose')
  await press('Rose')
  expect(sheet().querySelector('textarea')).toBeNull()

  expect(control('Crown').textContent).toContain('Free')
  await press('Crown')
  // Nothing but spaces counts as no message: the request expected below has none.
  sheet().querySelector('textarea')!.value = '  '
  sheet().querySelector('textarea')!.dispatchEvent(new Event('input'))
  await press('Send Crown')
  const gift = { receiver_profile_secure_id: 'ben', item_id: 14, client_id: expect.any(String) }
  // The crown costs 5000 cents against 100 in the wallet, yet it goes, because one is kept. It
  // leaves by the inventory's address, not as a purchase.
  expect(post.mock.calls).toEqual([['/api/gifts/send-from-inventory', gift, { now: true }]])
  expect(said).toEqual(['👑 Crown sent!'])
  expect(picker.emitted('sent')).toEqual([
    [{ receiver: 'ben', item: { ...crown, freeQuantity: 1 }, result: { item_emoji: '👑' } }],
  ])
  expect(picker.emitted('update:visible')).toEqual([[false]])
})

it('offers nothing where one of its lists is missing, and keeps the choice after a refusal', async () => {
  replies.inventory = undefined
  const picker = await open()
  expect(sheet().textContent).toContain('The gifts could not be loaded.')
  // The wallet did answer, but its balance stays hidden as long as the inventory is missing.
  expect(sheet().textContent).not.toContain('$1.00')

  replies.inventory = [{ item_id: 14, quantity: 1 }]
  await picker.setProps({ visible: false })
  await picker.setProps({ visible: true })
  await flushPromises()
  await press('Crown')
  post.mockRejectedValue({ status: 404, detail: 'You have none of these left.' })
  // Emptied before the press, so that whatever reads the inventory after the refusal finds no
  // crown.
  replies.inventory = []
  await press('Send Crown')
  expect([said, picker.emitted('sent')]).toEqual([['You have none of these left.'], undefined])
  expect(control('Crown').getAttribute('aria-pressed')).toBe('true')
  // The last one went on another device: the next costs what it costs.
  expect(sheet().textContent).toMatch(/You need .* more for Crown/)
})
