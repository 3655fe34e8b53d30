/*
 * Uploads chosen files to one person and puts each into the conversation once the server has taken
 * it. Each file runs on its own: type and size are checked, `nameFile` gives it a name,
 * `withoutPlace` prepares it, and the form goes out. The name decides what a repeated choice
 * means. It is given up after a clear answer and kept after a lost one, so that choosing the file
 * again sends the same message.
 */
import { shallowReactive } from 'vue'
import { uploadFile } from '#core/chat/api.ts'
import { notSent } from '#core/chat/not-sent.ts'
import { received } from '#core/chat/thread.ts'
import { isUnclear, UNCLEAR } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { withoutPlace } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { changeDraft, draftFor, type Partner } from '../composer/drafts.ts'
import { endSending, failureLine, sending } from '../composer/outgoing.ts'
import { isStillHere } from '../start/current-user.ts'
import { isOpen, state } from '../state.ts'
import { loadMessages } from '../timeline/load.ts'
import { hasCome } from '../timeline/messages.ts'
import { scrollToBottom } from '../timeline/scroll.ts'
import { keepFile } from './loaded.ts'
import { nameFile } from './names.ts'
import { UPLOAD_TYPES } from './types.ts'

/**
 * 26,214,400 bytes; a file of just this size still passes.
 */
const LARGEST = 25 * 1024 * 1024

/** Files that are on their way now, each with whom it is for. */
export const uploads = shallowReactive(new Map<File, Partner>())

/** Sends files side by side. */
export function sendFiles(files: Iterable<File>, to: Partner) {
  // Read once for the whole batch, because each upload switches the mode off as it starts: the
  // second of two files would otherwise go out as an ordinary one.
  const isOnce = draftFor(to).selfDestructMode
  for (const file of files) void sending.copies.during(() => uploadAttachmentFile(file, to, isOnce))
}

async function uploadAttachmentFile(file: File, to: Partner, isOnce: boolean): Promise<unknown> {
  const toast = useToast()
  if (!UPLOAD_TYPES.includes(file.type))
    return toast.show('File type not allowed. Use images, videos, or PDFs.', 'error')
  if (file.size > LARGEST) return toast.show('File too large. Maximum size is 25 MB.', 'error')

  const { other_user_id } = to
  // The same picture sent to somebody else, or to be seen once, is another message.
  const which = [state.currentUser.id, other_user_id, isOnce, file.name, file.size, file.lastModified].join()
  const { name: client_id, isAgain, end } = nameFile(which)
  // Taken before the upload, so that a copy arriving meanwhile doesn't count as seen.
  const seen = new Set(state.currentMessages.map(({ id }) => String(id)))
  if (isOnce) changeDraft(to, { selfDestructMode: false })
  uploads.set(file, to)
  // Still undefined in the `catch` if `withoutPlace` failed: then nothing can have arrived.
  let sent: File | undefined
  try {
    sent = await withoutPlace(file)
    if (!isStillHere()) throw new Error('Somebody else is here')
    const form = new FormData()
    form.set('recipient_id', String(to.other_user_id))
    form.set('file', sent)
    if (isOnce) form.set('is_self_destruct', 'true')
    form.set('client_id', client_id)
    const reply = await uploadFile(form)
    // Has to come before the repeat below, which thereby gets a new name and doesn't repeat again.
    end(true)
    // It had arrived, and whoever has seen it there and chooses it again wants to send another one.
    if (isAgain && seen.has(String(received(reply).id))) return await uploadAttachmentFile(file, to, isOnce)
    // The server may have renamed it, as "sea.png" to "sea (1).png".
    const name = reply.filename || sent.name
    const message = {
      id: received(reply).id!,
      sender_id: Number(state.currentUser.id),
      recipient_id: to.other_user_id,
      content: `File: ${name}`,
      message_type: 'file' as const,
      created_at: new Date().toISOString(),
      is_self_destruct: isOnce,
      client_id,
    }
    // It needn't come back to be seen.
    keepFile(message, sent)
    endSending(to, message, reply)
    if (isOpen(to.other_user_id)) scrollToBottom()
    toast.show('File sent', 'success')
  } catch (error) {
    // Its writer's own copy has come: only the answer got lost.
    const isThere = hasCome(client_id)
    // An error without a status, such as a broken connection, leaves open whether the file
    // arrived; a plain refusal like 413 doesn't.
    const mayHaveArrived = !!sent && (!(error as ApiErrorShape).status || isUnclear(error))
    end(isThere || !mayHaveArrived)
    if (isThere) return
    console.error('Upload error:', error)
    if (isOnce) changeDraft(to, { selfDestructMode: true })
    const refused = 'Failed to send file'
    // It isn't kept here: its sender has to look whether it is there, and choose it again if not.
    const isLost = mayHaveArrived && isUnclear(error)
    // Fetches the conversation again, where the file shows up if it did arrive.
    if (isLost) void loadMessages(other_user_id)
    // With another conversation open, the toast has to say whose file it was.
    if (isOpen(other_user_id))
      toast.show(isLost ? UNCLEAR : sent ? failureLine(error, refused) : refused, 'error')
    else toast.show(notSent({ isUnanswered: isLost }, to.other_user_name), 'error')
  } finally {
    uploads.delete(file)
  }
}
