/*
 * Keeps the header's counts, message dots and sounds in step with the backend. Socket events
 * change them singly, while `readAll` fetches everything anew after a reconnect or a return to the
 * page, because events may have been missed in between. A slow timer recounts unread messages as a
 * further safeguard. `listenForNotifications` ties these together and takes effect once per page.
 */
import { countUnread } from '#core/notifications/api.ts'
import { whenBack } from '#core/page/when-back.ts'
import { listen } from '#core/realtime/listen.ts'
import type { NotificationItem } from '#core/records/notifications.ts'
import { onReconnect } from '#web/realtime/on-reconnect.ts'
import { whenConnected } from '#web/realtime/when-connected.ts'
import { ownWay } from './api.ts'
import { byId } from './elements.ts'
import { typeOf } from './notification-row.ts'
import { arrive, fetchUnreadCount } from './notifications.ts'
import { rereadProfile } from './profile.ts'
import { fetchScheduleCount } from './schedule-badge.ts'
import { readStealth } from './stealth.ts'

/** Milliseconds between two counts of unread messages. */
const COUNT = 90_000

/** The messages page shows its own count and plays its own sounds. */
const isMessagesPage = () => location.pathname.includes('/messages')

export function showMessageDots(shown: boolean) {
  if (isMessagesPage()) return
  for (const id of ['messages-unread-badge', 'messages-unread-badge-mobile'])
    byId(id)?.classList.toggle('hidden', !shown)
}

export async function countMessages() {
  if (document.hidden || isMessagesPage()) return
  // A failed count becomes undefined and leaves the dots as they are; only a real 0 hides them.
  const count = await countUnread(ownWay, 'message').catch(() => undefined)
  if (count !== undefined) showMessageDots(count > 0)
}

function playSoundOf(type: string) {
  const { SoundUtils } = window
  if (isMessagesPage() && ['new_message', 'gift_received'].includes(type)) return
  const playing =
    type === 'new_message'
      ? SoundUtils?.playMessageReceived()
      : type === 'mutual_match'
        ? SoundUtils?.playMatchAlert()
        : SoundUtils?.playNotification()
  // Browsers may refuse to play before the first click, and that must not surface as an unhandled
  // rejection.
  playing?.catch(() => {})
}

function hear(item: NotificationItem) {
  const own = window.ProfileCache?._cache?.profile_secure_id
  const { target_profile_secure_id: target } = item
  // Dropped only when both ids are known and differ; if either is missing, the item is let
  // through.
  if (own && target && own !== target) return
  arrive(item)
  playSoundOf(typeOf(item))
}

function readAll() {
  // Nothing is awaited, so a slow read doesn't hold up the others.
  for (const read of [fetchUnreadCount, fetchScheduleCount, countMessages, readStealth, rereadProfile])
    void read()
}

let isListening = false
export function listenForNotifications() {
  if (isListening) return
  // Set before anything is registered: a second round would double the sounds and the timer.
  isListening = true
  onReconnect(readAll)
  // Some of it may have been read, and the profile changed, in another tab or on another device.
  whenBack(readAll)
  whenConnected(connection => {
    listen(connection, {
      notification: hear,
      new_message(message) {
        // An echo never lights the dots; a message without the flag does.
        if (!message?.is_echo) showMessageDots(true)
      },
      unread_count(payload) {
        const count: unknown = payload?.unread_count
        if (typeof count === 'number') showMessageDots(count > 0)
      },
    })
    setInterval(countMessages, COUNT)
  })
}
