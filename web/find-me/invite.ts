import type { GameId } from '#core/records/games.ts'
import { sendGameInvite } from './api.ts'

/** Letters. */
const LONGEST_TEXT = 100

/** Invites somebody to a game at once and says how that went. */
export async function inviteToPlay(id: string, game: GameId): Promise<boolean> {
  try {
    const reply = await sendGameInvite(id, game)
    const { message, detail }: { message?: unknown; detail?: unknown } = (await reply.json()) ?? {}
    const told = [message, detail].find(
      (text): text is string => typeof text === 'string' && !!text && text.length <= LONGEST_TEXT,
    )
    const text = told ?? (reply.ok ? 'Invitation sent!' : 'Invite failed')
    window.ToastUtils?.show(text, reply.ok ? 'success' : 'error')
    return reply.ok
  } catch (error) {
    console.warn('[FindMe] Invite failed:', error)
    window.ToastUtils?.show('Failed to send invitation', 'error')
    return false
  }
}

/** What people can be invited to, in the order shown. Some games go by another sign elsewhere. */
export const findmeGameOptions: readonly { id: GameId; name: string; emoji: string }[] = [
  { id: 'add-up', name: 'Add Up', emoji: '🔢' },
  { id: 'sling-arrow', name: 'Sling Arrow', emoji: '🎯' },
  { id: 'busy-lanes', name: 'Vozer Orovevav', emoji: '🐔' },
  { id: 'pellet-maze', name: 'Revode Vidiz', emoji: '👾' },
  { id: 'duck-shoot', name: 'Duck Shoot', emoji: '🦆' },
  { id: 'tap-duel', name: 'Tap Duel', emoji: '⚡' },
  { id: 'tap-race', name: 'Tap Race', emoji: '🏁' },
  { id: 'zereviz', name: 'Zereviz', emoji: '🕵️' },
  { id: 'whodunit', name: 'Whodunit', emoji: '🔍' },
  { id: 'mirror-match', name: 'Mirror Match', emoji: '🪞' },
  { id: 'fruit-slash', name: 'Fruit Slash', emoji: '🍉' },
  { id: 'racer', name: 'Neon Rush', emoji: '🏎️' },
  { id: 'lines', name: 'Duvove Dodivo', emoji: '🟪' },
  { id: 'mini-golf', name: 'Glow Golf', emoji: '⛳' },
  { id: 'snake', name: 'Riduv Adedo', emoji: '🐍' },
  { id: 'air-hockey', name: 'Air Hockey', emoji: '🏒' },
  { id: 'artillery', name: 'Artillery Duel', emoji: '🎯' },
  { id: 'radevado', name: 'Radevado', emoji: '🐦' },
]
