const FILE_REQUEST_MAX_CONCURRENT = 4

let running = 0
const waiting: (() => void)[] = []

/** Runs requests for files, a few at once, in the order in which they were asked for. */
export async function enqueueFileRequest<T>(request: () => T | Promise<T>): Promise<T> {
  if (running < FILE_REQUEST_MAX_CONCURRENT) running++
  else await new Promise<void>(resolve => waiting.push(resolve))
  try {
    return await request()
  } finally {
    // Whoever waited longest takes this one's place.
    const next = waiting.shift()
    if (next) next()
    else running--
  }
}
