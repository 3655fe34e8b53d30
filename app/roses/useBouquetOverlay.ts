import type { RoseReceived } from '#core/records/roses.ts'
import { passingOverlay } from '../shell/passing-overlay.ts'

const { isVisible, payload: overlayData, trigger } = passingOverlay<RoseReceived>(4500)

/** A bouquet of roses has arrived. */
export const useBouquetOverlay = () => ({ isVisible, overlayData, trigger })
