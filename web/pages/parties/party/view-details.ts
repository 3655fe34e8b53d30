import type { Party } from '#core/records/parties.ts'
import { storedToken } from '#web/session/tokens.ts'
import { openPartyModal } from '../detail/open.ts'
import { state } from '../state.ts'
import { fetchParty } from './api.ts'

/** Raised each time that somebody asks for a party: only the last one opens. */
let latest = 0

/** Opens a party of which only the id is known, as links and the map's popups do. */
export async function viewPartyDetails(partyId: Party['party_id']): Promise<void> {
  if (!storedToken()) return void window.NavigationUtils?.redirectToLogin()
  const mine = ++latest
  const { selectedParty, partyMap } = state
  const { activeView } = partyMap
  // Whoever has opened another party meanwhile, or looks at something else, has gone on.
  const isLate = () =>
    mine !== latest || state.selectedParty !== selectedParty || partyMap.activeView !== activeView
  try {
    const party = await fetchParty(partyId)
    if (isLate()) return
    if (!party) throw new Error('The reply holds no party')
    openPartyModal(party)
  } catch (error) {
    if (isLate()) return
    console.error('Error loading party details:', error)
    window.ToastUtils?.show('Error loading party details', 'error')
  }
}
