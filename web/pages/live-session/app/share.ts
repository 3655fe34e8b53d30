import { fetchShareToken } from '#core/live/api.ts'
import type { LiveSessionId } from '#core/records/live.ts'
import { useToast } from '#ui/useToast.ts'
import { copyText } from '#web/frame/copy-text.ts'

const named = (error: unknown, name: string) => (error as Error)?.name === name

/** Gives the link to the system's own sheet; false where that can't take it. */
async function openSheet(url: string): Promise<boolean> {
  if (!navigator.share) return false
  try {
    await navigator.share({ title: 'Join my private live', url })
  } catch (error) {
    // Closed again: nothing has failed.
    if (named(error, 'AbortError')) return true
    // The browser opens the sheet right after a press only, and making the link may have taken longer.
    if (named(error, 'NotAllowedError')) return false
    throw error
  }
  return true
}

/** Shares the link that lets others into a private session of one's own. */
export async function sharePrivateLink(id: LiveSessionId) {
  const { show } = useToast()
  try {
    const token = (await fetchShareToken(id))?.token
    if (!token) throw new Error('The link came without its key')
    const url = `${location.origin}/live/session?id=${encodeURIComponent(id)}&k=${encodeURIComponent(token)}`
    if (await openSheet(url)) return
    await copyText(url)
    show('Private link copied', 'success')
  } catch (error) {
    console.warn('[live-session] sharePrivateLink failed:', error)
    show('Could not create link', 'error')
  }
}
