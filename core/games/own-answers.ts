// By itself: the app's start needs it, and nothing else of challenges.

/** A challenge waits for no answer any more: whoever lists or counts it drops it. */
export const tellAnswered = (id: string | number) =>
  window.dispatchEvent(new CustomEvent('games:invite-cancelled', { detail: { id } }))
