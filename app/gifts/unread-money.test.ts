/*
 * Mounts the gift screens while every API request is rejected and checks that they report the
 * failure, instead of showing a zero balance or an empty list. The first test then lets some
 * requests succeed, presses Retry on the same mounted screen and expects the real content in place
 * of the error.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { router } from '../boot/router.ts'
import GiftHistoryView from './history/GiftHistoryView.vue'
import GiftsView from './shop/GiftsView.vue'

const wallet = { balance_cents: 4250, balance_formatted: '$42.50', points_balance: 0 }
const gift = { gift_transaction_id: 1, item_name: 'Rose', item_emoji: '🌹', other_nickname: 'Ben' }

it.each([
  ['balance', GiftsView, '$0.00', '$42.50'],
  ['gifts', GiftHistoryView, 'No received gifts yet', 'Rose'],
])('says that the %s could not be read, not that there is nothing', async (what, view, wrong, right) => {
  vi.stubGlobal('ToastUtils', { show() {} })
  const get = vi.fn().mockRejectedValue(new Error('No network'))
  vi.stubGlobal('ApiUtils', { get })
  const screen = mount(view, { global: { plugins: [router] } })
  await flushPromises()
  expect(screen.text()).toContain(`Couldn't load your ${what}`)
  expect(screen.text()).not.toContain(wrong)

  get.mockImplementation(async (path: string) => {
    // A wallet path that also names `transactions` falls through to the error below, so the
    // balance has to appear even though the activity still can't be read.
    if (path.includes('wallet') && !path.includes('transactions')) return wallet
    if (path.includes('history')) return { received: [gift], sent: [] }
    throw new Error('No network')
  })
  await screen
    .findAll('button')
    .find(button => button.text() === 'Retry')!
    .trigger('click')
  await flushPromises()
  expect(screen.text()).toContain(right)
})

it('says the same of the activity in the wallet', async () => {
  vi.stubGlobal('ToastUtils', { show() {} })
  vi.stubGlobal('ApiUtils', { get: vi.fn().mockRejectedValue(new Error('No network')) })
  const screen = mount(GiftHistoryView, { global: { plugins: [router] } })
  // The activity is reached through the last tab, so the click comes before the wait for its
  // request to fail.
  await screen.findAll('[role=tab]').at(-1)!.trigger('click')
  await flushPromises()
  expect(screen.text()).toContain('Your activity could not be loaded.')
})
