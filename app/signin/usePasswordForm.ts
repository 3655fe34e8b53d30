import { readonly, ref, useTemplateRef } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useHaptics } from '../native/haptics.ts'
import { friendlyError } from '../session/useApi.ts'
import { captchaToken } from './captcha.ts'
import { type Sending, SignInError } from './request.ts'
import type TurnstileWidget from './TurnstileWidget.vue'
import { useAttempt } from './useAttempt.ts'

const NO_NETWORK = 'Network error. Please check your connection.'

/** The two forms for a lost password. Their screens hold a captcha with the ref `captcha`. */
export function usePasswordForm(
  sendTo: (fields: object, sending: Sending) => Promise<Response>,
  fallback: string,
) {
  const { tap, notification } = useHaptics()
  const attempt = useAttempt()
  const captcha = useTemplateRef<InstanceType<typeof TurnstileWidget>>('captcha')
  const sending = ref(false)
  const isLeft = useIsLeft()

  async function post(fields: object) {
    // Without a sound origin, the request would go wherever a developer's backend listens.
    if (window.AppConfig?.API_CONFIG_ERROR) throw new SignInError(NO_NETWORK)
    const token = await captchaToken(captcha.value)
    if (isLeft()) return
    const reply = await sendTo({ ...fields, turnstile_token: token || undefined }, { noReply: NO_NETWORK })
    if (!reply.ok) throw new SignInError(friendlyError(await reply.json().catch(() => ({})), fallback))
  }

  /** True when the backend has taken the fields and the person still looks at the form. */
  async function send(fields: object): Promise<boolean> {
    if (sending.value) return false
    attempt.clearError()
    sending.value = true
    void tap()
    try {
      await post(fields)
      if (isLeft()) return false
      void notification('success')
      return true
    } catch (error) {
      if (!isLeft()) attempt.showError(error instanceof SignInError ? error.message : fallback)
      return false
    } finally {
      sending.value = false
      captcha.value?.reset()
    }
  }

  return { attempt, sending: readonly(sending), send }
}
