/**
 * Holds the palette of the game and which colours count as opposites. Challenges refer to a colour
 * by its id, and colourOf leads back from there to the entry.
 */
export interface Colour {
  id: string
  name: string
  /** Of a button. */
  fill: string
  /** Of its name when it is written. */
  text: string
}

export const COLORS: readonly Colour[] = [
  { id: 'red', name: 'RED', fill: '#ef4444', text: '#ff4060' },
  { id: 'green', name: 'GREEN', fill: '#22c55e', text: '#60e090' },
  { id: 'blue', name: 'BLUE', fill: '#3b82f6', text: '#60a0ff' },
  { id: 'yellow', name: 'YELLOW', fill: '#facc15', text: '#ffec60' },
  { id: 'purple', name: 'PURPLE', fill: '#a855f7', text: '#c070ff' },
  { id: 'orange', name: 'ORANGE', fill: '#fb923c', text: '#ff9d40' },
  { id: 'pink', name: 'PINK', fill: '#f472b6', text: '#ff8dc0' },
  { id: 'cyan', name: 'CYAN', fill: '#22d3ee', text: '#60e0ff' },
]

/**
 * Each id of COLORS must stand in exactly one pair, since a challenge looks up the opposite of
 * whichever colour it drew.
 */
const PAIRS = [
  ['red', 'green'],
  ['blue', 'orange'],
  ['yellow', 'purple'],
  ['pink', 'cyan'],
] as const
export const OPPOSITES: Readonly<Record<string, string>> = Object.fromEntries(
  PAIRS.flatMap(([one, other]) => [
    [one, other],
    [other, one],
  ]),
)
export const colourOf = (id: string) => COLORS.find(colour => colour.id === id)!
