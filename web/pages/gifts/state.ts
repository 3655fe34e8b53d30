import { shallowRef } from 'vue'
import type { WalletTransaction } from '#core/records/gifts.ts'

/** Shown in full. */
export const selectedTxDetail = shallowRef<WalletTransaction | null>(null)
