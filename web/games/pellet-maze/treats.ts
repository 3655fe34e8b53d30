export type TreatName = 'rose' | 'heart' | 'chocolate' | 'ring' | 'diamond'
export interface Treat {
  name: TreatName
  points: number
  emoji: string
}

/** One for each of the first levels; the last one stays. */
export const TREATS: readonly Treat[] = [
  { name: 'rose', points: 100, emoji: '🌹' },
  { name: 'heart', points: 300, emoji: '💝' },
  { name: 'chocolate', points: 500, emoji: '🍫' },
  { name: 'ring', points: 1000, emoji: '💍' },
  { name: 'diamond', points: 2000, emoji: '💎' },
]

/** It appears when exactly so many pellets of the level are eaten. */
export const TREAT_AT = [50, 110]
export const TREAT_SECS = 10
