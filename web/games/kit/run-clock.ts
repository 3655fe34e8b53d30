/** The page's clock in milliseconds. Alone, it stands still while another app or tab is in front. */
export function runClock(isShared: () => boolean) {
  let away = 0
  let stoodAt: number | undefined
  const now = () => (stoodAt ?? performance.now()) - away
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) {
      if (!isShared()) stoodAt ??= performance.now()
    } else if (stoodAt !== undefined) {
      away += performance.now() - stoodAt
      stoodAt = undefined
    }
  })
  return now
}
