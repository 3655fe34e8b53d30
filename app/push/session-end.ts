import { clearDeliveredNotifications } from '../native/push.ts'
import type { SessionEnd } from '../session/end-session.ts'
import { removeTokens } from './device-tokens.ts'

export default {
  leave: accessToken => {
    removeTokens(accessToken)
    // They tell of the person's affairs, and would open for the next one.
    clearDeliveredNotifications()
  },
} satisfies SessionEnd
