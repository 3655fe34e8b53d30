// Browsers have locks; the page that unit tests run in doesn't.
const last = new Map<string, Promise<unknown>>()

if (globalThis.navigator && !navigator.locks)
  Object.defineProperty(navigator, 'locks', {
    value: {
      /** `given` ends with what is to run; options may stand before it. */
      request(name: string, ...given: unknown[]) {
        const run = given.at(-1) as () => unknown
        const turn = (last.get(name) ?? Promise.resolve()).then(run)
        last.set(
          name,
          turn.catch(() => {}),
        )
        return turn
      },
    },
  })
