import type { Connection } from '#core/globals/realtime.ts'
import { apiBase } from '#web/http/api-base.ts'
import { storedToken } from '#web/session/tokens.ts'

const isAndroidShell = () =>
  !!window.Capacitor?.isNativePlatform?.() && window.Capacitor.getPlatform?.() === 'android'

/** Makes the connection, or says why there can't be one. `onAttempt` hears which token each attempt sends. */
export function connect(onAttempt: (token: string) => void): Connection | null {
  const base = apiBase('refuse')
  if (!base) {
    const reason = window.__LU_API_CONFIG_ERROR__ || 'no API base was built in'
    console.error('[GlobalSocket] Not connecting:', reason)
    return null
  }
  if (!window.io) {
    console.warn('[GlobalSocket] Not connecting: the client library is not loaded')
    return null
  }
  const isAndroid = isAndroidShell()
  if (isAndroid && location.protocol === 'https:' && base.startsWith('http:')) {
    console.warn('[GlobalSocket] Not connecting: Android blocks an unencrypted connection from a secure page')
    window.dispatchEvent(new CustomEvent('lu:socket-dev-blocked'))
    return null
  }
  return window.io(base, {
    // Asked before every attempt, so that each one carries the newest token.
    auth: (answer: (auth: { token: string }) => void) => {
      const token = storedToken() ?? ''
      onAttempt(token)
      answer({ token })
    },
    transports: isAndroid ? ['websocket'] : ['polling', 'websocket'],
    reconnection: true,
    reconnectionDelay: 1000,
    reconnectionDelayMax: 5000,
    reconnectionAttempts: Number.POSITIVE_INFINITY,
  })
}
