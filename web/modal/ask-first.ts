import type { DialogOptions } from '#core/globals/dialogs.ts'

/** Whether the person is sure. */
export const askFirst = async (
  message: string,
  title: string | undefined,
  options: DialogOptions,
): Promise<boolean> =>
  window.DialogUtils
    ? window.DialogUtils.confirm(message, title, options).catch(() => false)
    : window.confirm(message)
