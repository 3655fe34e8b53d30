/**
 * A placeholder may give way to what it stood for under the finger, whose events then reach nobody but the placeholder.
 * This hands them on, until the returned function is called.
 */
export function followLostTouch(
  touched: EventTarget | null,
  on: { move: (event: TouchEvent) => unknown; end: () => unknown; cancel: () => unknown },
): () => void {
  const following = new AbortController()
  const { signal } = following
  const hear = (name: string, tell: (event: TouchEvent) => unknown) =>
    touched?.addEventListener(
      name,
      event => {
        if (!(touched as Element).isConnected) tell(event as TouchEvent)
      },
      { signal },
    )
  hear('touchmove', on.move)
  hear('touchend', on.end)
  hear('touchcancel', on.cancel)
  return () => following.abort()
}
