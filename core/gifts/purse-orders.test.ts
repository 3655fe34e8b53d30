import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { GiftWallet } from '../records/gifts.ts'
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

/** A service on a bad day, and somebody who presses on and on, for several things at once. Ends before a second try counts as a new wish. */
async function badDay(seed: number) {
  const random = numbers(seed)
  const pick = <T>(...some: readonly T[]) => some[Math.floor(random() * some.length)]!
  let balance = 100_000
  const charged: Record<string, number> = {}
  const known = new Set<string>()
  const purse = new Purse(
    async () => {
      await wait(pick(0, 100, 3000))
      const found = { balance_cents: balance } as GiftWallet
      await wait(pick(0, 100, 3000))
      if (random() < 0.15) throw lost
      return found
    },
    () => {},
  )
  const told = new Map<Promise<Payment<unknown>>, string>()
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
    const payment = purse.pay({ ...wish, send: id => request(wish, id) })
    if (told.has(payment)) return
    told.set(payment, '')
    const { outcome } = await payment
    told.set(payment, outcome === 'paid' ? wish.name : '')
    const paid = [...told.values()].filter(name => name === wish.name).length
    if (paid > (charged[wish.name] ?? 0)) faults.push(`${wish.name}: told as paid, and wasn't`)
  }
  const presses: Promise<void>[] = []
  const day = (async () => {
    for (let n = 0; n < 40; n++) {
      presses.push(press(pick(...wishes)))
      await wait(pick(0, 500, 3000, 15_000))
    }
    await Promise.all(presses)
  })()
  await vi.advanceTimersByTimeAsync(600_000)
  await day
  for (const { name } of wishes) {
    const paid = [...told.values()].filter(each => each === name).length
    // One may have been taken whose end nobody knows yet.
    if ((charged[name] ?? 0) > paid + 1) faults.push(`${name}: paid ${charged[name]} times for ${paid}`)
  }
  return faults
}

test('nothing is paid twice for one wish, or told as paid that was not, in whatever order things happen', async () => {
  const faults: Record<number, string[]> = {}
  for (let seed = 1; seed <= 300; seed++) {
    const found = await badDay(seed)
    if (found.length) faults[seed] = found
  }
  expect(faults).toEqual({})
})
