/*
 * Gives one button for each kind of dialog. The handlers look up `window.DialogUtils` when
 * pressed, so it may be set after this module has loaded; while it is absent, a press does
 * nothing.
 */
import type { Subject } from '../subject.ts'

export default {
  title: 'Dialogs',
  buttons: {
    Error: () => window.DialogUtils?.error('Choose a time that is still to come.'),
    Success: () => window.DialogUtils?.success('Your photo is on your profile now.'),
    Warning: () => window.DialogUtils?.warning('You are far from the party.\nCheck in when you are there.'),
    Info: () => window.DialogUtils?.info('Parties show on the map a day before they begin.'),
    Confirm: () =>
      window.DialogUtils?.confirm('Cleo will be told that you can’t come.', 'Decline invitation', {
        confirmText: 'Decline',
        cancelText: 'Keep',
      }),
  },
} satisfies Subject
