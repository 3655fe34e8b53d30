import type { LiveGiftEvent } from '#core/records/live.ts'

/** A gift as everybody in the room sees it arrive. */
export interface GiftLandingEntry {
  gift: {
    key: string
    tier: string
    emoji: string
    name: string
    cents: number
    glow_color: string
    g2_color: string
  }
  sender: { nickname: string; avatar_url?: string | null }
  /** How often in a row this person has sent it while it was shown. */
  combo: number
  /** The host sees more of it than the others. */
  intensity: 'full' | 'tasteful'
}

export const landingOf = (
  told: Partial<LiveGiftEvent>,
  intensity: GiftLandingEntry['intensity'],
): GiftLandingEntry => ({
  gift: {
    key: told.item_key || '',
    tier: told.item_tier || 'float',
    emoji: told.item_emoji || '🎁',
    name: told.item_name || 'Gift',
    cents: Number(told.item_cents) || 0,
    glow_color: told.item_glow || '#fbbf24',
    g2_color: told.item_g2 || '#f59e0b',
  },
  sender: { nickname: told.sender_nickname || 'Someone', avatar_url: told.sender_avatar_url },
  combo: 1,
  intensity,
})

/** The larger the gift, the earlier its turn. */
const tiers = new Map([
  ['float', { rank: 0, ms: 4000 }],
  ['banner', { rank: 1, ms: 5000 }],
  ['takeover', { rank: 2, ms: 6000 }],
])
const UNKNOWN = { rank: 0, ms: 5000 }

/** How a gift is shown: its place among others, and for how many milliseconds. */
export const showingOf = ({ gift }: GiftLandingEntry) => tiers.get(gift.tier) ?? UNKNOWN

export const isSameGift = (one: GiftLandingEntry, other: GiftLandingEntry) =>
  one.gift.key === other.gift.key && one.sender.nickname === other.sender.nickname
