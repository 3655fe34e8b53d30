import type { GameInviteNotice } from '#core/records/games.ts'

/** A challenge was accepted or declined here: whoever lists or counts it drops it. */
export const tellAnswered = (id: GameInviteNotice['id']) =>
  window.dispatchEvent(new CustomEvent('games:invite-cancelled', { detail: { id } }))
