import { endSession, fetchHosted } from '#core/live/api.ts'
import { isAnswerTo } from '#core/live/wish.ts'
import type { LiveSessionCreateRequest } from '#core/records/live.ts'
import { liveTabKeys } from '#core/storage/live.ts'

/** Milliseconds. By then the backend has ended a stream that nobody came to host. */
const SILENCE = 120_000
/** By as much, the clocks here and there may differ. */
const LEEWAY = 30_000

interface Start {
  wish: LiveSessionCreateRequest
  at: number
}
const readStart = (): Partial<Start> => JSON.parse(sessionStorage.getItem(liveTabKeys.starting) ?? '{}')
/** Kept from "Go Live!" until the stream's own page is reached. */
export const keepStart = (wish: LiveSessionCreateRequest) =>
  sessionStorage.setItem(liveTabKeys.starting, JSON.stringify({ wish, at: Date.now() } satisfies Start))
export const forgetStart = () => sessionStorage.removeItem(liveTabKeys.starting)

/** Whoever has turned back before that isn't live: ends what begins without them, which may take a while. */
export async function endLeftStart() {
  const { wish, at = 0 } = readStart()
  for (let pause = 2000; wish && Date.now() - at < SILENCE; pause *= 2) {
    const hosted = await fetchHosted().catch(() => null)
    // They have pressed the button again.
    if (readStart().at !== at) return
    // One of before goes on, on the phone perhaps.
    if (hosted && isAnswerTo(wish, hosted) && Date.parse(hosted.started_at) > at - LEEWAY) {
      forgetStart()
      return void (await endSession(hosted.live_session_id).catch(() => {}))
    }
    await new Promise(resolve => setTimeout(resolve, pause))
  }
}
