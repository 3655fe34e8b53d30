/*
 * Runs the gift history's state against a stubbed `ApiUtils`, whose single `get` answers for both
 * the gifts and the wallet. The state is shared by the whole module, so it is put back before each
 * test, together with the replies and the collected toasts.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import type { GiftHistoryEntry } from '#core/records/gifts.ts'
import { formatTime } from './format-time.ts'
import { loadHistory, resetState, start, state, switchToWallet, viewProfile } from './history.ts'

const get = vi.fn()
const said: string[] = []

beforeEach(() => {
  resetState()
  said.length = 0
  // Unless a test says otherwise, each request is answered with an empty list.
  get.mockReset().mockResolvedValue([])
  vi.stubGlobal('ApiUtils', { get })
  vi.stubGlobal('ToastUtils', { show: (text: string) => said.push(text) })
  vi.spyOn(console, 'warn').mockReturnValue()
})

const SECOND = 1000
const HOUR = 3600 * SECOND
test.each([
  [-HOUR, 'just now'],
  [59 * SECOND, 'just now'],
  [60 * SECOND, '1m ago'],
  [HOUR, '1h ago'],
  [24 * HOUR - SECOND, '23h ago'],
  [24 * HOUR, '1d ago'],
  [7 * 24 * HOUR - SECOND, '6d ago'],
  [7 * 24 * HOUR, 'Mar 2'],
])('%i ms ago reads %s', (age, text) => {
  const now = Date.parse('2026-03-09T12:00:00')
  expect(formatTime(new Date(now - age).toISOString(), now)).toBe(text)
})

test('a time that cannot be read is left out', () => {
  expect([formatTime(null), formatTime('soon')]).toEqual(['', ''])
})

// The wallet tab takes two requests, the gifts and then the transactions. `sent` is not a tab that
// the address can open, so the page stays on `received` with one request.
test.each([
  ['?tab=wallet', 'wallet', 2],
  ['?tab=sent', 'received', 1],
])('%s opens on %s', async (search, tab, asked) => {
  vi.stubGlobal('location', { search })
  vi.stubGlobal('ProfileCache', { ensureAuthenticated: async () => ({}) })
  await start()
  expect([state.activeTab, state.loading, get.mock.calls.length]).toEqual([tab, false, asked])
})

it('keeps what it has when a reply fails, and takes half a reply', async () => {
  const rose = { item_name: 'Rose' }
  // Only half of the history comes, and `sent` has to become an empty list.
  get.mockResolvedValueOnce({ received: [rose] })
  await loadHistory()
  get.mockRejectedValue(new Error('down'))
  await loadHistory()
  // The failed second reading leaves the rose where it was.
  expect([state.history, said]).toEqual([{ received: [rose], sent: [] }, ['Failed to load gift history']])
  await switchToWallet()
  expect([said.at(-1), state.walletTxLoading, state.failed.wallet]).toEqual([
    'Failed to load wallet activity',
    false,
    true,
  ])
})

// The first switch finds nothing, so the second asks again and gets one entry; the third has
// something to show and doesn't ask. That makes two requests.
it('asks for the wallet again only while it is empty', async () => {
  await switchToWallet()
  get.mockResolvedValue([{}])
  await switchToWallet()
  await switchToWallet()
  expect(get).toHaveBeenCalledTimes(2)
})

it('opens the profile of whoever is known', () => {
  const open = vi.fn()
  vi.stubGlobal('ProfileModal', { open })
  const entry = { counterparty_name: 'Ben', counterparty_avatar: '/b.jpg' } as GiftHistoryEntry
  // This entry has no profile id, so nothing opens.
  viewProfile(entry)
  viewProfile({ ...entry, counterparty_profile_secure_id: 'ben' })
  expect(open.mock.calls).toEqual([[{ profileSecureId: 'ben', nickname: 'Ben', profileImage: '/b.jpg' }]])
})
