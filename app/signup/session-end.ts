import { registrationKeys } from '#core/storage/registration.ts'
import type { SessionEnd } from '../session/end-session.ts'

export default {
  // Otherwise the next person on this phone would be given this age.
  forget: () => localStorage.removeItem(registrationKeys.birthday),
} satisfies SessionEnd
