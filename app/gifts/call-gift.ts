import { readPreflight } from '#core/calls/api.ts'
import { useToast } from '#ui/useToast.ts'
import { useSocket } from '../realtime/useSocket.ts'

/** No gift is worth its money before the call can follow. */
export function canCallNow(): boolean {
  const can = useSocket().isConnected()
  if (!can) useToast().show('Not connected. Please wait...', 'error')
  return can
}

/**
 * What a call to somebody who asks for gifts still needs: one that was paid for a call that never came about still
 * counts. Undefined when there can be no call now; the person has been told.
 */
export async function missingForCall(profileSecureId: string) {
  if (!canCallNow()) return
  const { reason } = await readPreflight(profileSecureId).catch(() => ({ reason: 'unknown' as const }))
  if (reason === 'gift_required') return 'gift'
  if (reason === 'match_required') return 'match'
  if (reason !== 'unknown') return 'nothing'
  useToast().show('Could not start the call. Please try again.', 'error')
}
