/** Runs `end` whenever the session in this window ends. The returned function stops that. */
export function atSessionEnd(end: () => unknown): () => void {
  window.addEventListener('lu:logout', end)
  return () => window.removeEventListener('lu:logout', end)
}
