import { shallowReactive, watch } from 'vue'
import { conversations } from '#core/chat/own-conversations.ts'
import { failureText } from '#core/errors/unclear.ts'
import type { BlockedUser } from '#core/records/blocks.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { block, blockedPeople, lift } from '#web/blocked/own-blocks.ts'
import type { Partner } from '../composer/drafts.ts'
import { closeConversation } from '../conversations/open.ts'
import { isOpen, state } from '../state.ts'

/** Milliseconds in which a block can be taken back at once. */
const UNDO = 5000

export const blocking = shallowReactive({
  /** Whom the dialog is about. It keeps its person, whichever conversation is open meanwhile. */
  to: null as Partner | null,
  reason: '',
  evidenceUrl: '',
  /** Who was blocked just now. */
  undo: null as BlockedUser | null,
})

/** By whom it is about: a late answer holds up no other one. */
export const blockings = underWay<Partner['other_user_id']>()

export const askToBlock = (to: Partner) => {
  blocking.to = to
}
export const closeBlockModal = () => Object.assign(blocking, { to: null, reason: '', evidenceUrl: '' })

export async function submitBlockUser() {
  const { to } = blocking
  if (to && blocking.reason) await blockings.run(to.other_user_id, () => blockNow(to))
}
async function blockNow(to: Partner) {
  const { reason, evidenceUrl } = blocking
  const { other_user_id, other_profile_secure_id: profile_secure_id } = to
  const undo = {
    profile_secure_id,
    nickname: to.other_user_name || 'User',
    profile_image: to.other_user_avatar || null,
    blocked_at: new Date().toISOString(),
  }
  try {
    await block({ profile_secure_id, reason, evidence_url: evidenceUrl.trim() || null }, undo)
  } catch (error) {
    return useToast().show(failureText(error, 'Could not block user. Please try again.'), 'error')
  }
  // It may be open for somebody else by now.
  if (blocking.to === to) closeBlockModal()
  blocking.undo = undo
  setTimeout(() => {
    if (blocking.undo === undo) blocking.undo = null
  }, UNDO)
  conversations.change(now => now.filter(row => row.other_profile_secure_id !== profile_secure_id))
  if (isOpen(other_user_id)) closeConversation()
}

/** Closes the chat with somebody who was blocked on another device, or here by a request whose answer got lost. */
export const closeBlocked = () =>
  watch(
    blockedPeople.value,
    people => {
      const open = state.selectedConversation
      const found = people?.find(one => one.profile_secure_id === open?.other_profile_secure_id)
      if (!open || !found || blockings.has(open.other_user_id)) return
      useToast().show(`${found.nickname} is blocked`, 'info')
      closeConversation()
    },
    { flush: 'sync' },
  )

/** A failure leaves the person on the list. */
export const unblockUser = lift

export async function onBlockUndo() {
  const { undo } = blocking
  blocking.undo = null
  if (undo) await unblockUser(undo.profile_secure_id)
}
