import { shallowReactive } from 'vue'
import { failureText } from '#core/errors/unclear.ts'
import type { BlockedUser } from '#core/records/blocks.ts'
import { useToast } from '#ui/useToast.ts'
import { block, lift } from '#web/blocked/own-blocks.ts'
import type { Partner } from '../composer/drafts.ts'
import { loadConversations, updateUnreadBadge } from '../conversations/list.ts'
import { closeConversation } from '../conversations/open.ts'
import { isOpen, state } from '../state.ts'

/** Milliseconds in which a block can be taken back at once. */
const UNDO = 5000

export const blocking = shallowReactive({
  /** Whom the dialog is about. It keeps its person, whichever conversation is open meanwhile. */
  to: null as Partner | null,
  reason: '',
  evidenceUrl: '',
  isSending: false,
  /** Who was blocked just now. */
  undo: null as BlockedUser | null,
})

export const askToBlock = (to: Partner) => {
  blocking.to = to
}
export const closeBlockModal = () => Object.assign(blocking, { to: null, reason: '', evidenceUrl: '' })

export async function submitBlockUser() {
  const { to, reason, evidenceUrl, isSending } = blocking
  if (!to || !reason || isSending) return
  const { other_user_id, other_profile_secure_id: profile_secure_id } = to
  const undo = {
    profile_secure_id,
    nickname: to.other_user_name || 'User',
    profile_image: to.other_user_avatar || null,
    blocked_at: new Date().toISOString(),
  }
  blocking.isSending = true
  try {
    await block(undo, { reason, evidence_url: evidenceUrl.trim() || null })
  } catch (error) {
    return useToast().show(failureText(error, 'Could not block user. Please try again.'), 'error')
  } finally {
    blocking.isSending = false
  }
  // It may be open for somebody else by now.
  if (blocking.to === to) closeBlockModal()
  blocking.undo = undo
  setTimeout(() => {
    if (blocking.undo === undo) blocking.undo = null
  }, UNDO)
  state.conversations = state.conversations.filter(row => row.other_profile_secure_id !== profile_secure_id)
  updateUnreadBadge()
  if (isOpen(other_user_id)) closeConversation()
}

/** A failure leaves the person on the list. */
export async function unblockUser(profileSecureId: string) {
  if (await lift(profileSecureId)) await loadConversations()
}

export async function onBlockUndo() {
  const { undo } = blocking
  blocking.undo = null
  if (undo) await unblockUser(undo.profile_secure_id)
}
