export interface FrameLoop {
  start(): void
  /** From inside a frame, too: no further one follows. */
  stop(): void
  readonly running: boolean
}

/**
 * Calls `frame` once for each picture of the display with the milliseconds since the last one, at most `capMs`,
 * so that a page that comes back from the background doesn't jump ahead.
 */
export function frameLoop(frame: (ms: number, now: number) => void, { capMs = 100 } = {}): FrameLoop {
  let request = 0
  let last = 0
  const next = (now: number) => {
    // The first frame's time can lie before the moment in which the loop was started.
    const ms = Math.min(capMs, Math.max(0, now - last))
    last = now
    request = requestAnimationFrame(next)
    frame(ms, now)
  }
  return {
    start() {
      cancelAnimationFrame(request)
      last = performance.now()
      request = requestAnimationFrame(next)
    },
    stop() {
      cancelAnimationFrame(request)
      request = 0
    },
    get running() {
      return request !== 0
    },
  }
}

/** The same interface for what moves by itself and needs a word only now and then. */
export function beatLoop(beat: (ms: number) => void, ms: number): FrameLoop {
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => {
    clearInterval(timer)
    timer = undefined
  }
  return {
    start() {
      stop()
      timer = setInterval(beat, ms, ms)
    },
    stop,
    get running() {
      return timer !== undefined
    },
  }
}

/** Browsers let timers of hidden pages run no more often. */
const HIDDEN_MS = 1000

/** Frames of a game whose opponent plays on, although a hidden page draws none. Alone, play rests. */
export function playLoop(frame: (ms: number, now: number) => void, isShared: () => boolean): FrameLoop {
  const seen = frameLoop(frame)
  const unseen = beatLoop(ms => document.hidden && isShared() && frame(ms, performance.now()), HIDDEN_MS)
  return {
    start() {
      seen.start()
      unseen.start()
    },
    stop() {
      seen.stop()
      unseen.stop()
    },
    get running() {
      return seen.running
    },
  }
}

/**
 * Turns frame times into equal steps, so that play runs at the same speed on every display.
 * `step` may return false to end the frame's remaining steps (the run is over).
 */
export function fixedSteps(step: () => unknown, stepMs = 1000 / 60) {
  let rest = 0
  const advance = (ms: number) => {
    rest += ms
    // Sixty frames of 16.66 ms are sixty steps: a hair less than a step counts as one.
    while (rest >= stepMs - 1e-3) {
      rest -= stepMs
      if (step() === false) {
        rest = 0
        return
      }
    }
  }
  advance.reset = () => {
    rest = 0
  }
  return advance
}
