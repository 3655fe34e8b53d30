/**
 * Calls `frame` where somebody can move: at once after `wake`, as long as it tells of a move, and every `paceMs` for
 * the bots. In between the page rests, and tiles glide without it.
 */
export function moveLoop(paceMs: number, frame: (now: number) => boolean) {
  let running = false
  let request = 0
  let botsAt = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  const next = (now: number) => {
    request = 0
    if (now - botsAt >= paceMs) botsAt = now
    const hasMoved = frame(now)
    if (!running) return
    clearTimeout(timer)
    if (hasMoved) wake()
    else timer = setTimeout(wake, botsAt + paceMs - now)
  }
  function wake() {
    if (running) request ||= requestAnimationFrame(next)
  }
  return {
    wake,
    start() {
      running = true
      botsAt = 0
      wake()
    },
    /** From inside a frame, too: no further one follows. */
    stop() {
      running = false
      clearTimeout(timer)
      cancelAnimationFrame(request)
      request = 0
    },
    get running() {
      return running
    },
  }
}
