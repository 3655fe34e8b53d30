/*
 * Opens and closes somebody's profile through one shared field, so opening another replaces the
 * first.
 */
import type { DiscoveryCardProfile } from '../search/card.ts'
import { state } from '../state.ts'

export function openProfileModal(card: DiscoveryCardProfile) {
  state.selectedProfile = card
}
export function closeProfileModal() {
  state.selectedProfile = null
}
