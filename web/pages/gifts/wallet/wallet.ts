import { computed } from 'vue'
import { dollars } from '#core/gifts/money.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { wallet } from '../own-gifts.ts'

/** Keeps up with the wallet, whichever script of the page has read it. */
export const useWallet = () => useWindowEvent('lu:wallet', ({ detail }) => wallet.become(detail))

/** Without a wallet, nothing is affordable. */
export const canAfford = ({ price_cents }: GiftCatalogItem): boolean =>
  (wallet.value.value?.balance_cents ?? -1) >= price_cents

export const priceOf = ({ price_formatted, price_cents }: GiftCatalogItem): string =>
  price_formatted || dollars(price_cents)

export const pointsBalance = computed(() => wallet.value.value?.points_balance || 0)
export const pointsFormatted = computed(() => wallet.value.value?.points_formatted || '0 Points')
