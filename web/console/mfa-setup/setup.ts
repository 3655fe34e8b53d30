import { nextTick, reactive } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import type { AuthenticatorSetup, AuthenticatorStatus } from '#core/records/moderation.ts'
import { useToast } from '#ui/useToast.ts'
import { detailOf } from '#web/session/after-refusal.ts'
import { frame } from '../frame/state.ts'
import { askSetup, askStatus, sendCode } from './api.ts'

/** Longest reason of the backend that is shown. */
const LONGEST = 99
const INVALID = 'Invalid code. Please try again.'

export const setup = reactive({
  loading: false,
  alreadyEnabled: false,
  /** Holds the secret: it is drawn and forgotten with the page. */
  otpauthUri: null as string | null,
  setupError: null as string | null,
  /** 1: scan, 2: type the code. */
  step: 1 as 1 | 2,
  totpCode: '',
  confirming: false,
  confirmError: null as string | null,
})

const isSignedIn = () => !!window.AdminUtils?.getToken()
const reasonOf = async (reply: Response, otherwise: string) =>
  shortText(await detailOf(reply), otherwise, LONGEST)

async function fetchStatus(): Promise<boolean> {
  if (!isSignedIn()) return false
  const reply = await askStatus()
  return reply.ok && ((await reply.json()) as AuthenticatorStatus).mfa_enabled === true
}

/** Why there is nothing to scan, if so. */
async function fetchSetup(): Promise<string | null> {
  if (!isSignedIn()) return 'Not authenticated'
  const reply = await askSetup()
  if (!reply.ok) return reasonOf(reply, 'Could not start MFA setup')
  setup.otpauthUri = ((await reply.json()) as AuthenticatorSetup).otpauth_uri
  return null
}

export async function loadSetup() {
  setup.loading = true
  try {
    setup.alreadyEnabled = await fetchStatus()
    // Asking makes a new secret.
    setup.setupError = setup.alreadyEnabled ? null : await fetchSetup()
  } catch (error) {
    console.error('MFA setup init error:', error)
    setup.setupError = 'Could not load MFA setup. Please try again.'
  }
  setup.loading = false
}

export async function goToStep2() {
  setup.step = 2
  setup.confirmError = null
  await nextTick()
  document.getElementById('totp-code')?.focus()
}

/** The answer to a code got lost: it may have been taken. */
let isUnsure = false

/** Why the code was not taken, or nothing. */
async function refusalOf(code: string): Promise<string | undefined> {
  const reply = await sendCode(code)
  if (!reply.ok) return reasonOf(reply, INVALID)
  const body: unknown = await reply.json().catch(() => null)
  if (Object(body).success === false) return INVALID
}

export async function confirm() {
  if (setup.confirming) return
  const code = setup.totpCode.trim()
  if (!/^\d{6}$/.test(code)) {
    setup.confirmError = 'Please enter the 6-digit code from your authenticator app.'
    return
  }
  setup.confirming = true
  setup.confirmError = null
  try {
    setup.confirmError = isSignedIn() ? ((await refusalOf(code)) ?? null) : 'Not authenticated'
  } catch (error) {
    console.error('MFA confirm error:', error)
    isUnsure = true
    setup.confirmError = 'Could not confirm code. Please try again.'
  }
  // A code that was taken is refused the second time.
  if (setup.confirmError && isUnsure && (await fetchStatus().catch(() => false))) setup.confirmError = null
  if (frame.isLeft) return
  if (setup.confirmError) setup.confirming = false
  else leave()
}

/** Within the console, since a full load would take the notice away before anybody could read it. */
function leave() {
  useToast().show('Two-factor authentication enabled.', 'success')
  const dashboard = `${location.origin}${frame.adminBase}/`
  if (window.AdminPJAX) void window.AdminPJAX.navigate(dashboard)
  else location.href = dashboard
}
