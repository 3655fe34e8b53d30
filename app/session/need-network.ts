import { OFFLINE } from '#core/errors/offline.ts'
import { useNetwork } from '../native/network.ts'

/**
 * For what happens now or not at all: writes wait in a queue for the network, and the person with them. A single request
 * says `{ now: true }` instead.
 */
export function needNetwork(): void {
  if (!useNetwork().online.value)
    throw Object.assign(new Error(OFFLINE), { isOffline: true, detail: OFFLINE })
}
