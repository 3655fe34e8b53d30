let speaking: HTMLAudioElement | undefined

/** Nobody listens to two voice notes at once: the one before pauses. */
export function silenceOthers(player: HTMLAudioElement) {
  if (speaking !== player) speaking?.pause()
  speaking = player
}
