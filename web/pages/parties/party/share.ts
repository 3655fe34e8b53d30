import type { Party } from '#core/records/parties.ts'
import { copyText } from '#web/frame/copy-text.ts'

/** Whether the link left through the browser's share sheet, or was meant to stay. */
async function handedOver(data: ShareData): Promise<boolean> {
  if (!navigator.share) return false
  try {
    await navigator.share(data)
    return true
  } catch (error) {
    if ((error as Error).name === 'AbortError') return true
    console.warn('Sharing failed:', error)
    return false
  }
}

/** Hands on a link that opens the party; where that can't be done, the link is copied. */
export async function shareParty({ party_id, party_title: title }: Party) {
  const url = `${location.origin}/parties?party=${party_id}`
  if (await handedOver({ title, text: `Check out this party: ${title}`, url })) return
  try {
    await copyText(url)
    window.ToastUtils?.show('Link copied to clipboard!', 'success')
  } catch {
    window.ToastUtils?.show('Failed to copy link', 'error')
  }
}
