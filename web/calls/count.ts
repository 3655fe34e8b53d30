import { durationText } from '#core/calls/duration.ts'

/** Shows the time since then, once a second. */
export function count(place: HTMLElement, since: number): () => void {
  const tell = () => {
    place.textContent = durationText(Math.max(0, Math.floor((Date.now() - since) / 1000)))
  }
  tell()
  const timer = setInterval(tell, 1000)
  return () => clearInterval(timer)
}
