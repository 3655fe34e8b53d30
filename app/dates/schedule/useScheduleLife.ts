/*
 * Loads the schedule at the start and again whenever it may have missed something. Events from the
 * socket reload it while it is shown, and so do its return to view when stale, a reconnection and
 * the app's return to the foreground. Until the first load is through, the last three stay quiet
 * and leave the reading to the start.
 */
import { computed, onScopeDispose, ref, watch } from 'vue'
import type { Listeners } from '#core/globals/realtime.ts'
import { listen } from '#core/realtime/listen.ts'
import type { DateInvitationNotice } from '#core/records/dates.ts'
import { useScreenInFront, useScreenInUse } from '#ui/screen.ts'
import { type ToastType, useToast } from '#ui/useToast.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useLocalNotifications } from '../../native/local-notifications.ts'
import { isNative } from '../../native/phone.ts'
import { useReconnect } from '../../realtime/on-reconnect.ts'
import { useSocket } from '../../realtime/useSocket.ts'
import { useProfile } from '../../session/useProfile.ts'
import { useFeatureGates } from '../../trust/useFeatureGates.ts'
import type { Schedule } from './useSchedule.ts'

/** Keeps the schedule current from its first moment to its last. Returns whether it was read for the first time. */
export function useScheduleLife({
  load,
  isStale,
  wasAsked,
}: Pick<Schedule, 'load' | 'isStale' | 'wasAsked'>) {
  const isReady = ref(false)

  const inFront = useScreenInFront()
  const isInUse = useScreenInUse()
  // In use and in front, both: a screen that lies under another one neither listens nor reloads on
  // reconnecting.
  const isShown = computed(() => isInUse.value && inFront.value)

  const tell =
    (news: string, type: ToastType = 'info') =>
    () => {
      useToast().show(news, type)
      void load()
    }
  /** The person's own answer on another device comes the same way, and is no news. */
  const tellAnswer =
    (...words: Parameters<typeof tell>) =>
    (notice: DateInvitationNotice) =>
      wasAsked(notice?.invitation_id) ? void load() : tell(...words)()
  const news: Listeners = {
    schedule_invitation_received: tell('New date invitation received!'),
    schedule_invitation_accepted: tellAnswer('Your invitation was accepted! 🎉', 'success'),
    schedule_invitation_rejected: tellAnswer('Your invitation was declined.'),
    schedule_invitation_withdrawn: tell('An invitation was withdrawn.'),
    schedule_invitation_cancelled: tell('An invitation was cancelled.'),
    scheduled_date_cancelled: tell('A scheduled date was cancelled.'),
  }
  let stopListening = () => {}
  onScopeDispose(() => stopListening())
  watch(
    isShown,
    shown => {
      stopListening()
      // Listening starts even before the first load is through, so news of that time isn't lost.
      stopListening = shown ? listen(useSocket(), news) : () => {}
      if (!shown || !isReady.value) return
      void useFeatureGates().refresh(true)
      // Nothing was heard while the screen was hidden, so a stale list is read again on return.
      if (isStale()) void load()
    },
    { immediate: true },
  )
  // A phone stops the app out of sight: whatever was told meanwhile is missing.
  useWindowEvent('lu:app-state-change', ({ detail }) => {
    // Doesn't ask whether the screen is in front, so the list is current even when another one
    // covers it. In a browser this does nothing.
    if (isNative() && detail.isActive && isReady.value) void load()
  })

  useReconnect(() => isShown.value && isReady.value && load())

  // The order counts: the sign-in comes before anything is read, and isReady turns true only after
  // load has resolved. The permission and the gates aren't waited for, so neither delays the list.
  async function begin() {
    await useProfile().ensureAuth()
    void useLocalNotifications().requestPermission()
    void useFeatureGates().refresh()
    await load()
    isReady.value = true
  }
  void begin()
  return isReady
}
