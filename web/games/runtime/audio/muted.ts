/** Whether a game is to be silent, by its own key in local storage. */
export function readMuted(key: string): boolean {
  try {
    return localStorage.getItem(key) === '1'
  } catch {
    return false
  }
}

export function keepMuted(key: string, muted: boolean) {
  try {
    localStorage.setItem(key, muted ? '1' : '0')
  } catch {}
}
