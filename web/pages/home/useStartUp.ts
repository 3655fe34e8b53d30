/*
 * Brings the home page up: the profile is asked for first, whoever still needs onboarding is sent
 * there, and everybody else is greeted before isReady turns true. That flag is handed to
 * useCurrent with the three lists, which realtime events expire until the scope ends. The first
 * run starts by itself; the returned start serves another attempt after hasFailed.
 */
import { onScopeDispose, ref } from 'vue'
import { conversations } from '#core/chat/own-conversations.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useCurrent } from '#ui/useCurrent.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { listenWhenConnected } from '#web/realtime/when-connected.ts'
import { comingDates, nearbyParties } from './parts.ts'
import { greet } from './state.ts'

/** Who has finished it elsewhere isn't asked again: that is in the storage by now. */
const needsOnboarding = ({ onboarding_completed }: OwnProfile) =>
  !localStorage.getItem(sessionKeys.onboardingCompleted) &&
  (onboarding_completed === false || localStorage.getItem(sessionKeys.onboardingNeeded) === '1')

export function useStartUp() {
  const isReady = ref(false)
  const hasFailed = ref(false)
  useCurrent([conversations, comingDates, nearbyParties], isReady)
  onScopeDispose(
    listenWhenConnected({
      new_message: conversations.expire,
      schedule_invitation_accepted: comingDates.expire,
      scheduled_date_cancelled: comingDates.expire,
    }),
  )

  // Profiles read before start has finished are passed over, so nobody is greeted on the way to
  // onboarding or before the header is loaded.
  useWindowEvent('lu:profile-read', ({ detail }) => isReady.value && greet(detail))

  async function start() {
    hasFailed.value = false
    const profile = await window.ProfileCache?.ensureAuthenticated()
    if (!profile) {
      // Otherwise the sign-in is on its way.
      hasFailed.value = !window.ProfileCache?._redirecting
      return
    }
    if (needsOnboarding(profile)) return goTo('onboarding')
    await window.HeaderComponent?.ensureLoaded()
    greet(profile)
    isReady.value = true
  }
  void start()
  return { hasFailed, start }
}
