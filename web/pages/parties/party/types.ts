import { PARTY_TYPES, type PartyType, partyTypeOf } from '#core/parties/types.ts'

const icons: Record<PartyType, string> = {
  house_party: '🏠',
  club_event: '🎵',
  outdoor_meetup: '🌳',
  dinner_party: '🍽️',
  game_night: '🎮',
  networking: '💼',
  costume_party: '🎭',
  karaoke: '🎤',
  workshop: '🎨',
  other: '🎉',
}

/** The kinds of parties as hosts choose them. */
export const PARTY_TYPE_OPTIONS = PARTY_TYPES.map(({ value, short }) => ({
  value,
  label: short,
  icon: icons[value],
}))

/** What a party is called by its kind. One of no particular kind is just a party. */
export const getPartyTypeLabel = (type: unknown): string =>
  (type !== 'other' && partyTypeOf(type)?.label) || 'Party'
