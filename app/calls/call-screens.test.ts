/*
 * Tests what the call screens show: texts, the resting place of the small tile and the sheet for
 * gifts. The first two are plain functions checked with tables. The gift tests mount a component
 * around the composable and replace the backend and toasts with mocks, while the variable balance
 * plays the wallet. A test changes that variable or the call's state and then looks at the sheet,
 * the toasts and the callback for a sent gift.
 */
import { mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { durationText, trustLine } from './call-texts.ts'
import { entriesOf, priceTag } from './gift-entries.ts'
import { lastPlace, restingPlace, storedPlace, storePlace } from './tile-place.ts'
import { type CallGifts, useCallGifts } from './useCallGifts.ts'

/**
 * Mock factories are lifted above the imports, so the object they return has to be hoisted with
 * them. Its refs are put in before each gift test.
 */
const call = vi.hoisted(() => ({}) as { callState: { value: string }; peerSecureId: { value: string } })
vi.mock('./useCall.ts', () => ({ useCall: () => call }))

// Minutes aren't turned into hours: 4503 seconds are 75 times 60 plus 3.
it.each([
  [9, '00:09'],
  [247, '04:07'],
  [4503, '75:03'],
])('%i seconds read %s', (seconds, text) => expect(durationText(seconds)).toBe(text))

// The rows show the precedence: identity comes before liveness, and both before the tier. An empty
// tier gets the neutral line.
it.each([
  [true, true, 'trusted', 'Identity verified'],
  [false, true, 'new', 'Liveness verified'],
  [false, false, 'new', 'New account'],
  [false, false, 'at_risk', 'At risk trust'],
  [false, false, '', 'Secure in-app call'],
] as const)(
  'a caller with identity %s, liveness %s and tier "%s" is shown as "%s"',
  (id, live, tier, text) => {
    const caller = {
      caller_is_verified_identity: id,
      caller_liveness_verified: live,
      caller_trust_tier: tier,
    }
    expect(trustLine(caller).text).toBe(text)
  },
)

describe('tile', () => {
  // The farthest corner the tile may take on a screen 390 wide and 844 high.
  const phone = lastPlace(390, 844)

  // Near a side the tile snaps to it: x 20 goes to 0, but 30 stays. The last row snaps to the
  // right and is pulled up from 900 to the lowest place allowed.
  it.each([
    [
      { x: 20, y: 300 },
      { x: 0, y: 300 },
    ],
    [
      { x: 30, y: 0 },
      { x: 30, y: 0 },
    ],
    [{ x: phone.x - 20, y: 900 }, phone],
  ])('dropped at %j it rests at %j', (dropped, rests) => expect(restingPlace(dropped, phone)).toEqual(rests))

  it('comes back to a stored place only where that is on the screen', () => {
    storePlace({ x: 150, y: 600 })
    expect(storedPlace(phone)).toEqual({ x: 150, y: 600 })
    // On the turned screen, only 390 high, a y of 600 would be out of sight.
    expect(storedPlace(lastPlace(844, 390))).toBeUndefined()
    // A coordinate of the wrong type, a null and broken JSON must all read as no place.
    for (const rubbish of ['{"x":"1","y":2}', 'null', '{']) {
      localStorage.setItem('pip:position', rubbish)
      expect(storedPlace(phone)).toBeUndefined()
    }
  })
})

describe('gifts', () => {
  const item = (id: number, price_cents: number) => ({ id, price_cents, emoji: '🌹', name: `Gift ${id}` })
  const get = vi.fn()
  const post = vi.fn()
  const toast = vi.fn()
  const sent = vi.fn()
  let balance: number

  async function openSheet(): Promise<CallGifts> {
    let gifts!: CallGifts
    const setup = () => {
      gifts = useCallGifts(sent)
    }
    // The composable runs in a component's setup, as its watchers and lifecycle need.
    mount({ setup, template: '<i />' })
    await gifts.open()
    return gifts
  }
  beforeEach(() => {
    // This also removes the mocks' implementations, so those the tests rely on are set again
    // below.
    vi.resetAllMocks()
    balance = 1000
    call.callState = ref('connected')
    call.peerSecureId = ref('ben')
    vi.stubGlobal('ApiUtils', { get, post })
    vi.stubGlobal('ToastUtils', { show: toast })
    // Any path that doesn't end in "catalog" is answered with the balance as it is at that moment,
    // not as it was when the mock was made.
    get.mockImplementation(async path => {
      if (path.endsWith('catalog')) return { items: [item(1, 900), item(2, 0), item(3, 300)] }
      return { balance_cents: balance }
    })
  })

  it('offers the four cheapest, or samples when nothing has a price', () => {
    // Ids run from 1, so the prices 1, 3, 5 and 7 belong to ids 5, 2, 4 and 1. Id 3 costs nothing
    // and is left out, and id 6 is the dearest.
    const catalog = [7, 3, 0, 5, 1, 9].map((cents, id) => item(id + 1, cents))
    expect(entriesOf(catalog).map(({ item_id }) => item_id)).toEqual([5, 2, 4, 1])
    expect(entriesOf([item(1, 0)]).map(({ name }) => name)).toEqual(['Sparkle', 'Crown', 'Diamond', 'Hamper'])
    expect([149, 500].map(priceTag)).toEqual(['$1.49', '$5'])
  })

  const timeout = Object.assign(new Error('Request timed out'), { isTimeout: true })
  const refusal = (status: number, detail: string) => Object.assign(new Error(detail), { status, detail })
  // The columns are the error, the balance left, whether the callback runs, the toasts and whether
  // the sheet stays open. In the first row 1000 falls to 700, just the price of gift 3, which
  // shows that it was paid despite the timeout.
  it.each([
    ['its answer got lost after it was paid', timeout, 700, true, [], false],
    ['the coins are gone', refusal(400, 'insufficient balance: add coins'), 100, false, [], true],
    ['it is refused', refusal(404, 'This gift is gone.'), 1000, false, ['This gift is gone.'], true],
  ])('when %s, the sheet follows', async (_, error, left, celebrated, said, staysOpen) => {
    const gifts = await openSheet()
    // The balance changes before the error is thrown, so the next read of the wallet already sees
    // it.
    post.mockImplementation(() => {
      balance = left
      throw error
    })
    await gifts.send()
    expect(sent).toHaveBeenCalledTimes(celebrated ? 1 : 0)
    expect(toast.mock.calls.map(([text]) => text)).toEqual(said)
    expect([gifts.isOpen, gifts.sending, gifts.balance]).toEqual([staysOpen, false, left])
  })

  it('can be sent in the next call, whatever became of the one before', async () => {
    const gifts = await openSheet()
    let answer = () => {}
    // Holds the first answer back until the test calls answer(), which lets a second call begin in
    // between.
    post.mockImplementationOnce(() => new Promise<void>(resolve => (answer = resolve)))
    const first = gifts.send()
    call.callState.value = 'idle'
    // Gives the watcher on the call's state time to close and empty the sheet.
    await nextTick()
    expect([gifts.isOpen, gifts.sending, gifts.entries.length]).toEqual([false, false, 0])
    call.callState.value = 'connected'
    await gifts.open()
    // The answer now arrives in the second call. It must neither close that call's sheet nor run
    // the callback there.
    answer()
    await first
    expect([gifts.isOpen, sent.mock.calls.length]).toEqual([true, 0])
    // Whoever paid reads so, though there is nothing left to celebrate in.
    expect(toast.mock.lastCall![0]).toBe('🌹 Gift 3 sent!')
    // The held answer was for one request only. This one gets undefined at once, which counts as
    // sent.
    await gifts.send()
    expect([gifts.isOpen, sent.mock.calls.length]).toEqual([false, 1])
  })
})
