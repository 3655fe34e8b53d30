import { useNetwork } from '../native/network.ts'

export const OFFLINE = 'You are offline. Please check your connection.'

/** For what goes out now or not at all: other writes wait in a queue for the network, and the person with them. */
export function needNetwork(): void {
  if (!useNetwork().online.value)
    throw Object.assign(new Error(OFFLINE), { isOffline: true, detail: OFFLINE })
}
