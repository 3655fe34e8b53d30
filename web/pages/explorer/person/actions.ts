/*
 * Carries out what can be done from somebody's opened profile: like, ask on a date, report, give.
 * Each takes the card and hands over to the deck's likes or to a dialog on window, and does
 * nothing where that dialog isn't there.
 */
import { useToast } from '#ui/useToast.ts'
import { isInvited, loadPendingInvitationReceivers } from '../bulk/invited.ts'
import { passGate } from '../contact/gate.ts'
import { refreshWalletBalance } from '../contact/purse.ts'
import { mayLike, sendLike } from '../deck/likes.ts'
import { showMatchCelebration } from '../deck/match.ts'
import type { DiscoveryCardProfile } from '../search/card.ts'
import { state } from '../state.ts'
import { closeProfileModal } from './profile.ts'

const nameOf = ({ nickname }: DiscoveryCardProfile) => nickname || 'User'

/** Tells whether the like counts, now or since earlier: then a heart rises. */
export function handleModalLike(card: DiscoveryCardProfile): boolean {
  if (!mayLike()) return false
  // An answer after the delay was announced gets no "Connected!" toast; a match is celebrated
  // however late it comes.
  let isLate = false
  const onDelay = () => {
    isLate = true
  }
  // Not awaited: the caller hears true before the service has answered.
  void sendLike(card, onDelay).then(answer => {
    if (answer?.status === 'match') {
      // Somebody else may have been opened meanwhile; the celebration lies above them.
      if (state.selectedProfile === card) closeProfileModal()
      void showMatchCelebration(card, answer.shared_interest_names)
    } else if (answer && !isLate) useToast().showOnce('Connected!', 'success')
  })
  return true
}

export function askOnDate(card?: DiscoveryCardProfile | null) {
  // The gate comes first, so it is asked even when there is no card.
  if (!passGate('schedule_date', 'schedule') || !card || !window.DateInviteModal) return
  closeProfileModal()
  window.DateInviteModal.open({
    profileSecureId: card.profile_secure_id,
    userNickname: nameOf(card),
    hasPendingInvite: isInvited(card.profile_secure_id),
    onSubmitted: loadPendingInvitationReceivers,
  })
}

/** Above the profile, which stays open. */
export const openReportModal = (card: DiscoveryCardProfile) =>
  window.ReportModal?.open({
    profileSecureId: card.profile_secure_id,
    userNickname: nameOf(card),
    onSubmitted: () => {},
  })

export function sendGift(card: DiscoveryCardProfile) {
  if (!card.profile_secure_id) return
  window.GiftingUtils?.openGiftModal({
    receiverSecureId: card.profile_secure_id,
    receiverName: card.nickname || 'this person',
    onSuccess() {
      // The card is reactive, so the new count shows without another search.
      card.gifts_received_count++
      void refreshWalletBalance()
    },
  })
}
