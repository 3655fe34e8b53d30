/*
 * Supplies the faces that players are asked to copy and deals a shuffled set of them for a game.
 * An entry names just some pose values, and pose() in face.ts takes the others from calm when the
 * face is drawn. The lobby picks from the same list and opens with the entry at index 4, so a new
 * order here changes its first face.
 */
import type { Pose } from './face.ts'

export interface Challenge {
  emoji: string
  text: string
  /** How it is drawn; the emoji stays as its text. */
  pose: Partial<Pose>
}

/**
 * Values left out are those of calm: Too Cool names no eyes, so they stay at 1.
 */
export const CHALLENGES: readonly Challenge[] = [
  {
    emoji: '🐠',
    text: 'Fish Face',
    pose: { mouth: 0.13, open: 0.17, lips: 1, suck: 1, brow: 0.1, eyes: 1.15, bubbles: 1 },
  },
  {
    emoji: '😱',
    text: 'Ultimate Shock',
    pose: { mouth: 0.2, open: 0.42, brow: 0.24, slant: -0.12, eyes: 1.35, pupils: 0.6, hands: 1 },
  },
  {
    emoji: '😘',
    text: 'Flying Kiss',
    pose: { mouth: 0.11, open: 0.09, lips: 0.9, wink: 1, brow: 0.08, blush: 1, heart: 1, tilt: 0.1 },
  },
  {
    emoji: '😤',
    text: 'Deadline Rage',
    pose: { mouth: 0.34, open: 0.15, teeth: 1, smile: -0.1, brow: -0.1, slant: 0.3, eyes: 0.8, steam: 1 },
  },
  {
    emoji: '🤪',
    text: 'Silliest Face',
    pose: { mouth: 0.38, open: 0.26, smile: 0.16, tongue: 1, eyes: 1.2, odd: 1, brow: 0.14, tilt: -0.16 },
  },
  {
    emoji: '😴',
    text: 'Just Woke Up',
    pose: { mouth: 0.14, open: 0.13, skew: 0.04, eyes: 0, brow: 0.04, slant: -0.08, sleep: 1, tilt: 0.14 },
  },
  {
    emoji: '😏',
    text: 'Smug Flirt',
    pose: { mouth: 0.32, smile: 0.08, skew: 0.14, eyes: 0.55, look: 0.7, brow: 0.06, lift: 0.14, blush: 0.7 },
  },
  {
    emoji: '😭',
    text: 'Drama Queen Sob',
    pose: { mouth: 0.34, open: 0.26, smile: -0.14, eyes: 0.1, brow: 0.1, slant: -0.3, tears: 1 },
  },
  {
    emoji: '🤨',
    text: 'Suspicious Eye',
    pose: {
      mouth: 0.26,
      smile: -0.04,
      skew: -0.03,
      eyes: 0.7,
      squint: 0.3,
      brow: -0.06,
      lift: 0.3,
      look: 0.3,
    },
  },
  {
    emoji: '😇',
    text: 'Innocent Angel',
    pose: { mouth: 0.34, smile: 0.18, eyes: 1.05, up: 0.7, brow: 0.14, slant: -0.12, blush: 1, halo: 1 },
  },
  {
    emoji: '🥴',
    text: 'Dizzy Drunk',
    pose: { mouth: 0.36, wave: 1, eyes: 0.75, odd: 0.7, brow: 0.04, lift: 0.16, blush: 0.9, tilt: -0.2 },
  },
  {
    emoji: '😎',
    text: 'Too Cool',
    pose: { mouth: 0.34, smile: 0.1, skew: 0.08, brow: 0.12, shades: 1, tilt: -0.06 },
  },
  {
    emoji: '👵',
    text: 'Angry Grandma',
    pose: { mouth: 0.24, smile: -0.14, brow: -0.06, slant: 0.28, eyes: 0.8, granny: 1 },
  },
  {
    emoji: '🤔',
    text: 'Deep Thinker',
    pose: { mouth: 0.2, smile: -0.05, skew: 0.06, eyes: 0.95, up: 0.6, look: 0.5, lift: 0.2, chin: 1 },
  },
  {
    emoji: '😬',
    text: 'Awkward Grimace',
    pose: { mouth: 0.46, open: 0.17, teeth: 1.6, eyes: 1.15, pupils: 0.7, brow: 0.12, slant: -0.08 },
  },
]

/** So many different ones, in an order of their own. */
export function drawChallenges(count: number, random = Math.random): Challenge[] {
  // The shuffle swaps in place, so it works on a copy; the list itself is shared with the lobby.
  const deck = [...CHALLENGES]
  for (let last = deck.length - 1; last > 0; last--) {
    // Picks from the places up to and including last, so an entry may also stay where it is. With
    // last at 14 and random() giving 0.5, at is 7 and those two swap.
    const at = Math.floor(random() * (last + 1))
    ;[deck[last], deck[at]] = [deck[at]!, deck[last]!]
  }
  // Nothing is dealt twice, so a count above the length of the list gives just the whole list.
  return deck.slice(0, count)
}
