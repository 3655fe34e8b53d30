export const TOTAL_LVL = 100

export interface Level {
  /** How much faster than in the first level targets fly, and how much they bob. */
  spd: number
  wob: number
  /** Arrows for each player. */
  ammo: number
  /** Seconds. */
  time: number
  /** Points that all players need together. */
  scoreTarget: number
}

/** Everything that differs from level to level follows from its number. */
export const lcfg = (level: number): Level => ({
  spd: Math.min(2 ** ((level - 1) / 10), 8),
  wob: Math.min(0.3 * 1.5 ** ((level - 1) / 10), 0.9),
  ammo: 99,
  time: Math.min(120 + 20 * (level - 1), 300),
  scoreTarget: 500 * level + 500,
})

export interface LevelLabel {
  text: string
  pace: 'slow' | 'quick' | 'fast'
}

/** What the level grid says of a level: its goal while targets are slow, then how fast they are. */
export function levelLabel(level: number): LevelLabel {
  const { spd, scoreTarget } = lcfg(level)
  if (spd < 2) return { text: `${scoreTarget / 1000}k`, pace: 'slow' }
  if (spd < 4) return { text: 'x2', pace: 'quick' }
  return { text: spd < 7.5 ? `x${Math.round(spd)}` : 'MAX', pace: 'fast' }
}

/** By the share of the time that is left. */
export const starsFor = (share: number) => (share > 0.5 ? 3 : share > 0.2 ? 2 : 1)
