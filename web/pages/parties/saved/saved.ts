import { reactive } from 'vue'
import { isUnclear } from '#core/errors/unclear.ts'
import type { Party } from '#core/records/parties.ts'
import { storedToken } from '#web/session/tokens.ts'
import { fetchParty } from '../party/api.ts'
import { changeParty, upToDate } from '../party/records.ts'
import { state } from '../state.ts'
import { fetchFavorites, sendFavorite } from './api.ts'

/** Parties that the view of somebody's own parties has room for. */
const FEW = 3

export const saved = reactive({
  /** The list is open. */
  showFavoritesModal: false,
  /** It is being read. */
  isOpening: false,
  savedPartiesLoading: false,
  /** The few that show by themselves could not be read. */
  hasFailed: false,
})

const inFlight = new Set<Party['party_id']>()

/** When the answer got lost, the party itself tells whether it is saved. */
async function send(id: Party['party_id'], isWanted: boolean): Promise<boolean> {
  try {
    const reply = await sendFavorite(id, isWanted)
    return typeof reply?.is_favorited === 'boolean' ? reply.is_favorited : isWanted
  } catch (error) {
    const party = isUnclear(error) ? await fetchParty(id).catch(() => null) : null
    if (party?.is_favorited !== isWanted) throw error
    return isWanted
  }
}

/** Saves a party, or takes it from the saved ones. The heart changes at once. */
export async function toggleFavorite({ party_id: id, is_favorited }: Party) {
  if (inFlight.has(id)) return
  if (!storedToken()) return window.NavigationUtils?.redirectToLogin()
  const before = !!is_favorited
  inFlight.add(id)
  changeParty(id, { is_favorited: !before })
  try {
    changeParty(id, { is_favorited: await send(id, !before) })
    if (state.partyMap.activeView === 'manage') void loadSavedPartiesPreview()
  } catch {
    changeParty(id, { is_favorited: before })
    window.ToastUtils?.show('Error updating favorite', 'error')
  } finally {
    inFlight.delete(id)
  }
}

/** Opens the list of saved parties, once it has come. */
export async function loadFavoriteParties() {
  if (saved.isOpening) return
  saved.isOpening = true
  try {
    state.favoriteParties = await upToDate(fetchFavorites)
    saved.showFavoritesModal = true
  } catch {
    window.ToastUtils?.show('Could not load favorites', 'error')
  } finally {
    saved.isOpening = false
  }
}

/** The first saved parties, for the view of somebody's own parties. */
export async function loadSavedPartiesPreview() {
  saved.savedPartiesLoading = true
  try {
    state.savedPartiesPreview = (await upToDate(fetchFavorites)).slice(0, FEW)
    saved.hasFailed = false
  } catch {
    // What was there before is still worth something.
    saved.hasFailed = true
  } finally {
    saved.savedPartiesLoading = false
  }
}
