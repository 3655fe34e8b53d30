import { shallowReadonly, shallowRef } from 'vue'
import type { LiveMatchRequest } from '#core/records/live.ts'
import { useTimer } from '#ui/useTimer.ts'

/** Milliseconds: how long one shows, and the pause in which the sheet opens that somebody asked for. */
const SHOWN = 5000
const PAUSE = 300

/** A match request in passing; or the word that one's own has arrived, which nobody has to answer. */
export interface PopIn {
  sender_nickname?: string
  sender_photo_url?: string | null
  ack?: boolean
  request?: LiveMatchRequest
}

/** Shows one after the other. */
export function useRequestQueue() {
  const current = shallowRef<PopIn | null>(null)
  const waiting: PopIn[] = []
  let isPausing = false

  function next() {
    isPausing = false
    current.value = waiting.shift() ?? null
    if (current.value) showing.start()
    else showing.stop()
  }
  const showing = useTimer(next, SHOWN)
  const pausing = useTimer(next, PAUSE)

  function enqueue(popIn: PopIn) {
    waiting.push(popIn)
    if (!current.value && !isPausing) next()
  }
  /** The person looks at it now: the next one waits for the sheet. */
  function view(): LiveMatchRequest | undefined {
    const viewed = current.value?.request
    showing.stop()
    current.value = null
    isPausing = true
    pausing.start()
    return viewed
  }
  return { current: shallowReadonly(current), enqueue, dismiss: next, view }
}
