/** Gives a player its stream. One that plays it already is left alone, so that the picture doesn't start anew. */
export function play(player: HTMLMediaElement | null, stream: MediaStream | null | undefined, muted = false) {
  if (!player) return
  if (player.srcObject !== (stream ?? null)) player.srcObject = stream ?? null
  player.muted = muted
  player.autoplay = true
  if (player instanceof HTMLVideoElement) player.playsInline = true
  const waits = player.paused || player.readyState < HTMLMediaElement.HAVE_CURRENT_DATA
  // Refused before a first gesture: it plays as soon as it may.
  if (stream && waits) player.play()?.catch(() => {})
}

/** Lets go of the stream, which others may go on playing. */
export function unplug(player: HTMLMediaElement | null) {
  if (!player) return
  player.pause()
  player.srcObject = null
}
