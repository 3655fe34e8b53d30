/** A wait of which there is one at a time: the next takes the place of the last. */
export function limit() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  return {
    start(ms: number, passed: () => void) {
      stop()
      timer = setTimeout(passed, ms)
    },
    stop,
  }
}

/** How long a call rings, here or there. */
export const ringLimit = limit()
/** How long the two sides may take to be connected, at first and after a break. */
export const linkLimit = limit()
