/*
 * Opens the app's modals about a person from the local backend. `cleo` looks her up at each press,
 * so the ids are those of the running backend, and the handlers pass them on. The two rating
 * buttons use fixed ids and fetch nothing. Where `told` is passed as the callback, a toast shows
 * that the modal reported back.
 */
import type { DateInviteOptions } from '#core/globals/modals.ts'
import type { Subject } from '../subject.ts'

interface Known {
  nickname: string
  user_id: number
  profile_secure_id: string
}
/** Cleo, whom the local backend knows. */
const cleo = async () => {
  const people = (await (await fetch('/local/people')).json()) as Known[]
  // Without a match this gives undefined despite the `!`, and the handler that reads an id from it
  // rejects.
  return people.find(({ nickname }) => nickname === 'cleo')!
}
const told = () => window.ToastUtils?.show('The page was told')

const showProfile = (more: { onlineStatus?: boolean; context?: string; photo?: boolean }) => async () => {
  const { user_id, profile_secure_id } = await cleo()
  window.ProfileModal?.open({
    profileSecureId: profile_secure_id,
    userId: user_id,
    nickname: 'Cleo',
    profileImage: more.photo ? `/photos/${profile_secure_id}/1.svg` : null,
    ...more,
  })
}
/**
 * `more` is spread last, so what a button passes wins over the defaults.
 */
const invite = (more: Partial<DateInviteOptions>) => async () => {
  const { profile_secure_id } = await cleo()
  window.DateInviteModal?.open({
    profileSecureId: profile_secure_id,
    userNickname: 'Cleo',
    onSubmitted: told,
    ...more,
  })
}

export default {
  title: 'Modals',
  buttons: {
    Profile: showProfile({ onlineStatus: true, photo: true }),
    'Profile without photo': showProfile({ context: 'messages' }),
    // Where `ReportModal` is absent, `?.` skips the arguments too, and no request goes out.
    Report: async () =>
      window.ReportModal?.open({
        profileSecureId: (await cleo()).profile_secure_id,
        userNickname: 'Cleo',
        onSubmitted: told,
      }),
    'Report a message': async () =>
      window.ReportModal?.open({
        userId: (await cleo()).user_id,
        userNickname: 'Cleo',
        prefill: { category: 'financial_request', excerpt: 'Can you send me 200 dollars?' },
      }),
    Gift: async () =>
      window.GiftingUtils?.openGiftModal({
        receiverSecureId: (await cleo()).profile_secure_id,
        receiverName: 'Cleo',
        onSuccess: told,
      }),
    'Ask on a date': invite({}),
    'Asked already': invite({ hasPendingInvite: true }),
    'Rate a date': () =>
      window.DateFeedbackModal?.open({ scheduledDateId: 1, otherUserNickname: 'Cleo', onSubmitted: told }),
    'Rate a party': () =>
      window.PartyFeedbackModal?.open({
        partyId: 1,
        partyTitle: 'Rooftop Sunday',
        hostNickname: 'Ben',
        onSubmitted: told,
      }),
  },
} satisfies Subject
