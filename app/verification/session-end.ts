import { verificationTabKeys } from '#core/storage/verification.ts'
import type { SessionEnd } from '../session/end-session.ts'

export default {
  // Otherwise the next person would be congratulated on this one's face check, and spared its explanation.
  forget() {
    for (const key of Object.values(verificationTabKeys)) sessionStorage.removeItem(key)
  },
} satisfies SessionEnd
