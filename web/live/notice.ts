import { liveTabKeys } from '#core/storage/live.ts'
import { useToast } from '#ui/useToast.ts'

/** Leaves word for the list of streams, or for a stream's page, since a notice on this page goes with it. */
export const leaveNotice = (text: string) => sessionStorage.setItem(liveTabKeys.notice, text)

/** Says what was left, once. */
export function sayNotice() {
  const text = sessionStorage.getItem(liveTabKeys.notice)
  sessionStorage.removeItem(liveTabKeys.notice)
  if (text) useToast().showOnce(text, 'info')
}
