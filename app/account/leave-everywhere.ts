import { within } from '#core/time/within.ts'
import { usePushNotifications } from '../push/usePushNotifications.ts'
import { useVoipPush } from '../push/useVoipPush.ts'
import { useAuth } from '../session/useAuth.ts'

/** Milliseconds that the phone's tokens get to leave the backend. */
const PATIENCE = 3000

/**
 * Sends a request that ends every session of the account, then signs out here. `done` may tell so: signing out takes
 * earlier notices away. Until the sign-in screen stands, nobody is told of a session that ended.
 */
export async function leaveEverywhere(send: () => Promise<unknown>, done: () => void): Promise<void> {
  const shared = window.ApiUtils!
  shared._isLeaving = true
  try {
    // While the session still counts: otherwise the phone would go on showing the account's messages.
    await within(PATIENCE, usePushNotifications().unregister())
    await send()
  } catch (error) {
    shared._isLeaving = false
    void usePushNotifications().register()
    void useVoipPush().init()
    // It had ended before.
    if ((error as Error).message === 'Authentication required') shared._handleAuthFailure()
    throw error
  }
  try {
    const leaving = useAuth().logout()
    done()
    await leaving
  } finally {
    shared._isLeaving = false
  }
}
