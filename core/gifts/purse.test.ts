/*
 * Drives a `Purse` through payments whose answers are late, lost or refused, and checks what the
 * payer is told and how often something was sent. Fake timers move the clock, and `balance` stands
 * for the money at the service: `send` lowers it where a payment goes through, and `fetchWallet`
 * reads it back. `beforeEach` makes a purse for each test; tests about a new start put others in
 * its place that share one set of books. The `pay` helper lets a minute pass before it gives the
 * outcome.
 */
import { afterEach, beforeEach, expect, it, test, vi } from 'vitest'
import { UNCLEAR } from '../errors/unclear.ts'
import type { GiftWallet } from '../records/gifts.ts'
import { inThisWindow } from './books.ts'
import { Purse } from './purse.ts'

/**
 * The first two leave open whether money was taken, so the wallet is read again and again. After a
 * crash it is read once, and that reading decides.
 */
const timeout = { isTimeout: true }
const lost = new TypeError('Failed to fetch')
const crash = { status: 500, detail: 'Internal Server Error' }

/** Undefined: it can't be read. */
let balance: number | undefined
const fetchWallet = vi.fn<() => Promise<GiftWallet>>()
const told = vi.fn()
const late = vi.fn()
const earlier = vi.fn()
const send = vi.fn()
let purse: Purse

beforeEach(() => {
  vi.useFakeTimers()
  // Drops implementations as well as calls, so it has to come before `fetchWallet` gets its own.
  vi.resetAllMocks()
  balance = 1000
  fetchWallet.mockImplementation(async () => {
    if (balance === undefined) throw lost
    return { balance_cents: balance } as GiftWallet
  })
  purse = new Purse(fetchWallet, told)
  void purse.read()
  // A reading counts as fresh for less than 20 seconds. After exactly that long the first payment
  // has to read the wallet anew.
  vi.advanceTimersByTime(20_000)
})
afterEach(() => {
  vi.useRealTimers()
})
async function pay(name = 'rose', cents = 200, isRepeatable = true) {
  const payment = purse.pay({ name, cents, isRepeatable, send, onDelay: late, onEarlier: earlier })
  // Longer than a whole search: a lost answer is looked for at 0, 1, 3, 7 and 15 seconds, and then
  // given up as unclear.
  await vi.advanceTimersByTimeAsync(60_000)
  return payment
}
const [unclear, refused] = [
  { outcome: 'unclear', error: { isTimeout: true, detail: UNCLEAR } },
  (error: unknown) => ({ outcome: 'refused', error }),
]

// The balances are what successive readings find after the sending, and the last one repeats. With
// 1000, 1000, 800 the payment is found at the third look, after three seconds. The flag at the end
// tells whether `onDelay` was called, which takes a first look that found nothing.
test.each([
  ['a late answer, paid a moment later', timeout, [1000, 1000, 800], { outcome: 'paid' }, true],
  ['a lost answer to what was paid', lost, [800], { outcome: 'paid' }, false],
  ['a lost answer, and never paid', lost, [1000], unclear, true],
  ['a lost answer, and no wallet', lost, [undefined], unclear, true],
  ['a gateway that gave up', { status: 504 }, [1000, 800], { outcome: 'paid' }, true],
  ['a crash before it was paid', crash, [1000], refused(crash), false],
  ['a crash after it was paid', crash, [800], { outcome: 'paid' }, false],
  ['a crash, and no wallet', crash, [undefined], unclear, false],
  ['a refusal', { status: 404 }, [800], refused({ status: 404 }), false],
  ['no network at all', { isOffline: true }, [800], refused({ isOffline: true }), false],
])('%s', async (_, error, balances, payment, isLate) => {
  send.mockImplementation(async () => {
    // Replaced only once the request is sent, so that the reading before it still finds 1000 to
    // compare with.
    fetchWallet.mockImplementation(async () => {
      balance = balances.length > 1 ? balances.shift() : balances[0]
      if (balance === undefined) throw lost
      return { balance_cents: balance } as GiftWallet
    })
    throw error
  })
  expect(await pay()).toEqual(payment)
  expect(late).toHaveBeenCalledTimes(isLate ? 1 : 0)
})

it('knows the new balance after each payment, and after one that was too dear', async () => {
  send.mockImplementation(async () => {
    balance = 800
    return 'sent'
  })
  expect(await pay()).toEqual({ outcome: 'paid', reply: 'sent' })
  expect(told).toHaveBeenLastCalledWith({ balance_cents: 800 })
  const error = { status: 400, detail: 'insufficient balance: add coins' }
  send.mockImplementation(async () => {
    balance = 100
    throw error
  })
  expect(await pay()).toEqual({ outcome: 'short of money', error })
  expect(told).toHaveBeenLastCalledWith({ balance_cents: 100 })
})

it('pays nothing twice after a doubt', async () => {
  send.mockRejectedValue(timeout)
  await pay()
  await pay()
  const ids = send.mock.calls.map(([id]) => id)
  // The second try has to carry the first one's id, by which the service knows it again.
  expect(ids).toEqual([ids[0], ids[0]])
  // Another gift was paid meanwhile: that says nothing about the first one.
  send.mockResolvedValueOnce('sent')
  balance = 700
  await pay('crown', 300)
  await pay()
  expect(send).toHaveBeenCalledTimes(4)
  // Without a wallet nobody can tell whether the rose was paid, so even a repeatable gift isn't
  // sent again: the count stays at four.
  balance = undefined
  expect(await pay()).toEqual(unclear)
  // The service took the money at last.
  balance = 500
  // 500 is 1000 less 300 for the crown and 200 for the rose, so the open rose is settled without
  // another request.
  expect(await pay()).toEqual({ outcome: 'paid' })
  expect(send).toHaveBeenCalledTimes(4)
  // The rose is closed by now, so this is a new purchase and gets an id of its own.
  await pay()
  expect(send.mock.calls.at(-1)).not.toEqual([ids[0]])
})

it('knows after a new start what was on its way', async () => {
  const books = inThisWindow()
  const startAnew = () => {
    // Only the books pass from one purse to the next; running payments and the last reading don't.
    purse = new Purse(fetchWallet, told, books)
  }
  startAnew()
  send.mockRejectedValue(timeout)
  await pay()
  startAnew()
  await pay()
  expect(send.mock.calls[1]).toEqual(send.mock.calls[0])
  startAnew()
  balance = 800
  expect(earlier).not.toHaveBeenCalled()
  expect(await pay()).toEqual({ outcome: 'paid' })
  expect([send.mock.calls.length, await books(({ open }) => open)]).toEqual([2, []])
  expect(earlier).toHaveBeenCalledOnce()
})

it('pays once when the answer came after its payer’s session had ended, and they try again', async () => {
  const books = inThisWindow()
  purse = new Purse(fetchWallet, told, books)
  send.mockImplementation(async () => {
    balance = 800
    // Ends the session while the request is under way. The purse then leaves the payment open in
    // the books, where the next purse finds it.
    purse.end()
  })
  await pay('rose', 200, false)
  purse = new Purse(fetchWallet, told, books)
  expect(await pay('rose', 200, false)).toEqual({ outcome: 'paid' })
  expect([send, earlier].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})

it('tells two of the same price apart when one was paid before the other was sent', async () => {
  const books = inThisWindow()
  const closed = new Purse(fetchWallet, told, books)
  send.mockImplementationOnce(() => {
    balance = 800
    // Never settles: the money is gone, but the rose stays open in the books with 1000 as its
    // balance before.
    return new Promise(() => {})
  })
  void closed.pay({ name: 'rose', cents: 200, send })
  await vi.advanceTimersByTimeAsync(1000)
  purse = new Purse(fetchWallet, told, books)
  send.mockImplementationOnce(async () => {
    balance = 600
    throw lost
  })
  // The tulip starts from 800 and is found paid at 600. The rose started from 1000, and the fall
  // of 400 covers both prices, so it is paid too and not sent again.
  expect([await pay('tulip', 200, false), await pay('rose', 200, false)]).toEqual([
    { outcome: 'paid' },
    { outcome: 'paid' },
  ])
  expect([send, earlier].map(({ mock }) => mock.calls.length)).toEqual([2, 1])
})

it('goes on when the clock was wrong and is put right', async () => {
  const now = Date.now()
  vi.setSystemTime(now + 1e10)
  send.mockRejectedValueOnce(timeout).mockResolvedValue('sent')
  const first = purse.pay({ name: 'roses', cents: 200, send })
  await vi.advanceTimersByTimeAsync(1500)
  // The payment was entered under a clock some 115 days ahead, so its sending now lies in the
  // future.
  vi.setSystemTime(now)
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await first).toEqual(unclear)
  expect(await pay('roses', 200, false)).toEqual(unclear)
  // `begin` asks for strictly more than `SETTLED` since the sending. This millisecond comes on top
  // of the minute that `pay` let pass.
  vi.advanceTimersByTime(1)
  expect(await pay('roses', 200, false)).toEqual({ outcome: 'paid', reply: 'sent' })
})

it('sends again what the service would take twice only when nothing has left the purse, and nothing can any more', async () => {
  send.mockRejectedValueOnce(timeout).mockResolvedValue('sent')
  const roses = { name: 'roses', cents: 200, send }
  const press = async () => {
    const payment = purse.pay(roses)
    await vi.advanceTimersByTimeAsync(20_000)
    return payment
  }
  expect([await press(), await press()]).toEqual([unclear, unclear])
  // Something came in, perhaps more than was paid.
  balance = 1100
  // The two presses took 20 seconds each, so the next one comes 70 seconds after the sending.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await press()).toEqual(unclear)
  expect(send).toHaveBeenCalledTimes(1)
  balance = 1000
  // At 1000 again, the wallet shows that nothing was taken, and enough time has passed: only both
  // together allow another sending.
  expect(await press()).toEqual({ outcome: 'paid', reply: 'sent' })
})

it('sends nothing that nobody could find again, nor anything for whoever has signed out', async () => {
  balance = undefined
  expect(await pay('roses', 200, false)).toMatchObject({
    outcome: 'refused',
    error: { detail: /nothing was sent/ },
  })
  balance = 1000
  const payment = pay()
  // Comes before the wallet has been read, and `begin` looks at the session only after that, right
  // before it would enter the payment.
  purse.end()
  // Forgets the readings told before the sign-out, so that only later ones would count.
  told.mockClear()
  expect(await payment).toMatchObject({ outcome: 'refused' })
  expect([send, told].map(({ mock }) => mock.calls)).toEqual([[], []])
})

it('pays once for whoever asks again before the answer', async () => {
  send.mockRejectedValue(timeout)
  const first = purse.pay({ name: 'rose', cents: 200, send })
  await vi.advanceTimersByTimeAsync(3000)
  balance = 800
  // The second call joins the running payment, whose next look finds 800. Only this call brought
  // an `onEarlier`, hence the single call below.
  expect([await pay(), await first]).toEqual([{ outcome: 'paid' }, { outcome: 'paid' }])
  expect([send, earlier].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})

it('tells no second try as refused when the first one was paid meanwhile', async () => {
  send.mockRejectedValueOnce(timeout)
  await pay()
  send.mockImplementationOnce(async () => {
    balance = 800
    // Refuses the second try only. Since it isn't the first, the purse looks into the wallet
    // before it believes the refusal, and finds the 200 gone.
    throw { status: 429 }
  })
  expect(await pay()).toEqual({ outcome: 'paid' })
})

it('takes nobody else’s payment for one whose answer is missing', async () => {
  send.mockRejectedValueOnce(timeout)
  const first = purse.pay({ name: 'rose', cents: 200, send })
  await vi.advanceTimersByTimeAsync(1500)
  send.mockImplementationOnce(async () => {
    balance = 800
    return 'sent'
  })
  expect(await pay('tulip', 200)).toEqual({ outcome: 'paid', reply: 'sent' })
  // The balance fell by just the price of a rose, but the tulip accounts for that.
  expect(await first).toEqual(unclear)
})

it('looks into the wallet right before it pays', async () => {
  // Measured from the 1000 read at the start, the fall to 300 would be 700 and fit no price of
  // 200. Measured from 500 it does.
  balance = 500
  send.mockImplementation(async () => {
    balance = 300
    throw lost
  })
  expect(await pay()).toEqual({ outcome: 'paid' })
})

it('keeps nobody waiting for a balance that it has just read', async () => {
  await purse.read()
  send.mockResolvedValue('sent')
  // From here on no reading ends, so a payment that waited for a new one would never be sent.
  fetchWallet.mockReturnValue(new Promise(() => {}))
  void purse.pay({ name: 'rose', cents: 200, send })
  await vi.advanceTimersByTimeAsync(0)
  expect(send).toHaveBeenCalledOnce()
})

it('looks for points where points were paid', async () => {
  let points = 3000
  // `balance_cents` stays at 0, so only the fall of `points_balance` from 3000 to 1500 can show
  // the payment.
  fetchWallet.mockImplementation(async () => ({ balance_cents: 0, points_balance: points }))
  await purse.read()
  send.mockImplementation(async () => {
    points = 1500
    throw lost
  })
  const cashout = purse.pay({ name: 'points', points: 1500, send })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await cashout).toEqual({ outcome: 'paid' })
})

it('takes what is bought much later for a new gift', async () => {
  send.mockRejectedValueOnce(timeout).mockResolvedValue('sent')
  await pay()
  balance = 800
  await vi.advanceTimersByTimeAsync(300_000)
  // The reply proves that it was sent. Had the first try still been in the books, 800 would have
  // passed for its payment, and no reply would have come.
  expect(await pay()).toEqual({ outcome: 'paid', reply: 'sent' })
})

/** The service takes the money only after so many milliseconds; the answer gets lost. */
const takesLate = (ms: number) => async () => {
  setTimeout(() => {
    balance! -= 200
  }, ms)
  await new Promise(resolve => setTimeout(resolve, 10_000))
  throw timeout
}

it.each([70_000, 16 * 60_000])('pays once when the clock jumps by %i ms meanwhile', async jump => {
  send.mockImplementationOnce(takesLate(11_000)).mockResolvedValue('sent')
  const payment = purse.pay({ name: 'rose', cents: 200, send })
  await vi.advanceTimersByTimeAsync(5000)
  // It tells what there was when it was asked.
  fetchWallet.mockImplementation(async () => {
    const balance_cents = balance!
    await new Promise(resolve => setTimeout(resolve, 2000))
    return { balance_cents } as GiftWallet
  })
  await vi.advanceTimersByTimeAsync(6500)
  // 11.5 seconds after the sending, a reading is under way that was asked at 10 seconds, before
  // the money went at 11. It will still tell 1000, and must not pass for one made after the jump.
  vi.setSystemTime(Date.now() + jump)
  await vi.advanceTimersByTimeAsync(30_000)
  expect([await payment, balance]).toEqual([{ outcome: 'paid' }, 800])
})

it('does not call refused what the first try may still pay', async () => {
  send.mockImplementationOnce(takesLate(35_000)).mockRejectedValue({ status: 429 })
  const buy = async () => {
    const payment = purse.pay({ name: 'rose', cents: 200, isRepeatable: true, send })
    // The first try loses its answer at 10 seconds and is given up at 25. The second starts at 28,
    // while the money goes only at 35, so its refusal settles nothing.
    await vi.advanceTimersByTimeAsync(28_000)
    return payment
  }
  expect([await buy(), await buy()]).toEqual([unclear, unclear])
})
