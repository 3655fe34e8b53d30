/** Asks before something that can't be taken back. Where nobody can be asked, it isn't done. */
export const isSure = async (title: string, message: string): Promise<boolean> =>
  (await window.DialogUtils?.show(message, title, 'warning', {
    showCancel: true,
    confirmText: title,
    cancelText: 'Cancel',
  }).catch(() => false)) ?? false
