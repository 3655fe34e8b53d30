import type { Party } from '#core/records/parties.ts'
import { closePartyModal } from '../detail/open.ts'
import { isSignedIn } from '../party/act.ts'
import { isSure } from '../party/is-sure.ts'
import { nameView, viewOfAddress } from '../start/address.ts'
import { state } from '../state.ts'
import { partyDraft } from './draft.ts'
import { editing } from './editing.ts'
import { emptyForm, formOf } from './form.ts'
import { dropPreviews, mediaFiles, recallMedia, removeMediaFile } from './media/media.ts'
import { beginAddress } from './place/address.ts'
import { settleNewParty } from './save-party.ts'

/** Whatever its host had not saved the last time comes back. */
async function show(party?: Party) {
  const id = party?.party_id ?? 0
  if (!id && partyDraft(0).read().sent) await settleNewParty()
  const begin = () => (party ? formOf(party) : emptyForm())
  const { changes } = partyDraft(id).read()
  Object.assign(editing, {
    showCreateModal: true,
    createStep: 1,
    editingPartyId: id || null,
    createForm: { ...begin(), ...changes },
    before: begin(),
    faults: [],
    editingGift: party?.required_gift_item ?? null,
    hasPicture: !!party?.media_url || !!party?.media?.some(({ media_type }) => media_type === 'image'),
    isRecalled: Object.keys(changes).length > 0,
  })
  beginAddress()
  if (await recallMedia(id)) editing.isRecalled = true
}

/** A form whose party is being saved shows again as it is: there is one at a time. */
function isBusy(): boolean {
  if (!editing.createSubmitting) return false
  editing.showCreateModal = true
  return true
}

export function openCreatePartyModal() {
  if (!isSignedIn('Please log in to create a party')) return
  // The address and the way back from a verification may both lead here.
  const isOpen = editing.showCreateModal && editing.editingPartyId === null
  if (isBusy() || isOpen) return
  void show()
  nameView('create')
}

/** Opens the form with a party that the caller hosts. */
export function editParty(party: Party) {
  if (isBusy()) return
  closePartyModal()
  void show(party)
  nameView('edit')
}

export function closeCreateModal() {
  editing.showCreateModal = false
  if (!editing.createSubmitting) dropPreviews()
  // The browser may have gone to a view that stands below the form.
  if (['create', 'edit'].includes(viewOfAddress() ?? '')) nameView(state.partyMap.activeView)
}

/** Forgets what was typed and chosen. */
export async function startOver() {
  if (!(await isSure('Start Over', 'This takes back everything that you have not saved.'))) return
  while (mediaFiles.value.length) removeMediaFile(0)
  editing.createForm = { ...editing.before }
  editing.createStep = 1
  editing.isRecalled = false
}
