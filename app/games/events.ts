import type { Listeners } from '#core/globals/realtime.ts'
import { useSound } from '../settings/useSound.ts'

/** The shared realtime module shows the notices and tells the window; the sound is left to the app's settings. */
export default {
  game_invite: () => useSound().playInviteSound(),
} satisfies Listeners
