import { deviceKeys } from '#core/storage/device.ts'
import { type Category, recordConsent } from './api.ts'

/** The cookie policy that is asked about. */
const VERSION = '1.0'

export const isAnswered = () => localStorage.getItem(deviceKeys.cookieAnswer) === VERSION

async function record(category: Category, granted: boolean): Promise<boolean> {
  try {
    await recordConsent(category, granted)
    return true
  } catch (error) {
    console.warn('[CookieConsentBanner] Failed to record consent:', error)
    return false
  }
}

/** True once the service has all of them. */
export async function recordConsents(consents: Partial<Record<Category, boolean>>): Promise<boolean> {
  const all = Object.entries(consents).map(([category, granted]) => record(category as Category, granted))
  return (await Promise.all(all)).every(Boolean)
}

/** Nobody is asked again as long as this stands. */
export function noteAnswer(isGiven: boolean) {
  try {
    if (isGiven) localStorage.setItem(deviceKeys.cookieAnswer, VERSION)
    else localStorage.removeItem(deviceKeys.cookieAnswer)
  } catch {}
}
