import { createWebHashHistory, type HistoryState, type RouterHistory } from 'vue-router'
import { atSessionEnd } from '#core/page/session-end.ts'
import { within } from '#core/time/within.ts'

/** Milliseconds that the browser may take for the way back. */
const PATIENCE = 1000

let clearing: Promise<unknown> = Promise.resolve()
/** Whoever navigates after the end of a session waits for it. */
export const wayBackCleared = () => clearing

interface Entry {
  /** The router's count of entries, and its value at the first one that this page made. */
  position: number
  first?: number
}

/**
 * The app's history. Its entries name chats and profiles, so the end of a session takes them all away: the next person
 * finds nothing behind the present screen, and nothing before it.
 */
export function personalHistory(): RouterHistory {
  const history = createWebHashHistory()
  const { push, replace } = history
  const entry = () => history.state as HistoryState & Entry
  const first = entry().first ?? entry().position
  /** The entry on top only holds the place of the next screen. */
  let isVacant = false

  async function clear() {
    // Frames have entries of their own among the app's, so that one jump may fall short.
    for (let position = Number.POSITIVE_INFINITY; first < entry().position && entry().position < position; ) {
      position = entry().position
      const arrived = new Promise(resolve => window.addEventListener('popstate', resolve, { once: true }))
      history.go(first - position, false)
      await within(PATIENCE, arrived)
    }
    replace('/explorer')
    // Only a new entry makes the browser drop those that came after this one.
    push('/login', { first })
    isVacant = true
  }
  atSessionEnd(() => {
    clearing = clearing.then(clear)
  })

  return Object.assign(history, {
    push(to: string, data?: HistoryState) {
      if (isVacant) history.replace(to, data)
      else push(to, { ...data, first })
    },
    replace(to: string, data?: HistoryState) {
      isVacant = false
      replace(to, data)
    },
  })
}
