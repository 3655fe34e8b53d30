import { deviceKeys } from '#core/storage/device.ts'
import { type Category, recordConsent } from './api.ts'

/** The cookie policy that is asked about. */
const VERSION = '1.0'

export const isAnswered = () => localStorage.getItem(deviceKeys.cookieAnswer) === VERSION

async function record(category: Category, granted: boolean) {
  try {
    await recordConsent(category, granted)
  } catch (error) {
    console.warn('[CookieConsentBanner] Failed to record consent:', error)
  }
}

/** Ends once all were sent, whether or not they arrived. */
export const recordConsents = (consents: Partial<Record<Category, boolean>>) =>
  Promise.all(Object.entries(consents).map(([category, granted]) => record(category as Category, granted)))

export function persistAnswer() {
  try {
    localStorage.setItem(deviceKeys.cookieAnswer, VERSION)
  } catch {}
}
