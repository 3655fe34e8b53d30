import { computed, ref, watch } from 'vue'
import { asksSafetyCheck } from '#core/dates/safety.ts'
import { isDecided, isUnclear } from '#core/errors/unclear.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useToast } from '#ui/useToast.ts'
import { router } from '../../boot/router.ts'
import { useAvatarCache } from '../../person/useAvatarCache.ts'
import { useProfile } from '../../session/useProfile.ts'
import { dateOf, ratingOf, safetyCheckOf } from '../own-dates.ts'

/** One date as its screen shows it. What depends on the time is judged whenever it is read. */
export function useDateDetail(id: string) {
  const reading = dateOf(id)
  const [rating, safetyCheck] = [ratingOf(id), safetyCheckOf(id)]
  const date = reading.value
  const judgedAt = computed(() => reading.readAt.value || Date.now())
  const isInCheckTime = computed(() => !!date.value && asksSafetyCheck(date.value, judgedAt.value))

  const isReady = ref(false)
  void useProfile()
    .ensureAuth()
    .then(() => {
      isReady.value = true
      // Somebody waits for it, even if the list has told it before.
      void reading.read()
    })
  useCurrent([reading], isReady)
  useCurrent(
    [rating],
    computed(() => isReady.value && date.value?.status === 'Completed'),
  )
  useCurrent(
    [safetyCheck],
    computed(() => isReady.value && isInCheckTime.value),
  )
  watch(reading.error, error => {
    if (isDecided(error) && !isUnclear(error)) {
      useToast().show('Date not found or no longer accessible', 'error')
      void router.replace('/schedule')
    } else if (error && date.value)
      useToast().show("Couldn't update this date. Check your connection.", 'warning')
  })

  const photo = ref<string | null>(null)
  watch(
    () => date.value?.other_user_profile_secure_id,
    async person => {
      photo.value = person ? await useAvatarCache().getAvatar(person) : null
    },
    { immediate: true },
  )

  return {
    date,
    photo,
    isLoading: reading.isLoading,
    hasFailed: computed(() => !!reading.error.value),
    load: reading.read,
    /** Nobody knows until the service has said so; without its word, it may be tried. */
    hasRated: computed(() => rating.value.value ?? (rating.error.value ? false : undefined)),
    isAhead: computed(() => Date.parse(date.value?.datetime ?? '') > judgedAt.value),
    needsCheck: computed(
      () => isInCheckTime.value && !safetyCheck.value.value && !safetyCheck.isLoading.value,
    ),
  }
}
