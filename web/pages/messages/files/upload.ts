import { shallowReactive } from 'vue'
import { received } from '#core/chat/thread.ts'
import { isUnclear } from '#core/errors/unclear.ts'
import { newClientId } from '#core/text/client-id.ts'
import { withoutPlace } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { changeDraft, draftFor, type Partner } from '../composer/drafts.ts'
import { endSending, failureLine, holdingCopies } from '../composer/outgoing.ts'
import { isOpen, state } from '../state.ts'
import { scrollToBottom } from '../timeline/scroll.ts'
import { uploadFile } from './api.ts'
import { keepFile } from './loaded.ts'
import { UPLOAD_TYPES } from './types.ts'

const LARGEST = 25 * 1024 * 1024

/** Files that are on their way now, each with whom it is for. */
export const uploads = shallowReactive(new Map<File, Partner>())

/** Names of files whose answer got lost. Whoever chooses such a file again sends the same one. */
const unanswered = new Map<string, string>()

/** Sends files side by side. */
export function sendFiles(files: Iterable<File>, to: Partner) {
  const isOnce = draftFor(to).selfDestructMode
  for (const file of files) void holdingCopies(() => uploadAttachmentFile(file, to, isOnce))
}

async function uploadAttachmentFile(file: File, to: Partner, isOnce: boolean) {
  const toast = useToast()
  if (!UPLOAD_TYPES.includes(file.type))
    return toast.show('File type not allowed. Use images, videos, or PDFs.', 'error')
  if (file.size > LARGEST) return toast.show('File too large. Maximum size is 25 MB.', 'error')

  const which = [to.other_user_id, isOnce, file.name, file.size, file.lastModified].join()
  const lost = unanswered.get(which)
  // Once it is in the thread, choosing the file again means to send it once more.
  const hasCome = state.currentMessages.some(message => message.client_id === lost)
  const client_id = lost && !hasCome ? lost : newClientId()
  if (isOnce) changeDraft(to, { selfDestructMode: false })
  uploads.set(file, to)
  let sent: File | undefined
  try {
    sent = await withoutPlace(file)
    const form = new FormData()
    form.set('recipient_id', String(to.other_user_id))
    form.set('file', sent)
    if (isOnce) form.set('is_self_destruct', 'true')
    form.set('client_id', client_id)
    const reply = await uploadFile(form)
    unanswered.delete(which)
    const name = reply.filename || sent.name
    const message = {
      id: received(reply).id!,
      sender_id: Number(state.currentUser.id),
      recipient_id: to.other_user_id,
      content: `File: ${name}`,
      message_type: 'file' as const,
      created_at: new Date().toISOString(),
      is_self_destruct: isOnce,
    }
    // It needn't come back to be seen.
    keepFile(message, sent)
    endSending(to, message, reply, `📎 ${name}`)
    if (isOpen(to.other_user_id)) scrollToBottom()
    toast.show('File sent', 'success')
  } catch (error) {
    // Its writer's own copy has come: only the answer got lost.
    if (state.currentMessages.some(message => message.client_id === client_id)) return
    console.error('Upload error:', error)
    if (isUnclear(error)) unanswered.set(which, client_id)
    if (isOnce) changeDraft(to, { selfDestructMode: true })
    const refused = 'Failed to send file'
    toast.show(sent ? failureLine(error, refused) : refused, 'error')
  } finally {
    uploads.delete(file)
  }
}
