/*
 * Puts the shared stacking orders on the window, frozen against changes.
 */
import { stacking } from '#core/look/stacking.ts'

window.ZIndex = Object.freeze(stacking)
