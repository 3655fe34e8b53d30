import { useToast } from '#ui/useToast.ts'
import { dismissedTips, storeDismissed } from '#web/tips/dismissed.ts'

const TIP = 'first_messages'
/** Milliseconds until the notice comes, and for which it stays. */
const PAUSE = 800
const SHOWN = 6000

/** Once in each browser. */
export function greetFirstVisit() {
  if (dismissedTips().has(TIP)) return
  storeDismissed(TIP)
  setTimeout(
    () =>
      useToast().show(
        'Your messages are encrypted and scanned for scam patterns. Tap the flag icon to report suspicious behavior.',
        'info',
        SHOWN,
      ),
    PAUSE,
  )
}
