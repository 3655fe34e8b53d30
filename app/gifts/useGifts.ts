import { shallowRef } from 'vue'
import type { GiftWallet } from '#core/records/gifts.ts'
import type { useApi } from '../session/useApi.ts'

interface Services {
  api: ReturnType<typeof useApi>
}

/** Gifts and the coins that pay for them. Every caller has its own copy. */
export function useGifts({ api }: Services) {
  const wallet = shallowRef<GiftWallet | null>(null)

  async function loadWallet() {
    wallet.value = await api.get<GiftWallet>('/api/gifts/wallet').catch(() => null)
  }
  return { wallet, loadWallet }
}
