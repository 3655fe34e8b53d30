import { computed, reactive } from 'vue'
import { dollars } from '#core/gifts/money.ts'
import type { GiftCatalogItem, GiftSendResult } from '#core/records/gifts.ts'
import { catalog } from '#web/gifts/catalog.ts'
import { purse as wallet } from '#web/gifts/purse.ts'

export interface OfferedGift extends Pick<GiftCatalogItem, 'id' | 'name' | 'emoji' | 'price_cents'> {
  price_formatted: string
}
const offered = ({ id, name, emoji, price_cents }: GiftCatalogItem): OfferedGift => ({
  id,
  name,
  emoji,
  price_cents,
  price_formatted: dollars(price_cents),
})

const initial = () => ({ walletBalanceCents: 0, giftCatalogLoading: false })
/** What can be given on this page, and what there is to pay it with. */
export const purse = reactive({
  ...initial(),
  giftCatalog: computed(() => (catalog.value.value ?? []).map(offered)),
})

/** For tests. */
export const resetPurse = () => void Object.assign(purse, initial())

/** Whoever calls while it runs doesn't wait for it. */
export async function loadGiftCatalogAndWallet() {
  if (purse.giftCatalogLoading) return
  purse.giftCatalogLoading = true
  await Promise.all([catalog.refresh(), refreshWalletBalance()])
  purse.giftCatalogLoading = false
}

/** After gifts that the backend has charged by itself, too. */
export async function refreshWalletBalance() {
  const found = await wallet.read()
  if (found) purse.walletBalanceCents = found.balance_cents ?? 0
}

/** A gift of so many cents was paid; where the result tells the balance, that one holds. */
export function takePayment(cents: number, result?: Partial<GiftSendResult> | null) {
  const told = result?.sender_balance_cents
  purse.walletBalanceCents = typeof told === 'number' ? told : Math.max(0, purse.walletBalanceCents - cents)
}
