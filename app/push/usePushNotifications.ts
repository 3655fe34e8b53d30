import type { PushNotificationSchema, PushNotificationsPlugin } from '@capacitor/push-notifications'
import { readonly, ref } from 'vue'
import type { RouteLocationRaw, Router } from 'vue-router'
import { tellAnswered } from '#core/games/own-answers.ts'
import { afterPlay } from '#core/page/playing.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useToast } from '#ui/useToast.ts'
import { go } from '../links/go.ts'
import { hasPlugin, platform, plugin } from '../native/phone.ts'
import { takeQuickAction } from '../notifications/api.ts'
import { hasSession } from '../session/check-auth.ts'
import { useSound } from '../settings/useSound.ts'
import { sendToken } from './api.ts'
import { registerButtons } from './buttons.ts'
import { known, removeTokens } from './device-tokens.ts'
import { DATES, noticeOf, type PushPayload, pushTargetRoute } from './payload.ts'

const token = ref<string | null>(null)
const registered = ref(false)
let router: Router | undefined
let isListening = false
/** Counts the sign-outs: a registration that began before one is void. */
let person = 0

const phone = () => plugin<PushNotificationsPlugin>('PushNotifications')

/** Android shows and sounds each push as its channel says. */
const channels = [
  ['lu_message_received', 'Messages', 'New message notifications', 4, 'message_received'],
  ['lu_match_alert', 'Matches & Likes', 'When someone likes you or you match', 4, 'match_alert'],
  ['lu_notification', 'Notifications', 'General notifications', 3, 'notification'],
  ['lu_incoming_call', 'Incoming Calls', 'Incoming call notifications', 5, 'incoming_call'],
] as const

/** The person is asked once; on each return, the phone is: they may have allowed it in its settings meanwhile. */
async function register(mayAsk = true): Promise<void> {
  if (!hasPlugin('PushNotifications') || registered.value || !hasSession()) return
  const asking = person
  try {
    let { receive } = await phone().checkPermissions()
    if (receive === 'prompt' && mayAsk) receive = (await phone().requestPermissions()).receive
    if (receive !== 'granted') return
    if (platform() === 'android')
      // Older phones know no channels. A locked phone tells that there is something, not from whom.
      for (const [id, name, description, importance, sound] of channels)
        await phone()
          .createChannel({ id, name, description, importance, sound, vibration: true, visibility: 0 })
          .catch(() => {})
    if (!isListening) {
      isListening = true
      await registerButtons()
      await listen()
    }
    if (asking !== person) return
    await phone().register()
    if (asking === person) registered.value = true
  } catch (error) {
    console.warn('[Push] Setup failed:', error)
  }
}

async function listen() {
  await phone().addListener('registration', ({ value }) => void takeToken(value))
  await phone().addListener('registrationError', error => console.warn('[Push] Registration error:', error))
  await phone().addListener('pushNotificationReceived', receive)
  await phone().addListener(
    'pushNotificationActionPerformed',
    ({ actionId, notification }) => void act(actionId, notification?.data),
  )
}

async function takeToken(value: string) {
  // One that comes after a sign-out belongs to nobody: the next registration brings it again.
  if (!hasSession()) return
  const before = token.value
  token.value = value
  if (!value || value === before) return
  known.push = value
  try {
    await sendToken(value, platform() as 'ios' | 'android')
  } catch (error) {
    console.warn('[Push] Failed to register token with backend:', error)
  }
}

/** The phone shows nothing itself while somebody uses the app. */
function receive({ title, body, data = {} }: PushNotificationSchema) {
  const payload = data as PushPayload
  // The call rings by itself. What is still on its way after a sign-out is not for whoever looks now.
  if (payload.type === 'incoming_call' || !hasSession()) return
  const notice = noticeOf({ title: title || payload.title, body: body || payload.body })
  if (notice) afterPlay(() => useToast().show(notice, 'info'))
  if (payload.type !== 'new_message') void useSound().playNotificationSound()
}

/** Buttons of a notification that need no screen. */
const declines = {
  DECLINE_DATE: {
    id: 'invitation_id',
    action: 'decline',
    done: 'Invitation declined',
    failed: 'Could not decline invitation',
    said: 'detail',
  },
  DECLINE_GAME: {
    id: 'invite_id',
    action: 'game_decline',
    done: 'Challenge declined',
    failed: 'Could not decline the challenge',
    said: 'rawDetail',
  },
} as const

async function act(button: string, payload: PushPayload | undefined) {
  const decline = declines[button as keyof typeof declines]
  const id = decline && payload?.[decline.id]
  if (id && payload?.action_token) {
    const { action, done, failed, said } = decline
    try {
      await takeQuickAction(action, Number.parseInt(id, 10), payload.action_token)
      useToast().showOnce(done, 'info')
      if (button === 'DECLINE_GAME') tellAnswered(id)
    } catch (error) {
      const detail: unknown = Object(error)[said]
      useToast().showOnce(typeof detail === 'string' && detail.length <= 80 ? detail : failed, 'error')
    }
    return
  }
  await open(button === 'VIEW_DATE' ? DATES : pushTargetRoute(payload))
}

async function open(target: RouteLocationRaw | undefined) {
  if (!target || !router) return
  try {
    await router.isReady()
    await go(target)
  } catch {
    // A screen that can't open leaves the person where they are.
  }
}

/** Nothing comes to this phone any more. Resolves when the backend has heard of it, or can't. */
function unregister(): Promise<void> {
  const removing = removeTokens(localStorage.getItem(sessionKeys.accessToken))
  forget()
  return removing
}
function forget() {
  person++
  token.value = null
  registered.value = false
}
atSessionEnd(forget)

/** Notifications that the service sends to the phone. In a browser, all of it does nothing. */
export const usePushNotifications = () => ({
  register,
  unregister,
  setRouter: (given: Router) => {
    router = given
  },
  token: readonly(token),
  registered: readonly(registered),
})
