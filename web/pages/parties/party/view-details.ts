import type { PartyId } from '#core/parties/api.ts'
import { partyOf } from '#core/parties/own-parties.ts'
import { showParty } from '../detail/open.ts'
import { state } from '../state.ts'
import { isSignedIn } from './act.ts'

/** Raised each time that somebody asks for a party: only the last one opens. */
let latest = 0

/** Opens a party of which only the id is known, as links and the map's popups do. */
export async function viewPartyDetails(id: PartyId): Promise<void> {
  if (!isSignedIn()) return
  const mine = ++latest
  const { openParty, partyMap } = state
  const { activeView } = partyMap
  const party = partyOf(id)
  const isRead = await party.read()
  // Whoever has opened another party meanwhile, or looks at something else, has gone on.
  if (mine !== latest || state.openParty !== openParty || partyMap.activeView !== activeView) return
  if (isRead && party.value.value) showParty(id)
  else window.ToastUtils?.show('Error loading party details', 'error')
}
