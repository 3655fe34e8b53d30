// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { tellSessionEnded } from '../page/session-end.ts'
import type { GiftCatalogItem } from '../records/gifts.ts'
import { shopCatalog } from './own-catalog.ts'

// The payment notes its session before it waits for the catalog, so an end of the session in
// between must refuse it.
it('sends nothing in the name of whoever has signed in while the price was read', async () => {
  const rose = { id: 2, name: 'Rose', price_cents: 200 } as GiftCatalogItem
  const answers: ((items: GiftCatalogItem[]) => void)[] = []
  const { catalog, atShownPrice } = shopCatalog(() => new Promise(answer => answers.push(answer)))
  const send = vi.fn()
  const payment = atShownPrice({ name: 'a rose', shown: { ids: [2], cents: 200 }, send })('id')
  tellSessionEnded()
  await null
  void catalog.read()
  // Both readings bring the same 200 cents that were shown, so the price can't be what causes the
  // refusal.
  for (const answer of answers) answer([rose])
  await expect(payment).rejects.toMatchObject({ detail: expect.stringContaining('nothing was sent or paid') })
  expect(answers).toHaveLength(2)
  expect(send).not.toHaveBeenCalled()
})

it('takes the second tap of a double one for no yes to a price that has just come', async () => {
  vi.useFakeTimers()
  let price_cents = 50
  const { catalog, atShownPrice } = shopCatalog(async () => [
    { id: 2, name: 'Rose', price_cents } as GiftCatalogItem,
  ])
  // A first reading has no earlier prices to differ from, so it marks nothing as changed.
  await catalog.read()
  const press = () => {
    const cents = catalog.value.value![0]!.price_cents
    return atShownPrice({ name: 'a rose', shown: { ids: [2], cents }, send: async () => cents })('id')
  }
  price_cents = 200
  const refusal = { detail: 'Rose costs $2.00 now, so nothing was sent or paid.' }
  // This press still shows 50 cents; its own check reads 200, refuses, and notes the time of the
  // change.
  await expect(press()).rejects.toMatchObject(refusal)
  vi.advanceTimersByTime(300)
  // Now 200 is both shown and read, yet 300 ms after the change the press is still refused. At 600
  // ms it passes, so `UNSEEN` has to lie between the two.
  await expect(press()).rejects.toMatchObject(refusal)
  vi.advanceTimersByTime(300)
  expect(await press()).toBe(200)
  vi.useRealTimers()
})
