import type { GameId, GameInviteRow } from '../records/games.ts'

/** The game of a challenge. Some say nothing of it. */
const gameOf = ({ game_id, game_name, game_label, game, match_id }: GameInviteRow) => ({
  gameId: game_id || game_name || ('tap-duel' satisfies GameId),
  gameLabel: game_label || game_name || game || 'Game',
  /** Whose picture stands for it. */
  pictured: game_id || game_name || '',
  /** Where the two meet, once it is accepted. */
  matchId: match_id,
})

/** A challenge to the person, as their list shows it. */
export const receivedRow = (invite: GameInviteRow) => ({
  id: invite.id,
  name: invite.from || invite.sender_name || 'Someone',
  profileSecureId: invite.from_profile_secure_id || invite.sender_profile_secure_id || null,
  avatar: invite.avatar || invite.sender_avatar || null,
  ...gameOf(invite),
})
export type ReceivedRow = ReturnType<typeof receivedRow>

/** A challenge that the person sent. */
export const sentRow = (invite: GameInviteRow) => ({
  id: invite.id,
  status: invite.status,
  isMyTurn: !!invite.is_my_turn,
  opponentName: invite.to || invite.recipient_name || invite.opponent_name || 'Match',
  opponentPhoto: invite.avatar || invite.recipient_avatar || null,
  ...gameOf(invite),
})
export type SentRow = ReturnType<typeof sentRow>
