/** Empties the tab's storage but for what is `kept`. */
export function clearTab(kept: readonly string[] = []) {
  const values = kept.map(key => [key, sessionStorage.getItem(key)] as const)
  sessionStorage.clear()
  for (const [key, value] of values) if (value !== null) sessionStorage.setItem(key, value)
}
