import { isUnclear } from '../errors/unclear.ts'
import type { ActivityLogEntry } from '../records/account.ts'

/** Milliseconds by which the clocks of the device and the service may differ. */
const SKEW = 5000

/**
 * Changes the password. Where the answer got lost, the account's own log tells whether it was done: a second try would be
 * refused, since the password that it names is the old one by then.
 */
export async function passwordChange(
  send: () => Promise<unknown>,
  fetchActivity: () => Promise<ActivityLogEntry[]>,
): Promise<void> {
  const began = Date.now()
  try {
    await send()
  } catch (failure) {
    const isThis = ({ action, timestamp }: ActivityLogEntry) => {
      const at = Date.parse(timestamp)
      return action === 'PASSWORD_CHANGED' && at > began - SKEW && at < Date.now() + SKEW
    }
    if (!isUnclear(failure) || !(await fetchActivity().catch(() => [])).some(isThis)) throw failure
  }
}
