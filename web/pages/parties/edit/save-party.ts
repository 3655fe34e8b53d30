import { findOwnParty } from '#core/parties/own-edit.ts'
import { within } from '#core/time/within.ts'
import { partyDraft } from './draft.ts'
import { handMediaTo, recallMedia, uploadMedia } from './media/media.ts'

/** Milliseconds that a host waits for a form. */
const PATIENCE = 4000

let settling: Promise<void> | undefined

/**
 * A new party that was sent without an answer may be there, though its page has ended since: its photos go after it,
 * and nobody is to write it anew.
 */
export function settleNewParty(): Promise<void> {
  settling ??= settle().finally(() => {
    settling = undefined
  })
  return settling
}
async function settle() {
  const draft = partyDraft(0)
  const { sent } = draft.read()
  if (!sent) return
  const id = await within(
    PATIENCE,
    findOwnParty(sent).catch(() => undefined),
  )
  if (!id) return
  await recallMedia(0)
  await handMediaTo(id)
  window.ToastUtils?.show('Party created successfully!', 'success')
  void uploadMedia(id)
  draft.drop()
}
