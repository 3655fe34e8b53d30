import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GiftWallet } from '../records/gifts.ts'
import { type ChangeBooks, inThisWindow } from './books.ts'
import { type Payment, Purse } from './purse.ts'

const lost = new TypeError('Failed to fetch')
const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** The same numbers from 0 up to 1 for the same seed. */
function numbers(seed: number) {
  let state = seed
  return () => {
    state = (state * 1_103_515_245 + 12_345) % 2 ** 31
    return state / 2 ** 31
  }
}

// Some cost the same, and some as much as two others.
const wishes = [
  { name: 'roses', cents: 200 },
  { name: 'other roses', cents: 200 },
  { name: 'entry', cents: 300 },
  { name: 'gift', cents: 200, isRepeatable: true },
  { name: 'crown', cents: 500, isRepeatable: true },
  { name: 'gifts for up to three', cents: [100, 200, 300] },
]

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * A service on a bad day, and somebody who presses on and on, for several things at once, in so many windows, which they
 * close now and then and open again. Ends before a second try counts as a new wish.
 */
async function badDay(seed: number, count: number) {
  const random = numbers(seed)
  const pick = <T>(...some: readonly T[]) => some[Math.floor(random() * some.length)]!
  let balance = 100_000
  const charged: Record<string, number> = {}
  const known = new Set<string>()
  const books = inThisWindow()

  function open() {
    const window = { isClosed: false, purse: {} as Purse }
    /** Nothing goes on in a closed window. */
    const here =
      <Given extends unknown[], T>(run: (...given: Given) => Promise<T>) =>
      (...given: Given) =>
        new Promise<T>((resolve, reject) => {
          if (window.isClosed) return
          run(...given).then(
            value => window.isClosed || resolve(value),
            error => window.isClosed || reject(error),
          )
        })
    const fetchWallet = here(async () => {
      await wait(pick(0, 100, 3000))
      const found = { balance_cents: balance } as GiftWallet
      await wait(pick(0, 100, 3000))
      if (random() < 0.15) throw lost
      return found
    })
    window.purse = new Purse(fetchWallet, () => {}, here(books) as ChangeBooks)
    return { window, here }
  }
  const windows = Array.from({ length: count }, open)

  /** By payment: what was told as paid, and whether as paid before. */
  const told = new Map<Promise<Payment<unknown>>, { name: string; isEarlier?: boolean }>()
  const paid = (name: string) => [...told.values()].filter(each => each.name === name)
  const faults: string[] = []

  async function request({ name, cents, isRepeatable }: (typeof wishes)[number], clientId: string) {
    function charge() {
      if (isRepeatable && known.has(clientId)) return
      known.add(clientId)
      charged[name] = (charged[name] ?? 0) + 1
      balance -= pick(...[cents].flat())
    }
    const fate = pick('fine', 'fine', 'refused', 'crashed', 'late', 'lost', 'never', 'much later')
    await wait(pick(0, 200, 5000))
    if (fate === 'refused') throw { status: 400, detail: 'No.' }
    if (fate === 'crashed') throw { status: 500 }
    if (fate === 'much later') setTimeout(charge, pick(3000, 12_000, 40_000))
    else if (fate !== 'never') charge()
    if (fate === 'late') await wait(20_000)
    else if (fate !== 'fine') throw pick<object>(lost, { isTimeout: true })
    return 'sent'
  }
  async function press(wish: (typeof wishes)[number]) {
    const { window, here } = pick(...windows)
    const mine = { name: '', isEarlier: false }
    const payment = window.purse.pay({
      ...wish,
      send: here((id: string) => request(wish, id)),
      onEarlier: () => {
        mine.isEarlier = true
      },
    })
    if (told.has(payment)) return
    told.set(payment, mine)
    if ((await payment).outcome !== 'paid') return
    mine.name = wish.name
    // Of two windows that have tried the same, one says that it was paid before.
    const all = paid(wish.name).filter(({ isEarlier }) => count === 1 || !isEarlier)
    if (all.length > (charged[wish.name] ?? 0)) faults.push(`${wish.name}: told as paid, and wasn't`)
  }
  const day = (async () => {
    for (let n = 0; n < 40; n++) {
      void press(pick(...wishes))
      await wait(pick(0, 500, 3000, 15_000))
      if (random() > 0.1) continue
      const [closed] = windows.splice(0, 1, open())
      closed!.window.isClosed = true
    }
  })()
  await vi.advanceTimersByTimeAsync(600_000)
  await day
  // One may have been taken whose end nobody knows yet.
  for (const { name } of wishes)
    if ((charged[name] ?? 0) > paid(name).length + 1)
      faults.push(`${name}: paid ${charged[name]} times for ${paid(name).length}`)
  return faults
}

test.each([1, 2])(
  'in %i windows, nothing is paid twice for one wish, or told as paid that was not, in whatever order things happen',
  async count => {
    const faults: Record<number, string[]> = {}
    for (let seed = 1; seed <= 200; seed++) {
      const found = await badDay(seed, count)
      if (found.length) faults[seed] = found
    }
    expect(faults).toEqual({})
  },
)
