import { failureText } from '#core/errors/unclear.ts'
import { changeInterests, MAX_STATUSES, switchStatus } from '#core/find-me/own-statuses.ts'

async function change(how: Parameters<typeof changeInterests>[0]) {
  try {
    await changeInterests(how)
  } catch (error) {
    console.warn('[FindMe] Failed to save statuses:', error)
    window.ToastUtils?.show(failureText(error, 'Your interests could not be saved'), 'error')
  }
}

/** Whoever carries as many as there is room for, and wants one more, hears that from `onFull`. */
export const switchInterest = (name: string, onFull?: () => void) =>
  change(names => {
    const next = switchStatus(names, name)
    if (next.length <= MAX_STATUSES) return next
    onFull?.()
    return names
  })
export const chooseInterests = (names: readonly string[]) => change(() => names)
