import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { sortDates } from '#core/dates/tabs.ts'
import type { DateInvitation, ScheduledDate } from '#core/records/dates.ts'
import { isBlocked } from '../../person/blocks.ts'
import { useAvatarCache } from '../../person/useAvatarCache.ts'
import { sameSession } from '../../session/same-session.ts'
import { noteInvitations } from '../../shell/tab-counts.ts'
import { fetchDates, fetchDatesToRate, fetchReceivedInvitations, fetchSentInvitations } from '../api.ts'
import { learnDates } from '../known-dates.ts'

/** Milliseconds for which a list counts as current. */
const FRESH = 45_000

/** Invitations and dates of the signed-in person. A list that couldn't be read stays as it was. */
export function useSchedule() {
  const received = shallowRef<DateInvitation[]>([])
  const sent = shallowRef<DateInvitation[]>([])
  const dates = shallowRef<ReturnType<typeof sortDates>>({ upcoming: [], history: [] })
  const unrated = shallowRef<ReadonlySet<number>>(new Set())
  /** Every invitation that others have sent, answered or not. */
  const idsReceived = new Set<string>()
  const photos = shallowReactive(new Map<string, string | null>())
  const hasFailed = ref(false)
  /** When a load last brought anything. */
  const loadedAt = ref(0)
  const isSame = sameSession()

  async function load() {
    hasFailed.value = false
    const [invitations, agreed, asked, toRate] = await Promise.allSettled([
      fetchReceivedInvitations(),
      fetchDates(),
      fetchSentInvitations(),
      fetchDatesToRate(),
    ])
    if (!isSame()) return
    if ([invitations, agreed, asked, toRate].every(({ status }) => status === 'rejected')) {
      hasFailed.value = true
      return
    }
    if (invitations.status === 'fulfilled') {
      for (const { invitation_id } of invitations.value) idsReceived.add(String(invitation_id))
      received.value = invitations.value.filter(({ status }) => status === 'Pending')
      noteInvitations(invitations.value)
    }
    if (agreed.status === 'fulfilled') {
      dates.value = sortDates(agreed.value)
      unrated.value = new Set(
        toRate.status === 'fulfilled' ? toRate.value.map(({ scheduled_date_id: id }) => id) : [],
      )
      learnDates(agreed.value)
    }
    if (asked.status === 'fulfilled') sent.value = asked.value
    loadedAt.value = Date.now()
    void findPhotos()
  }

  function findPhotos() {
    const ids = [
      ...received.value.map(one => one.sender_profile_secure_id),
      ...sent.value.map(one => one.receiver_profile_secure_id),
      ...[...dates.value.upcoming, ...dates.value.history].map(one => one.other_user_profile_secure_id),
    ]
    for (const id of new Set(ids))
      if (id && !photos.has(id)) {
        photos.set(id, null)
        void useAvatarCache()
          .getAvatar(id)
          .then(photo => photos.set(id, photo))
      }
  }

  const remove = (list: typeof received, id: DateInvitation['invitation_id']) => {
    list.value = list.value.filter(({ invitation_id }) => invitation_id !== id)
  }

  return {
    received: computed(() => received.value.filter(one => !isBlocked(one.sender_profile_secure_id))),
    sent,
    upcoming: computed(() => dates.value.upcoming),
    history: computed(() => dates.value.history),
    owesFeedback: ({ status, scheduled_date_id }: ScheduledDate) =>
      status === 'Completed' && unrated.value.has(scheduled_date_id),
    wasAsked: (id: unknown) => idsReceived.has(String(id)),
    photoOf: (id: string | null | undefined) => photos.get(id ?? ''),
    isFirstLoad: computed(() => !loadedAt.value && !hasFailed.value),
    hasFailed,
    isStale: () => hasFailed.value || Date.now() - loadedAt.value > FRESH,
    load,
    removeReceived: (id: DateInvitation['invitation_id']) => remove(received, id),
    removeSent: (id: DateInvitation['invitation_id']) => remove(sent, id),
  }
}
export type Schedule = ReturnType<typeof useSchedule>
