import { endSession } from '#core/page/end-session.ts'

/** Signs out here, which the backend is told of, and leaves for the landing page or another one. */
export function signOut(isWished = true, leaveFor = `/?logout=${Date.now()}`) {
  endSession(isWished ? 'wished' : 'expired')
  location.replace(location.origin + leaveFor)
}
