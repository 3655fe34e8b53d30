import { frame } from './state.ts'

/**
 * Several questions may be on their way at once, and only the newest may answer, to the page that asked:
 * `const isNewest = begin()` before the wait, `if (!isNewest()) return` after it.
 */
export function newest() {
  let latest = 0
  return () => {
    const mine = ++latest
    return () => mine === latest && !frame.isLeft
  }
}
