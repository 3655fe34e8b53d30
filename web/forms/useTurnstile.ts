import { onScopeDispose, ref } from 'vue'
import type { CaptchaOptions } from '#core/globals/captcha.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { apiBase } from '../http/api-base.ts'

/** Milliseconds between two looks for the service's script, and until it is given up. */
const RETRY = 200
const PATIENCE = 10_000
/** For how many milliseconds a form that is sent waits for its token. */
const TOKEN_WAIT = 8000

/** Milliseconds that a form that is nothing without a captcha gives the service once the page has loaded. */
const LAST_CHANCE = 1000

/** Resolves when the script has come or failed; at once where the page has it already. */
async function loadScript() {
  if (window.turnstile) return
  const src = new URL(__CAPTCHA_SCRIPT__, apiBase('keep') || location.href).href
  if ([...document.scripts].some(script => script.src === src)) return
  const script = Object.assign(document.createElement('script'), { src })
  document.head.append(script)
  await new Promise(done => {
    script.onload = script.onerror = done
  })
}

/** Why a form has no captcha: no key is set, the service didn't come, or it failed to draw its widget. */
export type CaptchaFault = 'unset' | 'missing' | 'broken'

interface Options extends Pick<CaptchaOptions, 'appearance' | 'size'> {
  /** Asks for a new token as soon as one has expired. */
  resetAtExpiry?: boolean
}

/** The captcha of a form, drawn into the page's element `turnstile-widget`. */
export function useTurnstile({ resetAtExpiry = false, ...options }: Options = {}) {
  /** Good for one request; null until the service hands one out. */
  const turnstileToken = ref<string | null>(null)
  const turnstileWidgetId = ref<string | null>(null)
  const isLeft = useIsLeft()
  /** A token is on its way. */
  let isChecking = false
  let retries: ReturnType<typeof setInterval> | undefined

  const setToken = (token: string | null, checking = false) => {
    turnstileToken.value = token
    isChecking = checking
  }

  function render(sitekey: string): boolean {
    const place = document.getElementById('turnstile-widget')
    if (!place || !window.turnstile) return false
    turnstileWidgetId.value = window.turnstile.render(place, {
      ...options,
      sitekey,
      theme: document.documentElement.classList.contains('dark') ? 'dark' : 'light',
      callback: token => setToken(token),
      // The service mostly makes a new one by itself then.
      'expired-callback': () => (resetAtExpiry ? resetTurnstile() : setToken(null, true)),
      'error-callback': () => setToken(null),
    })
    return true
  }

  function initTurnstile() {
    const sitekey = window.AppConfig?.TURNSTILE_SITE_KEY
    if (!sitekey) return console.warn('[Captcha] There is no site key: requests go without a token')
    void loadScript()
    clearInterval(retries)
    isChecking = true
    if (render(sitekey)) return
    const until = Date.now() + PATIENCE
    retries = setInterval(() => {
      const isTooLate = Date.now() >= until
      if (isTooLate) isChecking = false
      if (isTooLate || render(sitekey)) clearInterval(retries)
    }, RETRY)
  }

  /** The same for a form that cannot be sent without: tells what keeps it from having one. */
  async function needTurnstile(): Promise<CaptchaFault | undefined> {
    const sitekey = window.AppConfig?.TURNSTILE_SITE_KEY
    if (!sitekey) return 'unset'
    await loadScript()
    if (!window.turnstile) await new Promise(done => setTimeout(done, LAST_CHANCE))
    if (isLeft()) return
    try {
      return render(sitekey) ? undefined : 'missing'
    } catch (error) {
      console.error('[Captcha]', error)
      return 'broken'
    }
  }

  /** The token. Whoever fills a form in faster than the check takes waits for it; null when none comes. */
  async function awaitToken(): Promise<string | null> {
    const until = Date.now() + TOKEN_WAIT
    while (isChecking && !turnstileToken.value && Date.now() < until)
      await new Promise(done => setTimeout(done, 50))
    return turnstileToken.value
  }

  const atService = (act: 'reset' | 'remove') => {
    try {
      if (turnstileWidgetId.value !== null) window.turnstile?.[act](turnstileWidgetId.value)
    } catch {
      // The service has taken its widget away by itself.
    }
  }
  function resetTurnstile() {
    setToken(null, isChecking || turnstileWidgetId.value !== null)
    atService('reset')
  }

  /** Whoever steps back finds the page as it was left, with a token that has been used. */
  const onReturn = ({ persisted }: PageTransitionEvent) => persisted && resetTurnstile()
  window.addEventListener('pageshow', onReturn)
  // A check that failed for want of a network is made anew, or the form could not be sent without a reload.
  useWindowEvent(
    'online',
    () => turnstileWidgetId.value !== null && !turnstileToken.value && !isChecking && resetTurnstile(),
  )

  onScopeDispose(() => {
    window.removeEventListener('pageshow', onReturn)
    clearInterval(retries)
    isChecking = false
    atService('remove')
  })
  return { turnstileToken, turnstileWidgetId, initTurnstile, needTurnstile, awaitToken, resetTurnstile }
}
