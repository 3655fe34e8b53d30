import type { Party } from '#core/records/parties.ts'

/** The colours of the parties' screens that belong to no vibe. */
export const PARTY_BRAND_COLORS = { primary: '#ec1380', ink: '#1E1B4B' } as const

/** What kind of evening a party is: pins, chips and cards show it alike. Earlier rows win where several fit. */
export const PARTY_VIBES = {
  rooftop: {
    from: '#ff6b9d',
    to: '#c93d8c',
    accent: '#ffd0e2',
    icon: 'deck',
    label: 'Rooftop',
    aliases: ['rooftop', 'roof', 'terrace'],
  },
  underground: {
    from: '#3a2a6b',
    to: '#1a0f3d',
    accent: '#b6a8ff',
    icon: 'graphic_eq',
    label: 'Underground',
    aliases: ['underground', 'secret', 'basement', 'techno'],
  },
  house: {
    from: '#ec1380',
    to: '#7a0a44',
    accent: '#ffc1de',
    icon: 'home',
    label: 'House',
    aliases: [
      'house',
      'house party',
      'house_party',
      'home',
      'game night',
      'game_night',
      'costume party',
      'costume_party',
      'birthday',
      'birthday party',
      'birthday_party',
      'other',
    ],
  },
  yacht: {
    from: '#1d8fb8',
    to: '#0a4d6e',
    accent: '#aee5f7',
    icon: 'sailing',
    label: 'Yacht',
    aliases: ['yacht', 'boat', 'sailing'],
  },
  dinner: {
    from: '#d97a3a',
    to: '#8b3e1a',
    accent: '#ffd9b8',
    icon: 'restaurant',
    label: 'Dinner',
    aliases: ['dinner', 'dinner party', 'dinner_party', 'brunch'],
  },
  beach: {
    from: '#ffb168',
    to: '#e7588f',
    accent: '#fff0d6',
    icon: 'beach_access',
    label: 'Beach',
    aliases: ['beach', 'pool', 'outdoor', 'outdoor_meetup'],
  },
  lounge: {
    from: '#6b46c1',
    to: '#3b1f7a',
    accent: '#d4c4ff',
    icon: 'wine_bar',
    label: 'Lounge',
    aliases: ['lounge', 'cocktail', 'club', 'club_event', 'nightlife'],
  },
  gallery: {
    from: '#0f4d4a',
    to: '#062a28',
    accent: '#b8e5e0',
    icon: 'palette',
    label: 'Gallery',
    aliases: ['gallery', 'art show', 'art', 'workshop', 'networking'],
  },
  rave: {
    from: '#ec1380',
    to: '#2a0d5c',
    accent: '#ff9ed1',
    icon: 'graphic_eq',
    label: 'Rave',
    aliases: ['rave', 'after party', 'after_party', 'music', 'karaoke'],
  },
} as const satisfies Record<string, PartyVibeStyle>

export interface PartyVibeStyle {
  /** The ends of the vibe's gradient. The first alone is the vibe's one colour. */
  from: string
  to: string
  /** A light tint of it. */
  accent: string
  icon: string
  label: string
  aliases: readonly string[]
}
export type PartyVibe = keyof typeof PARTY_VIBES
/** A vibe, or every party. */
export type VibeFilter = PartyVibe | 'all'
/** Lists carry only a part of the record. */
export type PartyLike = Partial<Party> | null | undefined

export const PARTY_VIBE_KEYS = Object.keys(PARTY_VIBES) as PartyVibe[]

const plain = (value: unknown) =>
  String(value || '')
    .trim()
    .toLowerCase()
    .replace(/[-_]+/g, ' ')

const namesOf = new Map(
  PARTY_VIBE_KEYS.map(key => [key, new Set([key, ...PARTY_VIBES[key].aliases].map(plain))]),
)
const list = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

/** Nothing when the party says nothing of its kind. */
export function resolvePartyVibe(party: PartyLike): PartyVibe | null {
  const { vibe_tags, primary_vibe, vibe, party_type, music_genres } = party ?? {}
  const said = [...list(vibe_tags), primary_vibe, vibe, party_type, ...list(music_genres)]
    .map(plain)
    .filter(Boolean)
  const found = PARTY_VIBE_KEYS.find(key => said.some(word => namesOf.get(key)!.has(word)))
  return found ?? (said.length ? 'house' : null)
}

/** Always a whole style: what is unknown looks like a house party. */
export function partyVibeStyle(of: string | PartyLike): PartyVibeStyle {
  const key = typeof of === 'string' ? of : resolvePartyVibe(of)
  return PARTY_VIBES[PARTY_VIBE_KEYS.find(known => known === key) ?? 'house']
}

export const matchesVibeFilter = (party: PartyLike, filter?: string | null): boolean =>
  !filter || filter === 'all' || resolvePartyVibe(party) === filter

export const partyDisplayName = (party: PartyLike): string => party?.name || party?.party_title || 'Party'

export const partyIdOf = (party: PartyLike): number | undefined => party?.party_id || party?.id

/** "Sat 9:30 PM" */
export function partyDateLabel(value: string | number | null | undefined): string {
  const date = new Date(value || Number.NaN)
  if (Number.isNaN(date.getTime())) return 'Soon'
  return date
    .toLocaleString('en-US', { weekday: 'short', hour: 'numeric', minute: '2-digit' })
    .replace(',', '')
    .replace(/\s/g, ' ')
}

/** "3.1 miles"; nothing when nobody knows the distance. */
export function partyDistanceLabel(party: PartyLike): string {
  const miles = Number.parseFloat(String(party?.distance_miles ?? party?.distance))
  return Number.isFinite(miles) ? `${miles.toFixed(miles < 10 ? 1 : 0)} miles` : ''
}
