/*
 * Shows toasts of each kind, then `showOnce` and `clear`. The handlers return what the call gives
 * and do nothing while `ToastUtils` is absent.
 */
import type { Subject } from '../subject.ts'

export default {
  title: 'Toasts',
  buttons: {
    Success: () => window.ToastUtils?.show('Verified! You can now send messages.', 'success'),
    Error: () => window.ToastUtils?.show('Could not open chat. Please try again.', 'error'),
    Warning: () =>
      window.ToastUtils?.show(
        'Attachments need a live connection. Text messages will queue offline.',
        'warning',
      ),
    // No kind is passed here, so `show` falls back on its own default.
    Info: () => window.ToastUtils?.show('Using your last known location'),
    'At once': () => window.ToastUtils?.showOnce('Dark theme', 'success'),
    'Clear all': () => window.ToastUtils?.clear(),
  },
} satisfies Subject
