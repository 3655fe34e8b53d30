import { useToast } from '#ui/useToast.ts'

/** No gift is worth its money before the call can follow. */
export function canCallNow(): boolean {
  const can = window.GlobalSocketManager?.getSocket()?.connected === true
  if (!can) useToast().show('Not connected. Please wait…', 'error')
  return can
}
