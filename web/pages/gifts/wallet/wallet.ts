import { computed } from 'vue'
import { dollars } from '#core/gifts/money.ts'
import type { GiftCatalogItem } from '#core/records/gifts.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { state } from '../state.ts'

/** Keeps up with the wallet, whichever script of the page has read it. */
export const useWallet = () =>
  useWindowEvent('lu:wallet', ({ detail }) => {
    state.wallet = detail
  })

/** Without a wallet, nothing is affordable. */
export const canAfford = ({ price_cents }: GiftCatalogItem): boolean =>
  !!state.wallet && state.wallet.balance_cents >= price_cents

export const priceOf = ({ price_formatted, price_cents }: GiftCatalogItem): string =>
  price_formatted || dollars(price_cents)

export const pointsBalance = computed(() => state.wallet?.points_balance || 0)
export const pointsFormatted = computed(() => state.wallet?.points_formatted || '0 Points')
