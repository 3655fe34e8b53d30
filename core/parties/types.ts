/** The kinds of parties, as hosts choose them. */
export const PARTY_TYPES = [
  { value: 'house_party', label: 'House Party', short: 'House Party' },
  { value: 'club_event', label: 'Club Event', short: 'Club Event' },
  { value: 'outdoor_meetup', label: 'Outdoor Meetup', short: 'Outdoor' },
  { value: 'dinner_party', label: 'Dinner Party', short: 'Dinner Party' },
  { value: 'game_night', label: 'Game Night', short: 'Game Night' },
  { value: 'networking', label: 'Networking', short: 'Networking' },
  { value: 'costume_party', label: 'Costume Party', short: 'Costume' },
  { value: 'karaoke', label: 'Karaoke', short: 'Karaoke' },
  { value: 'workshop', label: 'Workshop', short: 'Workshop' },
  { value: 'other', label: 'Other', short: 'Other' },
] as const

/**
 * `as const` above keeps the values literal; without it this union would widen to plain `string`.
 * A new entry in the list extends it by itself.
 */
export type PartyType = (typeof PARTY_TYPES)[number]['value']

/**
 * Compares strictly: 'karaoke' finds its entry, while 'Karaoke', null or an unknown kind gives
 * undefined, which callers have to handle.
 */
export const partyTypeOf = (value: unknown) => PARTY_TYPES.find(type => type.value === value)
