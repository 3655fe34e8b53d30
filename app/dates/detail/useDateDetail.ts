import { computed, ref, shallowRef } from 'vue'
import { asksSafetyCheck } from '#core/dates/safety.ts'
import { isDecided, isUnclear } from '#core/errors/unclear.ts'
import type { MeetingDetails, ScheduledDate } from '#core/records/dates.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { router } from '../../boot/router.ts'
import { useAvatarCache } from '../../person/useAvatarCache.ts'
import { useReconnect } from '../../realtime/on-reconnect.ts'
import { useProfile } from '../../session/useProfile.ts'
import { fetchDate, fetchFeedbackStatus, fetchSafetyCheck } from '../api.ts'
import { knownDate, learnDates } from '../known-dates.ts'

/** One date as its screen shows it. What depends on the time is judged whenever it is read. */
export function useDateDetail(id: () => string) {
  const date = shallowRef<ScheduledDate | undefined>(knownDate(id()))
  const judgedAt = ref(Date.now())
  const isLoading = ref(true)
  const photo = ref<string | null>(null)
  const hasRated = ref(false)
  const hasChecked = ref(false)
  const isLeft = useIsLeft()
  /** Shown from memory, since there was no answer. */
  let isOld = false

  async function load() {
    isLoading.value = true
    try {
      const read = await fetchDate(id())
      if (isLeft()) return
      date.value = read
      isOld = false
      judgedAt.value = Date.now()
      learnDates([read])
      askMore(read)
    } catch (error) {
      if (isLeft()) return
      // Without a network, somebody who is on the way still needs the place, and the call for help.
      const isRefused = isDecided(error) && !isUnclear(error)
      if (date.value && !isRefused) {
        isOld = true
        useToast().show("Couldn't update this date. Check your connection.", 'warning')
      } else {
        useToast().show('Date not found or no longer accessible', 'error')
        void router.replace('/schedule')
      }
    }
    isLoading.value = false
  }

  async function findPhoto() {
    const person = date.value?.other_user_profile_secure_id
    if (person) photo.value = await useAvatarCache().getAvatar(person)
  }
  function askMore(read: ScheduledDate) {
    void findPhoto()
    const isYes = (question: Promise<boolean | undefined>) => question.then(Boolean, () => false)
    if (read.status === 'Completed')
      void isYes(fetchFeedbackStatus(id()).then(reply => reply?.submitted)).then(yes => {
        hasRated.value = yes
      })
    if (asksSafetyCheck(read))
      void isYes(fetchSafetyCheck(id()).then(reply => reply?.completed)).then(yes => {
        hasChecked.value ||= yes
      })
  }

  async function open() {
    await useProfile().ensureAuth()
    await load()
  }
  void findPhoto()
  void open()
  useReconnect(() => isOld && load())

  return {
    date,
    isLoading,
    photo,
    hasRated,
    hasChecked,
    isAhead: computed(() => Date.parse(date.value?.datetime ?? '') > judgedAt.value),
    needsCheck: computed(
      () => !!date.value && asksSafetyCheck(date.value, judgedAt.value) && !hasChecked.value,
    ),
    load,
    /** What a reply leaves out stays as it is. */
    describe(details: Partial<MeetingDetails>) {
      if (!date.value) return
      date.value = { ...date.value, ...details }
      learnDates([date.value])
    },
  }
}
