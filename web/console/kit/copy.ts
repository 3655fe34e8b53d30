/*
 * Copies a text and says in a toast whether that worked; a failed copy doesn't reject the returned
 * promise.
 */
import { useToast } from '#ui/useToast.ts'
import { copyText } from '#web/frame/copy-text.ts'

export const copyToClipboard = (text: string) =>
  copyText(text).then(
    () => useToast().show('Copied to clipboard', 'success'),
    () => useToast().show('Copy failed', 'error'),
  )
