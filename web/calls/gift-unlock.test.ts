/*
 * Checks the gift window that comes before a call: what it offers, what it pays, and when
 * `call-gift-sent` lets the call follow. Behind `fetch` stands `answer`, which is looked up at
 * each request, so a test changes the backend midway by assigning another one. The connection is
 * read in the same way, and toasts are gathered in a list.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { tellSessionEnded } from '#core/page/session-end.ts'
import '#web/http/api.ts'
import { showGiftUnlockModal } from './gift-unlock.ts'

// Nobody here presses twice.
vi.mock('#core/page/deaf-at-first.ts', () => ({ deafAtFirst() {}, UNSEEN: 0 }))

let toasts: string[]
let connection: { connected: boolean } | null
let answer: (path: string) => Response | Promise<Response>
const byId = (id: string) => document.getElementById(id)
/**
 * A timer fires after the promise steps that are already waiting, so stubbed answers have been
 * dealt with by then.
 */
const settle = () => new Promise(done => setTimeout(done))
const ben = { userId: 2, profileSecureId: 'ben', nickname: 'Ben', profileImage: '' }
const open = (call_gift_min_cents?: number, callee = ben) =>
  showGiftUnlockModal({ reason: 'gift_required', call_gift_min_cents }, callee, 'audio')

beforeEach(() => {
  // Nothing is known of the shop.
  tellSessionEnded()
  document.body.innerHTML = ''
  toasts = []
  connection = { connected: true }
  vi.stubGlobal('GlobalSocketManager', { getSocket: () => connection })
  answer = path =>
    Response.json(
      path.endsWith('catalog') ? { items: [{ id: 7, price_cents: 1000 }] } : { balance_formatted: '$3.00' },
    )
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  vi.stubGlobal(
    'fetch',
    vi.fn(async (address: string) => answer(address)),
  )
})

// The minimum is shown in whole dollars, rounded up: 1050 cents give $11, which leaves $25 and
// $50. Above all amounts, as with $100, the largest is still offered.
it.each([
  [undefined, 'minimum: $10', '$10 $25 $50'],
  [700, 'minimum: $7', '$10 $25 $50'],
  [1050, 'minimum: $11', '$25 $50'],
  [10_000, 'minimum: $100', '$50'],
])('offers what reaches a minimum of %s cents', (cents, minimum, offered) => {
  // Opened twice on purpose: tiers are looked up in the whole document, so a first window left
  // standing would list its amounts too.
  open()
  open(cents)
  const tiers = [...document.querySelectorAll('.cgm-tier')].map(tier =>
    tier.textContent!.replace(/^[^$]+/, ''),
  )
  expect([document.querySelector('.minimum')!.textContent, tiers.join(' ')]).toEqual([minimum, offered])
})

it('sends the gift to whoever was called, and then tells so', async () => {
  const sent = vi.fn()
  addEventListener('call-gift-sent', ({ detail }) => sent(detail), { once: true })
  const shop = answer
  // The catalog fails at first, so there is no item to send and the press ends in a toast.
  answer = path => (path.endsWith('catalog') ? Response.json({}, { status: 500 }) : shop(path))
  open()
  await settle()
  answer = shop
  byId('cgm-ct')!.click()
  expect(toasts).toEqual(['Gift item unavailable. Please try again.'])
  await settle()
  expect(byId('cgm-wb')!.textContent).toBe('Balance: $3.00')

  // The refusal's own `detail` is what the person reads, and the window stays for another try.
  answer = path =>
    path.endsWith('send') ? Response.json({ detail: 'Too poor' }, { status: 402 }) : shop(path)
  byId('cgm-ct')!.click()
  await settle()
  expect(toasts.slice(1)).toEqual(['Too poor'])

  answer = () => Response.json({})
  byId('cgm-ct')!.click()
  await settle()
  // The refused gift went to the same address, so the last request is the one that counts.
  const [, request] = vi.mocked(fetch).mock.calls.findLast(([address]) => String(address).endsWith('send'))!
  expect(JSON.parse(String(request!.body))).toMatchObject({
    receiver_profile_secure_id: 'ben',
    item_id: 7,
    message: '',
  })
  // Of three presses only the paid one is told, with the callee and the kind of call.
  expect(sent.mock.calls).toEqual([[{ callType: 'audio', callee: ben }]])
  expect(byId('call-gift-unlock-modal')).toBeNull()
})

it('calls nobody who was given up while the gift was on its way', async () => {
  const sent = vi.fn()
  addEventListener('call-gift-sent', sent, { once: true })
  open()
  await settle()
  answer = () => Response.json({})
  expect(byId('cgm-ct')!.textContent).toBe('Send Gift & Call · $10.00')
  byId('cgm-ct')!.click()
  // Another person's window opens before the answer for Ben is in. His gift is paid, so a toast
  // says so, but no call starts and the new window stays.
  open(5000, { ...ben, profileSecureId: 'cleo' })
  await settle()
  expect(toasts).toEqual(['Your gift was sent. You can call Ben now.'])
  expect(sent).not.toHaveBeenCalled()
  expect(byId('call-gift-unlock-modal')).not.toBeNull()
})

it('pays only when the call can follow', async () => {
  open()
  await settle()
  // The loop assigns the shared variable itself: first there is no socket, then one that isn't
  // connected. Neither press may reach the payment.
  for (connection of [null, { connected: false }]) byId('cgm-ct')!.click()
  await settle()
  expect(toasts).toEqual(Array(2).fill('Not connected. Please wait…'))
  expect(vi.mocked(fetch).mock.calls.filter(([address]) => String(address).endsWith('send'))).toEqual([])
})

it('a gift whose answer got lost is found in the wallet, not paid again', async () => {
  const sent = vi.fn()
  addEventListener('call-gift-sent', sent, { once: true })
  // The wallet starts at $30. Sending takes $10 and then fails like a broken network, so only the
  // lower balance shows that the gift went through.
  let cents = 3000
  answer = path => {
    // Here the catalog is a bare list, while the other tests wrap it in `items`.
    if (path.endsWith('catalog')) return Response.json([{ id: 7, price_cents: 1000 }])
    if (path.endsWith('wallet')) return Response.json({ balance_cents: cents, points_balance: 0 })
    cents -= 1000
    return Promise.reject(new TypeError('Failed to fetch'))
  }
  open()
  await settle()
  byId('cgm-ct')!.click()
  await vi.waitFor(() => expect(sent).toHaveBeenCalledOnce())
  // 2000 cents left means one payment; a second would have left 1000.
  expect([cents, toasts, byId('call-gift-unlock-modal')]).toEqual([2000, [], null])
})
