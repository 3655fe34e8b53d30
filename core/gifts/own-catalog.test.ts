// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { tellSessionEnded } from '../page/session-end.ts'
import type { GiftCatalogItem } from '../records/gifts.ts'
import { shopCatalog } from './own-catalog.ts'

it('sends nothing in the name of whoever has signed in while the price was read', async () => {
  const rose = { id: 2, name: 'Rose', price_cents: 200 } as GiftCatalogItem
  const answers: ((items: GiftCatalogItem[]) => void)[] = []
  const { catalog, atShownPrice } = shopCatalog(() => new Promise(answer => answers.push(answer)))
  const send = vi.fn()
  const payment = atShownPrice({ name: 'a rose', shown: { ids: [2], cents: 200 }, send })('id')
  tellSessionEnded()
  await null
  void catalog.read()
  for (const answer of answers) answer([rose])
  await expect(payment).rejects.toMatchObject({ detail: expect.stringContaining('nothing was sent or paid') })
  expect(answers).toHaveLength(2)
  expect(send).not.toHaveBeenCalled()
})
