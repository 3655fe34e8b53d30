/*
 * Gathers the lists of the schedule, sorted and filtered for its tabs, and tells what others do
 * meanwhile. Reading begins once the sign-in is confirmed. From then on the views take computed
 * lists that follow the shared ones in own-dates. Notices come from the socket only while the
 * screen is in front and in use, and photos are fetched for whoever turns up in a list.
 */
import { computed, onScopeDispose, ref, shallowReactive, watch } from 'vue'
import { sortDates } from '#core/dates/tabs.ts'
import type { Listeners } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import type { DateInvitationNotice, ScheduledDate } from '#core/records/dates.ts'
import { useScreenInFront, useScreenInUse } from '#ui/screen.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { type ToastType, useToast } from '#ui/useToast.ts'
import { useLocalNotifications } from '../../native/local-notifications.ts'
import { isBlocked } from '../../person/blocks.ts'
import { useAvatarCache } from '../../person/useAvatarCache.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { useProfile } from '../../session/useProfile.ts'
import { useFeatureGates } from '../../trust/useFeatureGates.ts'
import { dates, datesToRate, received, schedule, sent } from '../own-dates.ts'

/** Invitations and dates of the signed-in person, as the schedule sorts them. */
export function useSchedule() {
  // Holds back useCurrent until ensureAuth has resolved. The permission for notifications is asked
  // for after that too.
  const isReady = ref(false)
  void useProfile()
    .ensureAuth()
    .then(() => {
      isReady.value = true
      void useLocalNotifications().requestPermission()
    })
  useCurrent(schedule, isReady)
  useNotices()

  const sorted = computed(() => sortDates(dates.value.value ?? []))
  // Before the list is read, map gives undefined and the set is empty, so no date owes feedback
  // yet.
  const unrated = computed(() => new Set(datesToRate.value.value?.map(({ scheduled_date_id: id }) => id)))
  return {
    received: computed(() =>
      (received.value.value ?? []).filter(
        one => one.status === 'Pending' && !isBlocked(one.sender_profile_secure_id),
      ),
    ),
    sent: computed(() => sent.value.value ?? []),
    upcoming: computed(() => sorted.value.upcoming),
    history: computed(() => sorted.value.history),
    // Both must hold: a completed date that isn't in the list to rate owes nothing.
    owesFeedback: ({ status, scheduled_date_id }: ScheduledDate) =>
      status === 'Completed' && unrated.value.has(scheduled_date_id),
    photoOf: usePhotos(),
  }
}
export type Schedule = ReturnType<typeof useSchedule>

/** Says what others do while the schedule is seen. */
function useNotices() {
  const [inFront, isInUse] = [useScreenInFront(), useScreenInUse()]
  const tell =
    (news: string, type: ToastType = 'info') =>
    () =>
      useToast().show(news, type)
  /** The person's own answer on another device comes the same way, and is no news. */
  const tellAnswer =
    (...words: Parameters<typeof tell>) =>
    (notice: DateInvitationNotice) => {
      // Both ids are compared as strings, since one may be a number and the other text: 7 and '7'
      // are the same invitation. A notice without an id becomes 'undefined', matches none and is
      // told.
      const id = String(notice?.invitation_id)
      // The received list holds invitations to this person. An answer to one of those was their
      // own, while any other id is taken for an invitation they sent.
      if (!received.value.value?.some(({ invitation_id }) => String(invitation_id) === id)) tell(...words)()
    }
  const notices: Listeners = {
    schedule_invitation_received: tell('New date invitation received!'),
    schedule_invitation_accepted: tellAnswer('Your invitation was accepted! 🎉', 'success'),
    schedule_invitation_rejected: tellAnswer('Your invitation was declined.'),
    schedule_invitation_withdrawn: tell('An invitation was withdrawn.'),
    schedule_invitation_cancelled: tell('An invitation was cancelled.'),
    scheduled_date_cancelled: tell('A scheduled date was cancelled.'),
  }
  let stopListening = () => {}
  // Wrapped in a function so that it calls whatever stopListening is at the end, not the empty one
  // of the start.
  onScopeDispose(() => stopListening())
  watch(
    () => isInUse.value && inFront.value,
    isShown => {
      // The former listeners go first, so no notice is told twice. Once hidden, an empty function
      // takes their place and may be called again without harm.
      stopListening()
      stopListening = isShown ? listen(useSocket(), notices) : () => {}
      if (isShown) void useFeatureGates().refresh(true)
    },
    { immediate: true },
  )
}

/** Faces of everybody in the lists, by their profiles. */
function usePhotos() {
  const photos = shallowReactive(new Map<string, string | null>())
  watch(
    [received.value, sent.value, dates.value],
    ([invitations = [], asked = [], agreed = []]) => {
      const ids = [
        ...invitations.map(one => one.sender_profile_secure_id),
        ...asked.map(one => one.receiver_profile_secure_id),
        ...agreed.map(one => one.other_user_profile_secure_id),
      ]
      // The set asks once for somebody who is in several lists, and people without an id are left
      // out.
      for (const id of new Set(ids))
        if (id && !photos.has(id)) {
          // Noted before the request goes out: the next change of a list finds the id and doesn't
          // ask again. Until the answer comes, the photo is null.
          photos.set(id, null)
          void useAvatarCache()
            .getAvatar(id)
            .then(photo => photos.set(id, photo))
        }
    },
    { immediate: true },
  )
  // Undefined for somebody not in the map, null while the photo is awaited or when there is none.
  return (id: string | null | undefined) => photos.get(id ?? '')
}
