/*
 * Shares the public link to a stream's replay and tells the person when it was copied or couldn't
 * be shared. One share runs at a time.
 */
import { readonly, ref } from 'vue'
import { segment } from '#core/text/segment.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useShare } from '../../native/share.ts'

/** The public web site. Inside the phone, the page's own origin is the phone. */
function siteOrigin(): string {
  const { PUBLIC_WEB_ORIGIN, WEB_ORIGIN } = window.AppConfig ?? {}
  const { origin } = window.location
  const isPublic = origin.startsWith('http') && !origin.includes('localhost')
  return PUBLIC_WEB_ORIGIN || WEB_ORIGIN || (isPublic ? origin : __SITE_ORIGIN__)
}

/** Hands on the address of a stream. */
export function useReplayShare(id: string, text: () => string) {
  const isSharing = ref(false)

  async function share() {
    void useHaptics().impact('medium')
    if (isSharing.value) return
    // Set before the first `await`, so a second tap meanwhile gets its haptic but no second sheet.
    isSharing.value = true
    const { show } = useToast()
    try {
      const outcome = await useShare().shareLink({
        title: 'Watch my live replay',
        text: text(),
        url: `${siteOrigin()}/live/${segment(id)}`,
        dialogTitle: 'Share your replay',
      })
      if (outcome === 'copied') show('Replay link copied to clipboard', 'success')
    } catch {
      show('Could not open share', 'error')
    }
    // Reached after a failure too, as the `catch` doesn't throw again.
    isSharing.value = false
  }
  return { isSharing: readonly(isSharing), share }
}
