/*
 * Finds the sign for a party's kind: `party_type` goes before `type`, and an empty or unknown kind
 * gets 🎉.
 */
import type { Party } from '#core/records/parties.ts'

/** What a kind of party looks like in one sign. */
const PARTY_TYPE_EMOJI: Partial<Record<string, string>> = {
  house_party: '🏠',
  club_event: '🎵',
  outdoor_meetup: '🌳',
  dinner_party: '🍷',
  game_night: '🎲',
  networking: '💼',
  costume_party: '🎭',
  karaoke: '🎤',
  workshop: '🎨',
  other: '🎉',
  rooftop: '🌆',
  underground: '🎧',
  yacht: '⛵',
  beach: '🏖️',
  lounge: '🍸',
  gallery: '🖼️',
  rave: '💃',
}

export function emojiOf({ party_type, type }: Pick<Party, 'party_type' | 'type'>): string {
  const kind = party_type || type || ''
  // Only the table's own keys count, or a kind such as 'constructor' would return an inherited
  // function.
  return (Object.hasOwn(PARTY_TYPE_EMOJI, kind) && PARTY_TYPE_EMOJI[kind]) || '🎉'
}
