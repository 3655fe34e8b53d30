// Browsers have locks; the page that unit tests run in doesn't.
const last = new Map<string, Promise<unknown>>()

if (globalThis.navigator && !navigator.locks)
  Object.defineProperty(navigator, 'locks', {
    value: {
      request(name: string, run: () => Promise<unknown>) {
        const turn = (last.get(name) ?? Promise.resolve()).then(run)
        last.set(
          name,
          turn.catch(() => {}),
        )
        return turn
      },
    },
  })
