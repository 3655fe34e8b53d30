import { sessionKeys } from '#core/storage/session.ts'

/** Milliseconds for the way to the provider and back. */
const LIFETIME = 15 * 60_000

/** Notes that this device has begun a sign-in with a provider: anybody can write a link that looks like its end. */
export const markProviderBegan = () =>
  localStorage.setItem(sessionKeys.providerBegan, String(Date.now() + LIFETIME))

export const hasProviderBegun = () => Date.now() <= Number(localStorage.getItem(sessionKeys.providerBegan))

/** Only a sign-in uses it up, never a link that is refused. */
export const forgetProviderBegan = () => localStorage.removeItem(sessionKeys.providerBegan)
