import { ref } from 'vue'
import { favorites, saveFavorite } from '#core/parties/own-parties.ts'
import type { Party } from '#core/records/parties.ts'
import { keeping } from '#ui/parties/under-way.ts'
import { act, isSignedIn } from '../party/act.ts'

/** The list of saved parties is open. */
export const showFavoritesModal = ref(false)

/** The heart changes at once. */
export const isSaved = ({ party_id, is_favorited }: Party): boolean =>
  !!is_favorited !== keeping.has(party_id)

/** Saves a party, or takes it from the saved ones. */
export async function toggleFavorite({ party_id: id, is_favorited }: Party) {
  if (isSignedIn()) await act(keeping, id, () => saveFavorite(id, !is_favorited), 'Error updating favorite')
}

/** Opens the list of saved parties, once it has come. */
export async function loadFavoriteParties() {
  if (await favorites.read()) showFavoritesModal.value = true
  else window.ToastUtils?.show('Could not load favorites', 'error')
}
