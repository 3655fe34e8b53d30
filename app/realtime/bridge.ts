import type { Connection } from '#core/globals/realtime.ts'
import type { GiftCascade, GiftReceived, RoseBloomed, RoseReceived } from '#core/records/gifts.ts'
import type { GameInvite, VerificationResult } from '#core/records/realtime.ts'
import { sessionKeys } from '#core/storage/session.ts'
import { useToast } from '#ui/useToast.ts'
import { realtimeClient, realtimeModule } from '../boot/shared-modules.ts'
import { loadScript } from '../boot/shared-scripts.ts'
import { startCalls } from '../calls/start.ts'
import { useBouquetOverlay } from '../overlays/useBouquetOverlay.ts'
import { useGiftCascade } from '../overlays/useGiftCascade.ts'
import { useVerificationResult } from '../overlays/useVerificationResult.ts'
import { useSound } from '../settings/useSound.ts'
import { attachPending, connected, lastGiftReceived } from './useSocket.ts'

/** Milliseconds between two looks for a connection, and until there won't be one. */
const LOOK_EVERY = 100
const LOOK_FOR = 30_000
/** The gift's sound follows its notice. */
const SOUND_AFTER = 150

const { showOnce } = useToast()
/** For notices: what a payload lacks stays empty. */
const words = (texts: TemplateStringsArray, ...values: unknown[]) =>
  String.raw({ raw: texts }, ...values.map(value => value ?? ''))
const tell = (event: keyof WindowEventMap, detail: unknown) =>
  window.dispatchEvent(new CustomEvent(event, { detail }))

// biome-ignore lint/suspicious/noExplicitAny: every event has a payload of its own
const handlers: Record<string, (payload: any) => unknown> = {
  connect() {
    connected.value = true
    announceOnline()
  },
  disconnect() {
    connected.value = false
  },

  gift_received(gift: GiftReceived) {
    lastGiftReceived.value = gift
    showOnce(words`🎁 ${gift.sender_name} sent you ${gift.item_emoji} ${gift.item_name}!`, 'success')
    setTimeout(() => useSound().playGiftSound(gift.amount_cents ?? 0), SOUND_AFTER)
  },
  verification_result: (verdict: VerificationResult) => useVerificationResult().show(verdict),
  gift_cascade: (gift: GiftCascade) => useGiftCascade().trigger(gift),
  rose_bloomed: (rose?: RoseBloomed) =>
    showOnce(`A rose you received has fully bloomed! +${rose?.trust_bonus || 5} trust`, 'success'),
  rose_received(rose: RoseReceived) {
    if (rose.is_bouquet) useBouquetOverlay().trigger(rose)
    else showOnce(words`🌹 ${rose.sender_name} sent you a rose!`, 'success')
  },

  match_ready: match => tell('lu:game-match-ready', match),
  match_declined: match => tell('lu:game-match-declined', match),
  game_lobby_update: lobby => tell('lu:game-lobby-update', lobby),
  game_invite(invite: GameInvite) {
    tell('games:invite', invite)
    void useSound().playInviteSound()
  },
  game_invite_cancelled: invite => tell('games:invite-cancelled', invite),
  game_invite_declined(invite?: { declined_by?: string }) {
    tell('games:invite-declined', invite)
    showOnce(`🎮 ${invite?.declined_by || 'Someone'} declined your game challenge.`, 'info')
  },
  game_nudge(nudge?: { from?: string; game_label?: string }) {
    tell('games:nudge', nudge)
    const game = nudge?.game_label || 'a game'
    showOnce(`🎮 ${nudge?.from || 'Someone'} nudged you: "${game}" challenge is waiting!`, 'info')
  },
}

/** Others see the person online at once. */
function announceOnline() {
  const token = localStorage.getItem(sessionKeys.accessToken)
  if (!token) return
  fetch(`${window.AppConfig?.API_BASE_URL || location.origin}/api/messages/update-online-status`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
  }).catch(() => {})
}

let bound = false
function bind(connection?: Connection | null) {
  if (bound || !connection) return
  bound = true
  connected.value = connection.connected
  if (connection.connected) announceOnline()
  for (const [event, handle] of Object.entries(handlers)) connection.on(event, handle)
  attachPending(connection)
  void startCalls(connection)
}

/** For a connection that was made after the looks below had ended. */
export const bindExisting = () => bind(window.GlobalSocketManager?.socket)

let started = false
/** Listens to the connection from its first moment on. May be called before the shared modules are loaded. */
export function startSocketBridge() {
  if (started) return
  started = true
  const look = setInterval(() => {
    bindExisting()
    if (bound) clearInterval(look)
  }, LOOK_EVERY)
  setTimeout(() => {
    clearInterval(look)
    void window.GlobalSocketManager?.readyPromise.then(bind, () => {})
  }, LOOK_FOR)
}

/** Makes the connection for whoever is signed in, or brings the one that exists back. */
export async function connect(): Promise<void> {
  try {
    if (!window.io) await loadScript(realtimeClient)
    // A visitor's may not have come, or have failed.
    if (!window.GlobalSocketManager) await loadScript(realtimeModule)
    bind(await window.GlobalSocketManager?.initialize())
  } catch (error) {
    console.error('[App] Socket init after login failed:', error)
  }
}
