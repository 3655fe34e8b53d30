/** What somebody can give to be let through with a call, to people who ask for a gift first. */
export const callGiftTiers = [
  { cents: 500, emoji: '✨', label: 'Sparkle' },
  { cents: 1000, emoji: '👑', label: 'Crown' },
  { cents: 2500, emoji: '💎', label: 'Diamond' },
  { cents: 5000, emoji: '🎀', label: 'Luxury Hamper' },
] as const

/** For whoever has closed the question before the gift was paid: no call begins by itself then. */
export const canCallNowText = (name: string) => `Your gift was sent. You can call ${name} now.`

export const callGiftTier = (cents: number) => callGiftTiers.find(tier => tier.cents === cents)
