import type { GiftCascade } from '#core/records/gifts.ts'
import { passingOverlay } from '../shell/passing-overlay.ts'

const { isVisible, payload: cascadeData, trigger } = passingOverlay<GiftCascade>(4000)

/** Somebody nearby got a spectacular gift: it rains for four seconds. */
export const useGiftCascade = () => ({ isVisible, cascadeData, trigger })
