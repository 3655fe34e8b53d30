import { shallowReactive } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { BlockedUser } from '#core/records/blocks.ts'
import { useToast } from '#ui/useToast.ts'
import type { Partner } from '../composer/drafts.ts'
import { loadConversations, updateUnreadBadge } from '../conversations/list.ts'
import { closeConversation } from '../conversations/open.ts'
import { isOpen, state } from '../state.ts'
import { blockUser, fetchBlockedUsers, unblockUser as sendUnblock } from './api.ts'

/** Milliseconds in which a block can be taken back at once. */
const UNDO = 5000

export const blocking = shallowReactive({
  /** Whom the dialog is about. It keeps its person, whichever conversation is open meanwhile. */
  to: null as Partner | null,
  reason: '',
  evidenceUrl: '',
  isSending: false,
  /** Who was blocked just now. */
  undo: null as Pick<BlockedUser, 'profile_secure_id' | 'nickname'> | null,
  blockedUsers: [] as readonly BlockedUser[],
  /** How far the list of them has come. */
  listing: 'waiting' as 'waiting' | 'failed' | 'there',
})

export const askToBlock = (to: Partner) => {
  blocking.to = to
}
export const closeBlockModal = () => Object.assign(blocking, { to: null, reason: '', evidenceUrl: '' })

export async function submitBlockUser() {
  const { to, reason, evidenceUrl, isSending } = blocking
  if (!to || !reason || isSending) return
  const { other_user_id, other_profile_secure_id: profile_secure_id } = to
  blocking.isSending = true
  try {
    await blockUser({ profile_secure_id, reason, evidence_url: evidenceUrl.trim() || null })
  } catch (error) {
    const refused = 'Could not block user. Please try again.'
    return useToast().show(shortText((error as ApiErrorShape).detail, refused), 'error')
  } finally {
    blocking.isSending = false
  }
  // It may be open for somebody else by now.
  if (blocking.to === to) closeBlockModal()
  const nickname = to.other_user_name || 'User'
  const undo = { profile_secure_id, nickname }
  blocking.undo = undo
  setTimeout(() => {
    if (blocking.undo === undo) blocking.undo = null
  }, UNDO)
  state.conversations = state.conversations.filter(row => row.other_profile_secure_id !== profile_secure_id)
  updateUnreadBadge()
  if (isOpen(other_user_id)) closeConversation()
  const profile_image = to.other_user_avatar || null
  const blocked = { profile_secure_id, nickname, profile_image, blocked_at: new Date().toISOString() }
  blocking.blockedUsers = [blocked, ...withoutBlocked(profile_secure_id)]
}

const withoutBlocked = (profileSecureId: string) =>
  blocking.blockedUsers.filter(({ profile_secure_id }) => profile_secure_id !== profileSecureId)

/** A failure leaves the person on the list. */
export async function unblockUser(profileSecureId: string) {
  try {
    await sendUnblock(profileSecureId)
  } catch (error) {
    return console.warn('[messages] The block cannot be taken back:', error)
  }
  blocking.blockedUsers = withoutBlocked(profileSecureId)
  await loadConversations()
}

export async function onBlockUndo() {
  const { undo } = blocking
  blocking.undo = null
  if (undo) await unblockUser(undo.profile_secure_id)
}

export async function loadBlockedUsers() {
  blocking.listing = 'waiting'
  const blocked = await fetchBlockedUsers().catch(() => undefined)
  if (blocked !== undefined) blocking.blockedUsers = blocked ?? []
  blocking.listing = blocked === undefined ? 'failed' : 'there'
}
