import type { ApiErrorShape } from '#core/globals/session.ts'
import { makeParty, saveChanges } from '#core/parties/own-edit.ts'
import { openManageView } from '../hosting/manage.ts'
import { isSignedIn, sayFailed } from '../party/act.ts'
import { handlePartyGateError } from '../start/gate.ts'
import { partyDraft } from './draft.ts'
import { editing, STEPS } from './editing.ts'
import { requestOf, rewritten } from './form.ts'
import { dropPreviews, handMediaTo, mediaFiles, uploadMedia } from './media/media.ts'
import { closeCreateModal } from './open.ts'
import { validateCreateStep } from './steps.ts'

/** Saves what is in the form; its id, as far as anybody knows it. */
async function save(): Promise<number | undefined> {
  const { editingPartyId: party, createForm, before } = editing
  const draft = partyDraft(party ?? 0)
  if (party) await saveChanges(party, now => rewritten(now, createForm, before))
  const id = party ?? (await makeParty(requestOf(createForm), draft))
  window.ToastUtils?.show(party ? 'Party updated successfully!' : 'Party created successfully!', 'success')
  // Should the page end before, the draft tells of both.
  if (id) await handMediaTo(id)
  draft.drop()
  return id
}

function sayWhy(error: unknown) {
  if (handlePartyGateError(error, 'host_party', 'host-party')) return
  const what = editing.editingPartyId ? 'Failed to update party' : 'Failed to create party'
  sayFailed(error, (error as ApiErrorShape).status ? what : 'Error saving party')
}

/** Saves the party, sends its photos after it, and shows it among the host's own. */
export async function submitCreateParty() {
  if (editing.createSubmitting || !validateCreateStep(STEPS)) return
  if (!isSignedIn()) return
  editing.createSubmitting = true
  try {
    const id = await save()
    if (id) await uploadMedia(id)
    else if (mediaFiles.value.length)
      window.ToastUtils?.show('The photos did not get there. Edit the party to add them.', 'warning')
  } catch (error) {
    sayWhy(error)
    return
  } finally {
    editing.createSubmitting = false
  }
  // Whoever has closed the form in the meantime stays where they are.
  if (!editing.showCreateModal) return dropPreviews()
  closeCreateModal()
  openManageView()
}
