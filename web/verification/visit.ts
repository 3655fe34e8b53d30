import { onScopeDispose } from 'vue'
import { useWindowEvent } from '#ui/useWindowEvent.ts'

let visit = 0

/** What `work` gives, as long as the page is there. Once somebody has left it, whoever waits here never goes on. */
export async function here<T>(work: Promise<T>): Promise<T> {
  const mine = visit
  try {
    return await work
  } finally {
    if (mine !== visit) await new Promise(() => {})
  }
}

export const pause = (ms: number) => here(new Promise<void>(done => setTimeout(done, ms)))

/** Runs `end` however the page goes: unloaded, put aside for a step back, or swapped for another one during a call. */
export function useVisitEnd(end: () => unknown) {
  const leave = () => {
    visit++
    end()
  }
  useWindowEvent('beforeunload', leave)
  // Phones often skip the one before.
  useWindowEvent('pagehide', leave)
  onScopeDispose(leave)
}
