import { sendSecondFactor } from '#web/registration/api.ts'
import { dropSession, startSession } from '#web/session/start-session.ts'
import { whoIsHere } from '#web/session/tokens.ts'
import { refusalText } from './refusal.ts'

const fingerprint = () =>
  window.AuthUtils?.getFingerprint?.() || window.AppConfig?.getDeviceFingerprint?.() || ''

/** Ends a sign-in with its code. Returns what to say then, and throws what went wrong, in words. */
export async function verifyMFA(pending_id: string, code: string): Promise<string> {
  const device = fingerprint()
  if (!device) throw new Error('Device fingerprint unavailable. Please refresh the page and try again.')
  const person = whoIsHere()
  const { ok, body } = await answerTo({ pending_id, code, fingerprint: device })
  if (!ok || typeof body.access_token !== 'string') throw new Error(refusalText(body))
  // The code is used up, but its owner has made room for somebody else, in another tab.
  if (whoIsHere() !== person) throw new Error('Somebody else has signed in here meanwhile.')
  dropSession()
  startSession(body.access_token)
  return 'Verification successful! Redirecting...'
}

async function answerTo(request: Parameters<typeof sendSecondFactor>[0]) {
  try {
    const reply = await sendSecondFactor(request)
    if (reply.status >= 500) throw new Error(`Answered with ${reply.status}`)
    return { ok: reply.ok, body: Object(await reply.json()) as Record<string, unknown> }
  } catch (cause) {
    throw new Error('Network error. Please check your connection and try again.', { cause })
  }
}
