import { atSessionEnd } from '#core/page/session-end.ts'
import type { CallType } from '#core/records/calls.ts'

/** How long the chat screen may take to open, in milliseconds. */
const VALID = 20_000

let intent: { profileSecureId: string; type: CallType; at: number } | null = null

function setCallIntent(profileSecureId: string, type: CallType) {
  if (profileSecureId && type) intent = { profileSecureId, type, at: Date.now() }
}

/** Gives the wanted call once, and only to the chat with that person. */
function takeCallIntent(profileSecureId: string): CallType | undefined {
  const taken = intent
  intent = null
  if (taken && taken.profileSecureId === profileSecureId && Date.now() - taken.at <= VALID) return taken.type
}

const clearCallIntent = () => {
  intent = null
}
atSessionEnd(clearCallIntent)

/** Hands a call from the screen where it was chosen to the chat that places it. */
export const useCallIntent = () => ({ setCallIntent, takeCallIntent, clearCallIntent })
