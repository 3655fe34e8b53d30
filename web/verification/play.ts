/** A sound of the checks. Nothing depends on it. */
export async function play(sound: 'playNotification' | 'playProcessing' | 'playSuccess') {
  try {
    await window.SoundUtils?.[sound]()
  } catch (error) {
    console.warn('[Sound]', error)
  }
}
