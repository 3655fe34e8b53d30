import { within } from '#core/time/within.ts'
import { router } from '../boot/router.ts'
import { useHaptics } from '../native/haptics.ts'
import { clearDeliveredNotifications } from '../native/push.ts'
import { type QuickAction, takeQuickAction } from '../notifications/api.ts'
import { go } from './go.ts'
import { openLive } from './live-link.ts'

/** A parameter of the link; empty when it has none of that name. */
export type Read = (name: string) => string

/** Milliseconds that a screen waits for the refusal of what it shows. */
const PATIENCE = 3000

const toDates = () => go({ name: 'inbox', query: { tab: 'dates' } })

/** Links by their host. */
const links = new Map<string, (read: Read) => unknown>([
  ['schedule', toDates],
  ['quick-action', declineDate],
  ['call', openCall],
  ['profile', openProfile],
  ['game', openGame],
  ['live', openLive],
  ['spotlight', openLive],
  ['reset-password', openNewPassword],
])

export async function openLink(host: string, read: Read): Promise<void> {
  const open = links.get(host)
  if (!open) return
  // A link that starts the app lies over its first screen, so that there is a way back.
  await router.isReady().catch(() => {})
  await open(read)
}

/** 0 when the link has no such number. */
const idIn = (text: string) => (/^\d+$/.test(text) && Number.isSafeInteger(Number(text)) ? Number(text) : 0)

async function declineDate(read: Read) {
  clearDeliveredNotifications()
  if (read('action') === 'decline')
    await decline('decline', idIn(read('invitation_id')), read('action_token'))
  await toDates()
}

async function openGame(read: Read) {
  const invite = idIn(read('invite_id'))
  clearDeliveredNotifications()
  const isDeclined =
    read('action') === 'decline' && (await decline('game_decline', invite, read('action_token')))
  await go({ name: 'games', query: invite && !isDeclined ? { invite: String(invite) } : {} })
}

/** False when the link lacks what a refusal needs. */
async function decline(action: QuickAction, invitation: number, token: string): Promise<boolean> {
  if (!invitation || !token) return false
  const { notification } = useHaptics()
  const sent = takeQuickAction(action, invitation, token).then(
    () => notification('success'),
    () => notification('error'),
  )
  // It goes on by itself on a slow network, or until there is one.
  await within(PATIENCE, sent)
  return true
}

/** No link answers: whoever wrote it would see and hear the person. It opens the app, where the call itself rings. */
async function openCall(read: Read) {
  clearDeliveredNotifications()
  const id = read('call_id')
  if (!id || read('action') !== 'decline') return
  const { queueCallAction } = await import('../calls/useCall.ts')
  queueCallAction(id, 'decline')
}

function openProfile(read: Read) {
  const profileSecureId = read('id')
  const isId = /^[\w-]{6,64}$/.test(profileSecureId)
  return go(isId ? { name: 'profile-detail', params: { profileSecureId } } : { name: 'explorer' })
}

/** From a mail. It opens at once: who has forgotten their password can't sign in first. */
function openNewPassword(read: Read) {
  return router.push({ name: 'reset-password', query: { token: read('token') } })
}
