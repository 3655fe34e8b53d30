// The one place that names the two events of a session's end. They reach every script of the window, whichever of them
// ended it.

function hear(name: 'lu:session-ending' | 'lu:logout', run: (event: CustomEvent) => unknown) {
  const listener = (event: CustomEvent) => void run(event)
  window.addEventListener(name, listener)
  return () => window.removeEventListener(name, listener)
}

/** Runs `end` whenever the session in this window has ended: nobody is signed in any more. The returned function stops that. */
export const atSessionEnd = (end: () => unknown): (() => void) => hear('lu:logout', () => end())

/**
 * Runs `leave` right before that, while the connection stands, for what has to be told under the person's name. Gets
 * the access token, which is erased right after; none where another tab has ended the session. Nobody waits.
 */
export const beforeSessionEnd = (leave: (accessToken: string | null) => unknown): (() => void) =>
  hear('lu:session-ending', ({ detail }) => leave(detail.accessToken))

/** For whoever ends a session. */
export const tellSessionEnds = (accessToken: string | null) =>
  window.dispatchEvent(new CustomEvent('lu:session-ending', { detail: { accessToken } }))
export const tellSessionEnded = () => window.dispatchEvent(new CustomEvent('lu:logout'))
