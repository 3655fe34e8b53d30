/*
 * Offers a developer three operations on `window.DebugUtils`: checking the stored session, opening
 * a trial realtime connection and logging requests. The first two start from the access token in
 * `localStorage`; the check reads its expiry locally before it asks the backend. The third puts a
 * wrapper around `window.fetch`, which stays in place for the rest of the page's life unless
 * something else replaces it. The host is looked at once, on loading.
 */
import type { SessionStatus } from '#core/globals/debug.ts'
import { readClaims } from '#core/page/token-clock.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { apiBase } from '../http/api-base.ts'

// For a developer at the browser's console. On any other host the three operations do nothing, so that a call left
// in a page neither fails nor logs anything.
const isDevelopment = ['localhost', '127.0.0.1', ''].includes(location.hostname)

const findToken = () => localStorage.getItem(sessionKeys.accessToken)

/**
 * Doesn't reject: a refusal or a failed request comes back as `backendError`, so the caller needs
 * no `try` of its own.
 */
async function askBackend(token: string): Promise<SessionStatus> {
  try {
    const reply = await fetch(`${apiBase('local')}/api/auth/debug/session-status`, {
      headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
    })
    if (reply.ok) {
      const backend: unknown = await reply.json()
      console.log('[Debug] Session status:', backend)
      return { hasToken: true, backend }
    }
    console.warn('[Debug] Session status refused:', reply.status)
    return { hasToken: true, backendError: await reply.json().catch(() => ({})) }
  } catch (error) {
    console.error('[Debug] Session status failed:', error)
    return { hasToken: true, backendError: String(error) }
  }
}

async function checkSessionStatus(): Promise<SessionStatus> {
  const token = findToken()
  if (!token) {
    console.log('[Debug] No access token is stored')
    return { hasToken: false }
  }
  try {
    const claims = readClaims(token)
    if (!claims) throw new Error('The token cannot be read')
    // `exp` is in seconds and `Date` takes milliseconds: 1,900,000,000 becomes
    // 2030-03-17T17:46:40Z. A missing `exp` gives NaN, `toISOString` throws, and the check ends
    // below without asking the backend.
    const until = new Date(Number(claims.exp) * 1000)
    console.log('[Debug] Token expires:', until.toISOString(), 'expired:', until.getTime() < Date.now())
  } catch (error) {
    console.error('[Debug] Token unreadable:', error)
    return { error: String(error) }
  }
  return askBackend(token)
}

function testWebSocket() {
  const token = findToken()
  // If both are missing, the message names the token.
  if (!window.io || !token)
    return void console.error(`[Debug] No ${token ? 'realtime client' : 'access token'} on this page`)
  console.log('[Debug] Opening a test connection')
  // `forceNew` gives the trial a connection of its own instead of sharing one that the page
  // already has.
  const socket = window.io(apiBase('local'), {
    auth: { token },
    transports: ['websocket', 'polling'],
    forceNew: true,
  })
  // The id is read inside the handler because it is known only once the connection stands.
  socket.on('connect', () => console.log('[Debug] Connected:', socket.id))
  socket.on('disconnect', reason => console.log('[Debug] Disconnected:', reason))
  socket.on('session_invalidated', payload => console.warn('[Debug] Session invalidated:', payload))
  socket.on('connect_error', (error: Error) => console.error('[Debug] Connection error:', error.message))
  // Kept on `window` so that the connection can be used or closed from the console; nothing here
  // closes it.
  window.debugSocket = socket
  return socket
}

function monitorAPIRequests() {
  // The previous function has to be held here: calling `window.fetch` inside the wrapper would
  // call the wrapper itself without end.
  const { fetch } = window
  window.fetch = async (input, init) => {
    const address = input instanceof Request ? input.url : String(input)
    const hasToken = Object.hasOwn(init?.headers ?? {}, 'Authorization')
    console.log('[Debug]', init?.method ?? 'GET', address, 'Authorization:', hasToken)
    const reply = await fetch(input, init)
    if (reply.status === 401) console.warn('[Debug] 401:', address)
    // Handed on with its body unread, so the page can still read it.
    return reply
  }
  console.log('[Debug] Requests are logged from now on')
}

window.DebugUtils = isDevelopment
  ? { checkSessionStatus, testWebSocket, monitorAPIRequests }
  : {
      checkSessionStatus: async () => ({ disabled: true }),
      testWebSocket: () => undefined,
      monitorAPIRequests() {},
    }
