import type { CaptchaService } from '#core/globals/captcha.ts'
import { apiBase, SignInError } from './request.ts'

let loading: Promise<CaptchaService> | undefined

/** Fetches the service's page script, once for all forms. After a failure the next call tries again. */
export function loadCaptcha(): Promise<CaptchaService> {
  loading ??= load().catch(error => {
    loading = undefined
    throw error
  })
  return loading
}

function load(): Promise<CaptchaService> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script')
    const fail = () => {
      script.remove()
      reject(new Error(`The captcha could not be loaded from ${script.src}`))
    }
    script.src = new URL(__CAPTCHA_SCRIPT__, apiBase() || location.href).href
    script.onload = () => (window.turnstile ? resolve(window.turnstile) : fail())
    script.onerror = fail
    document.head.append(script)
  })
}

interface Captcha {
  required: boolean
  ensureToken: () => Promise<string>
}
/** The token for the request that a form is about to send. Without one, the person is told why it isn't sent. */
export async function captchaToken(captcha: Captcha | null): Promise<string> {
  const token = (await captcha?.ensureToken()) ?? ''
  if (captcha?.required && !token) throw new SignInError("Security check didn't complete. Please try again.")
  return token
}
